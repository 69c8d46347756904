import { Logger } from '@/core/log/Logger';
import { getStrings, type TextRequest, templates } from '@/core/text';
import { View } from '@/core/views/View';
import type { AutomationController } from '../AutomationController';
import '../dittoscope.css';

const logger = new Logger('TevAutomationView');
const CONTAINER = 'tev-automation-elements';

/** The place of all the tool's views, apart from the app's own screens. */
function container(): HTMLElement {
  const known = document.getElementById(CONTAINER);
  if (known) return known;
  // The tool speaks English in every language.
  const made = Object.assign(document.createElement('div'), { id: CONTAINER, lang: 'en', dir: 'ltr' });
  document.body.append(made);
  return made;
}

/** The base of the control bar and of every dialog of the tool. */
export class TevAutomationView extends View {
  readonly controller: AutomationController;
  /** The key of the view's markup. */
  declare template: string;
  /** The keys of its texts, by the names that the markup uses. */
  declare templateStrings: Record<string, string>;

  constructor(controller: AutomationController) {
    super();
    this.controller = controller;
    const className = controller?.constructor.name;
    if (controller && className !== 'AutomationController') {
      logger.error(`Expected controller to be an AutomationController but received ${className}`);
    }
  }

  getTemplate(): (record?: object) => string {
    return templates.getTemplateFromKey(this.template);
  }

  i18n(strings: TextRequest, callback?: (texts: any) => void, options?: object): Promise<any> {
    return getStrings(strings, callback, options);
  }

  override async render(dynamicStrings: Record<string, string> = {}): Promise<void> {
    const texts = await this.i18n(this.templateStrings);
    this.el.innerHTML = this.getTemplate()({ ...texts, ...dynamicStrings });
    this.hide(true);
    container().append(this.el);
    this.delegateEvents();
  }

  show(_items?: string[]): void {
    this.el.hidden = false;
  }

  isShown(): boolean {
    return this.el.isConnected && !this.el.hidden;
  }

  hide(_isRender?: boolean): void {
    this.el.hidden = true;
  }

  close(): void {
    this.remove();
  }
}
