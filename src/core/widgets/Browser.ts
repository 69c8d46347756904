/*
 * Shows a link as a button and records an answer when it is clicked. The click is all it knows of:
 * whether the page loaded is not checked.
 */
import { getStrings } from '../text';
import { attributeMarkup } from './TextBox';
import { registerWidget, resolveParameter, WidgetBase } from './WidgetBase';

/** A link to a page that the user must have opened. */
export class Browser extends WidgetBase {
  static {
    // Backbone binds events during construction, so the map must already be on the prototype.
    Object.assign(this.prototype, { events: { 'click a': 'respond' } });
  }

  protected override async buildHTML(): Promise<string> {
    const href = await resolveParameter(this.model.get('url'));
    const text = await getStrings(this.model.get('linkText') as string, undefined, {
      namespace: this.questionnaire.id,
    });
    return `<a ${attributeMarkup({ href, target: '_blank', rel: 'noopener', class: 'btn' })}>${text}</a>`;
  }

  override respond(event: JQuery.TriggeredEvent): Promise<void> {
    // Recorded before the base class responds, so that it finds the answer in place.
    this.record('1');
    return super.respond(event);
  }
}

registerWidget('Browser', Browser);
