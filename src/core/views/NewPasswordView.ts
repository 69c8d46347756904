/*
 * Draws a form with two password fields and, once it is sent, checks them, stores the new
 * password, shows a banner, signs the user in and moves on. `submit` runs these steps in order and
 * stops before anything is stored when `fieldsHold` gives false. A subclass can put fields in
 * front through `extraFields`, widen the checks in `fieldsHold` or end elsewhere through `leave`.
 */
import { QV } from '@/application';
import { MessageHelpers } from '../messages/MessageHelpers';
import { changePassword, checkPassword, getRoleInputType, passwordProblem, security } from '../session';
import type { User } from '../storage/models/User';
import { FormPageView, formEvents } from './FormPageView';
import type { Texts } from './PageView';
import { backButton, fieldMarkup, pageMarkup, submitButton } from './pageMarkup';
import { registerView } from './registerView';
import { router } from './router';

const changed = MessageHelpers.bannerCreator({ message: 'PASSWORD_CHANGE_SUCCESS', type: 'success' });

/** A new password for a user who signed in with a temporary one or has forgotten the old one. */
export class NewPasswordView extends FormPageView {
  protected readonly user: User;

  /**
   * Class fields would be set only after the base constructor has returned; on the prototype these
   * values are there while it runs.
   */
  static {
    Object.assign(this.prototype, {
      id: 'new-password-view',
      templateStrings: {
        title: 'RESET_PASSWORD',
        current: 'CURRENT_PASSWORD',
        fresh: 'ENTER_NEW_PASSWORD',
        rule: 'CREATE_PERMANENT_PASSWORD',
        confirm: 'CONFIRM_PASSWORD',
        back: 'BACK',
        submit: 'OK',
      },
      events: { ...formEvents, 'click #back': 'back' },
    });
  }

  constructor({ user }: { user: User }) {
    super();
    this.user = user;
  }

  /** The fields before those of the new password. */
  protected extraFields(_texts: Texts): string {
    return '';
  }

  protected field(id: string, label: string, { autocomplete = 'new-password', hint = '' } = {}): string {
    // The user's role decides between a numeric and a plain field, so `user` has to be set before
    // the markup is drawn.
    const numeric = getRoleInputType(this.user.get('role')) === 'number';
    return fieldMarkup({ id, label, type: 'password', numeric, autocomplete, secret: true, hint });
  }

  override async markup(texts: Texts): Promise<string> {
    const { title, fresh, rule, confirm, back, submit } = texts;
    return pageMarkup({
      title,
      content: this.form(
        this.extraFields(texts) +
          this.field('new-password', fresh, { hint: rule }) +
          this.field('confirm-password', confirm),
      ),
      footer: `${await backButton(back)}
        ${await submitButton(submit)}`,
    });
  }

  /** Marks the first field that can't stand; true when all do. */
  protected async fieldsHold(): Promise<boolean> {
    // Both marks go first, so that a field put right since the last attempt doesn't keep its
    // error.
    for (const id of ['new-password', 'confirm-password']) this.showFieldError(id);
    const password = this.value('new-password');
    const problem = passwordProblem(password, this.user.get('role'));
    // The temporary password is known to whoever gave it out.
    const isOld = !problem && checkPassword(password, this.user as any);
    // The old password is compared only when no rule is broken, and the repeated one only when
    // both checks pass, so one attempt shows one refusal.
    if (problem || isOld) await this.refuse('new-password', problem ?? 'PASSWORD_UNCHANGED');
    else if (password !== this.value('confirm-password')) {
      await this.refuse('confirm-password', 'PASSWORD_MISMATCH');
    } else return true;
    return false;
  }

  protected override async submit(): Promise<void> {
    if (!(await this.fieldsHold())) return;
    const password = this.value('new-password');
    // The check against the old password has to come before this call, as the user then holds the
    // new one.
    await changePassword(this.user, password);
    await changed();
    await this.leave(password);
  }

  protected async leave(password: string): Promise<void> {
    security.unlock(this.user);
    await security.login(this.user, password);
    // Asks only where the study wants a security question and the user has no answer stored; a
    // user with an answer goes to the dashboard.
    const asks = QV.StudyDesign.askSecurityQuestion && !this.user.get('secretAnswer');
    await router.navigate(asks ? 'change_secret_question' : 'dashboard');
  }

  /** Without a new password there is no way in. */
  back(): Promise<void> {
    security.logout();
    return router.navigate('login');
  }
}

registerView(NewPasswordView);
