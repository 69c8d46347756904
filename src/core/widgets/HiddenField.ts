import { registerWidget, resolveParameter, WidgetBase } from './WidgetBase';

/** An answer that nobody types: the widget records its configured value itself. */
export class HiddenField extends WidgetBase {
  override async render(): Promise<this> {
    this.el.hidden = true;
    if (!this.answer) this.record(await resolveParameter(this.model.get('value')));
    return super.render();
  }
}

registerWidget('HiddenField', HiddenField);
