/*
 * Adds a field for the current password to the inherited new-password form, and lets that form's
 * own checks run only when `security.verify` finds the old password right. Both `leave` and `back`
 * lead to the toolbox.
 */
import { security } from '../session';
import type { User } from '../storage/models/User';
import { NewPasswordView } from './NewPasswordView';
import type { Texts } from './PageView';
import { registerView } from './registerView';
import { router } from './router';

/** The toolbox's way to change the password, for which the old one is needed. */
export class ChangePasswordView extends NewPasswordView {
  static {
    Object.assign(this.prototype, {
      id: 'change-password-view',
      templateStrings: { ...NewPasswordView.prototype.templateStrings, title: 'CHANGE_PASSWORD' },
    });
  }

  constructor() {
    super({ user: security.activeUser as User });
  }

  protected override extraFields({ current }: Texts): string {
    return this.field('current-password', current, { autocomplete: 'current-password' });
  }

  /**
   * The old password comes first: only a right one goes on to the inherited checks. A locked one
   * moves to the forgotten-password screen, with the user flashed along, and a wrong one marks the
   * field; both return false.
   */
  protected override async fieldsHold(): Promise<boolean> {
    this.showFieldError('current-password');
    const result = security.verify(this.user, this.value('current-password'));
    if (result === 'right') return super.fieldsHold();
    if (result === 'locked') await router.flash({ user: this.user }).navigate('forgot_password');
    else await this.refuse('current-password', 'PASSWORD_INVALID');
    return false;
  }

  protected override leave(): Promise<void> {
    return router.navigate('toolbox');
  }

  override back(): Promise<void> {
    return router.navigate('toolbox');
  }
}

registerView(ChangePasswordView);
