import { QV } from '@/application';
import { COOL } from '@/core/registry';
import { getText, templates } from '@/core/text';
import { ToolboxView } from '@/core/views/ToolboxView';
import { allowTevAutomationUtil } from '@/Tev_Core/common/Dittoscope/gate';
import { Tev } from '@/Tev_Core/common/Tev';

const Base: typeof ToolboxView = COOL.getClass('ToolboxView', ToolboxView);

/** Has an item for the test tool, where that may run. */
export class Tev_ToolboxView extends Base {
  override async render(): Promise<this> {
    await super.render();
    if (!allowTevAutomationUtil()) return this;
    const toggleAutomation = await getText('Tev_AUTOMATION_TOGGLE_AUTOMATION');
    if (this.el.querySelector('#toggleAutomationControls')) return this;
    const item = templates.display('Tev:toolboxMenuToggleAutomationButton', { toggleAutomation });
    this.$('#toolbox-list').append(item);
    const own = { 'click #toggleAutomationControls': 'toggleAutomationControls' };
    Object.assign(this, { events: { ...(this as any).events, ...own } });
    this.delegateEvents();
    return this;
  }

  /** With screenshots the item shows as well, but there is no tool behind it. */
  toggleAutomationControls(): void {
    Tev.Automation.toggleAutomationControlsByClick?.();
  }
}

COOL.add('ToolboxView', Tev_ToolboxView);
QV.View.ToolboxView = Tev_ToolboxView;
