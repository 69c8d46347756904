/*
 * Asks for the answer to the user's security question or for an unlock code, and takes the user on
 * to the new-password screen when it is right. The `asksQuestion` flag decides both which fields
 * `markup` draws and which check `submit` makes, so a change of it needs a new drawing. Within one
 * view it turns only from question to code.
 */
import { QV } from '@/application';
import { checkUnlockCode, security } from '../session';
import type { User } from '../storage/models/User';
import { getText } from '../text';
import { FormPageView, formEvents } from './FormPageView';
import type { Texts } from './PageView';
import { backButton, fieldMarkup, pageMarkup, submitButton } from './pageMarkup';
import { registerView } from './registerView';
import { router } from './router';

/**
 * The way back in without the password: the user's own security question where the study asks for one, else the
 * day's unlock code, which the study coordinator knows.
 */
export class ForgotPasswordView extends FormPageView {
  private readonly user: User;
  private asksQuestion: boolean;

  static {
    Object.assign(this.prototype, {
      id: 'forgot-password-view',
      templateStrings: {
        title: 'RESET_PASSWORD',
        passwordUsed: 'PASSWORD_ATTEMPT_EXCEEDED',
        answerUsed: 'ANSWER_ATTEMPT_EXCEEDED',
        contact: 'CONTACT_UNLOCK_CODE',
        unlockCode: 'UNLOCK_CODE',
        answerPlease: 'PLEASE_ANSWER_SQ',
        answer: 'SECRET_ANSWER',
        forgot: 'FORGOT_SECRET_ANSWER',
        back: 'BACK',
        submit: 'OK',
      },
      events: {
        ...formEvents,
        'click #back': 'back',
        'click #forgot-answer': 'useUnlockCode',
      },
    });
  }

  constructor({ user }: { user: User }) {
    super();
    this.user = user;
    // The question needs both the study's setting and an answer on record; a user without a stored
    // answer starts with the unlock code.
    this.asksQuestion = Boolean(QV.StudyDesign.askSecurityQuestion && user.get('secretAnswer'));
  }

  private async questionFields({ passwordUsed, answerPlease, answer, forgot }: Texts): Promise<string> {
    const questions = QV.StudyDesign.securityQuestions ?? [];
    // The recorded question is text, so key 3 has to become '3' to match. Where none matches, the
    // paragraph for the question stays empty.
    const own = questions.find(({ key }) => String(key) === this.user.get('secretQuestion'));
    return `<p>${passwordUsed}</p><p>${answerPlease}</p>
      <p class="lead">${own ? await getText(own.text) : ''}</p>
      ${fieldMarkup({ id: 'secret', label: answer, type: 'password', secret: true })}
      <button type="button" id="forgot-answer" class="btn btn-link">${forgot}</button>`;
  }

  private codeFields({ passwordUsed, answerUsed, contact, unlockCode }: Texts): string {
    // Whoever could have been asked the question is told about the answer here, everybody else
    // about the password.
    const usedUp = QV.StudyDesign.askSecurityQuestion && this.user.get('secretAnswer');
    return `<p>${usedUp ? answerUsed : passwordUsed}</p><p>${contact}</p>
      ${fieldMarkup({ id: 'secret', label: unlockCode, numeric: true })}`;
  }

  override async markup(texts: Texts): Promise<string> {
    const fields = this.asksQuestion ? await this.questionFields(texts) : this.codeFields(texts);
    return pageMarkup({
      title: texts.title,
      content: this.form(fields),
      footer: `${await backButton(texts.back)}
        ${await submitButton(texts.submit)}`,
    });
  }

  protected override async submit(): Promise<void> {
    // Spaces around the input don't count: ' 1234 ' is checked as '1234'.
    const typed = this.value('secret').trim();
    const result = this.asksQuestion
      ? security.verifyAnswer(this.user, typed)
      : checkUnlockCode(typed, this.user.get('role'));
    if (result === 'right') return router.flash({ user: this.user }).navigate('new_password');
    // A locked answer still leaves the unlock code to try, so this case must come before the
    // general one, which can only refer to the coordinator.
    if (result === 'locked' && this.asksQuestion) return this.useUnlockCode();
    if (result === 'locked') return this.refuse('secret', 'CONTACT_STUDY_COORDINATOR');
    return this.refuse('secret', this.asksQuestion ? 'INCORRECT_ANSWER' : 'INCORRECT_UNLOCK_CODE');
  }

  async useUnlockCode(): Promise<void> {
    // Set before drawing, because `markup` chooses the fields by it. Both kinds of field share the
    // id `secret`, so `submit` reads either in the same way.
    this.asksQuestion = false;
    await this.render();
  }

  back(): Promise<void> {
    security.logout();
    return router.navigate('login');
  }
}

registerView(ForgotPasswordView);
