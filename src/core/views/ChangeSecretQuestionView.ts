/*
 * Draws a form with the current password, the study's questions as radio buttons and an answer,
 * and stores the chosen question with its answer once the checks in `submit` pass. The user is
 * read from the session when the view is created, and drawing, checking and storing all work on
 * that one.
 */
import { QV } from '@/application';
import { MessageHelpers } from '../messages/MessageHelpers';
import { changeSecurityQuestion, getRoleInputType, security } from '../session';
import type { User } from '../storage/models/User';
import { getStrings } from '../text';
import { FormPageView, formEvents } from './FormPageView';
import type { Texts } from './PageView';
import { backButton, checkMarkup, fieldMarkup, pageMarkup, submitButton } from './pageMarkup';
import { registerView } from './registerView';
import { router } from './router';

const changed = MessageHelpers.bannerCreator({ message: 'SECRET_QUESTION_UPDATED', type: 'success' });

/** The question, and its answer, by which a user who has forgotten the password is known. */
export class ChangeSecretQuestionView extends FormPageView {
  private readonly user = security.activeUser as User;

  static {
    Object.assign(this.prototype, {
      id: 'change-secret-question-view',
      templateStrings: {
        title: 'CHANGE_SECRET_QUESTION',
        password: 'CURRENT_PASSWORD',
        question: 'SECRET_QUESTION',
        answer: 'SECRET_ANSWER',
        rule: 'SECRET_ANSWER_RULE',
        back: 'BACK',
        submit: 'OK',
      },
      events: { ...formEvents, 'click #back': 'back' },
    });
  }

  override async markup(texts: Texts): Promise<string> {
    const offered = QV.StudyDesign.securityQuestions.filter(({ display }) => display);
    const names = await getStrings(offered.map(({ text }) => text));
    // Keys are compared as text, so a question with key 2 is checked when '2' is on record.
    // Without a recorded question the first offered one is preselected.
    const own = this.user.get('secretQuestion') || String(offered[0]?.key);
    // `names[index]` pairs a text with its question by position, so `names` has to keep the order
    // of `offered`.
    const options = offered.map(({ key }, index) => {
      const choice = { id: `question-${key}`, text: names[index], checked: String(key) === own };
      return checkMarkup({ ...choice, type: 'radio', name: 'question', value: key });
    });
    const numeric = getRoleInputType(this.user.get('role')) === 'number';
    const { title, password, question, answer, rule, back, submit } = texts;
    return pageMarkup({
      title,
      content:
        this.form(`${fieldMarkup({ id: 'password', label: password, type: 'password', numeric, secret: true })}
        <fieldset class="form-group"><legend>${question}</legend>
          <div class="choices">${options.join('')}</div></fieldset>
        ${fieldMarkup({ id: 'answer', label: answer, secret: true, hint: rule })}`),
      footer: `${await backButton(back)}
        ${await submitButton(submit)}`,
    });
  }

  protected override async submit(): Promise<void> {
    for (const id of ['password', 'answer']) this.showFieldError(id);
    const answer = this.value('answer');
    // Without a format from the study, '.' asks for at least one character, so an empty answer is
    // refused.
    const format = new RegExp(QV.StudyDesign.answerFormat ?? '.');
    // The password is judged before the answer's format, so with both wrong only the password is
    // marked.
    const result = security.verify(this.user, this.value('password'));
    if (result === 'locked') return router.flash({ user: this.user }).navigate('forgot_password');
    if (result === 'wrong') return this.refuse('password', 'PASSWORD_INVALID');
    if (!format.test(answer)) return this.refuse('answer', 'SECRET_ANSWER_RULE');
    const question = Number(this.$('[name=question]:checked').val());
    // Storing comes before the banner and the way back: if it throws, neither follows, and
    // `onSubmit` of the parent shows the error in the form.
    await changeSecurityQuestion(this.user, question, answer);
    await changed();
    await this.back();
  }

  back(): Promise<void> {
    return router.navigate('toolbox');
  }
}

registerView(ChangeSecretQuestionView);
