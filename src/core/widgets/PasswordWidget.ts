/*
 * Draws a password input from a template and records a mere mark that something was typed. Each
 * input event renews that mark, while the text itself stays in the input, where the typed getter
 * reads it. A refusal opens a notice with texts that the model may override.
 */
import { NotifyView } from '../messages';
import { getStrings, templates } from '../text';
import { registerWidget, WidgetBase } from './WidgetBase';

templates.add({
  namespace: 'DEFAULT',
  name: 'PasswordAffidavitPassword',
  template:
    '<input type="password" id="{{ id }}" class="form-control" autocomplete="off" data-secret inputmode="{{ inputmode }}">',
});

/** Confirms with the signed-in user's password. The answer never holds what was typed. */
export class PasswordWidget extends WidgetBase {
  static {
    Object.assign(this.prototype, { events: { 'input input[type=password]': 'respond' } });
  }

  get typed(): string {
    return String(this.$('input').val() ?? '');
  }

  protected override buildHTML(): string {
    // The new markup starts with an empty input, so an answer from an earlier drawing must not
    // outlive it.
    this.removeAllAnswers();
    const name = this.model.get('templates')?.input ?? 'PasswordAffidavitPassword';
    // A name with a colon already carries its namespace; any other gets the DEFAULT one.
    return this.renderTemplate(name.includes(':') ? name : `DEFAULT:${name}`, {
      id: `${this.model.id}_input`,
    });
  }

  override respond(event: JQuery.TriggeredEvent): Promise<void> {
    this.record(this.typed && '1');
    return super.respond(event);
  }

  protected override async refuse(problem: string): Promise<void> {
    const {
      errString = problem,
      header = 'ERROR_TITLE',
      ok = 'OK',
    } = this.model.get('validation')?.params?.errorStrings?.failed ?? {};
    const texts = await getStrings({ body: errString, header, ok } as Record<
      'body' | 'header' | 'ok',
      string
    >);
    await new NotifyView().show({ ...texts, type: 'error' });
  }
}

registerWidget('PasswordWidget', PasswordWidget);
