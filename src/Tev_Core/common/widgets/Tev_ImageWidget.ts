import { QV } from '@/application';
import { COOL } from '@/core/registry';
import { ImageWidget } from '@/core/widgets/ImageWidget';
import { registerWidget } from '@/core/widgets/WidgetBase';
import type { AutomationController } from '../Dittoscope/AutomationController';
import { Tev } from '../Tev';

const Base: typeof ImageWidget = COOL.getClass('ImageWidget', ImageWidget);

/** Tells the test tool of taps: they happen in the picture's own document, apart from the event map. */
export class Tev_ImageWidget extends Base {
  override respond(event: JQuery.TriggeredEvent): Promise<void> {
    const answered = super.respond(event);
    const tool: Partial<AutomationController> = Tev.Automation;
    if (tool.allowTevAutomation && tool.recordingScript) {
      Tev.Automation.monitorExec(QV.router.view(), event.type, 'Tev_ImageWidget', '', event);
    }
    return answered;
  }
}

registerWidget('ImageWidget', Tev_ImageWidget);
