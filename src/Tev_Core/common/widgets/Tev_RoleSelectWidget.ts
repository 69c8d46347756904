/*
 * Handles a change of role in a form that also asks for a language and a password. Those questions
 * are found by the class names in the widget's `language` and `password` params. Passwords are
 * emptied first, then the languages are refreshed for the new role, and the role itself is
 * answered last.
 */
import { Spinner } from '@/core/messages';
import type { QuestionView } from '@/core/questionnaire/QuestionView';
import { COOL } from '@/core/registry';
import { RoleSelectWidget } from '@/core/widgets/RoleSelectWidget';
import { registerWidget, type WidgetBase } from '@/core/widgets/WidgetBase';

const Base: typeof RoleSelectWidget = COOL.getClass('RoleSelectWidget', RoleSelectWidget);
const MARKS = 'has-feedback has-success has-warning has-error';

/** A new role asks for a new password and offers the languages of its own users. */
export class Tev_RoleSelectWidget extends Base {
  override async onRoleChange(event: JQuery.TriggeredEvent): Promise<void> {
    const { language, password } = this.model.get('params');
    const questions: QuestionView[] = this.questionnaire.getQuestions();
    const marked = (className: string) => questions.filter(({ $el }) => $el.hasClass(className));
    const [languageQuestion] = marked(language);
    // Every question with the password class is emptied, whereas just the first language question
    // is refreshed.
    for (const { widget } of marked(password)) empty(widget!);
    await Spinner.show();
    try {
      // Set before the refresh, because the languages on offer depend on this role.
      this.questionnaire.data.newUserRole = event.target.value;
      await (languageQuestion?.widget as any)?.refreshLanguages();
      await this.respond(event);
    } finally {
      // Runs after a failure too, so the spinner doesn't stay up; the error still reaches the
      // caller.
      await Spinner.hide();
    }
  }
}

/** Takes the typed password away, with what was said of it. */
function empty(widget: WidgetBase): void {
  widget.clear();
  const inputs = widget.$('input');
  // Without a mark there is no icon or colour to take off.
  if (!inputs.parent().hasClass('has-feedback')) return;
  inputs.siblings('.form-control-feedback').remove();
  inputs.parent().removeClass(MARKS);
}

registerWidget('RoleSelectWidget', Tev_RoleSelectWidget);
