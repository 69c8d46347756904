import { QV } from '@/application';
import { Logger } from '../log/Logger';
import { MessageHelpers } from '../messages/MessageHelpers';
import { Spinner, whileBusy } from '../messages/Spinner';
import {
  bringUpToDate,
  CurrentContext,
  CurrentSubject,
  findRole,
  getRoleInputType,
  mustChangePassword,
  security,
} from '../session';
import { lStorage } from '../storage/lStorage';
import type { Subject } from '../storage/models/Subject';
import { type User, Users } from '../storage/models/User';
import { escapeHtml, getText, templates } from '../text';
import { queueEvents } from '../transmit';
import { LONGEST_WAIT, withinTime } from '../withinTime';
import { FormPageView } from './FormPageView';
import { type LanguageItem, offeredLanguages } from './languages';
import { loginMarkup } from './loginMarkup';
import type { Texts } from './PageView';
import { registerView } from './registerView';
import { router } from './router';
import { sendForms } from './sendForms';

const logger = new Logger('LoginView');
const LAST_USER = 'lastUser';

const syncFailed = MessageHelpers.notifyDialogCreator({
  header: 'SYNC',
  message: 'SYNC_FAILED',
  type: 'error',
});

/** Signing in: who it is, and the password. The study side brings its own `userLoginSetup`. */
export class LoginView extends FormPageView {
  declare viewTriggerName: string;
  declare languageSelectionTemplate: string;
  declare hasBackArrow: boolean;
  declare hasForwardArrow: boolean;
  users = new Users();
  user?: User;
  subject?: Subject;
  /** The language that an administrator chose here; it holds for her, and until a sync brings another one. */
  private choice?: { chosenFor: Partial<User['attributes']>; language: string };

  static {
    Object.assign(this.prototype, {
      id: 'login-view',
      viewTriggerName: 'LOGIN',
      languageSelectionTemplate: 'DEFAULT:LanguageSelection',
      hasBackArrow: false,
      hasForwardArrow: false,
      templateStrings: {
        title: 'APPLICATION_HEADER',
        user: 'USER',
        password: 'PASSWORD',
        login: 'LOG_IN',
        language: 'LANGUAGE',
        forgot: 'FORGOT_PASSWORD',
        support: 'SUPPORT',
        sync: 'SYNC',
        extract: 'CONSOLE_LOG',
        back: 'BACK',
        next: 'NEXT',
      },
      events: {
        'click #submit': 'onSubmit',
        'change #user': 'onUserChange',
        'input #password': 'validate',
        'change #language': 'onLanguageChange',
        'click #forgot-password': 'forgotPassword',
        'click #support': 'openSupport',
        'click #sync-button': 'sync',
        'click #extract-data': 'extractData',
        'click #back': 'back',
        'click #next': 'next',
      },
    });
  }

  override markup(texts: Texts): Promise<string> {
    return loginMarkup(texts, { isNumeric: getRoleInputType(this.user?.get('role')) === 'number' });
  }

  override async render(): Promise<this> {
    this.users = await Users.fetchCollection();
    this.awaitPeople();
    this.subject = await CurrentSubject.getSubject();
    this.user = this.chosenUser();
    // Drawn another time, the screen would lose what somebody quick has typed.
    await this.translateToUserLanguage();
    await this.buildHTML();
    this.page();
    await this.userLoginSetup();
    return this;
  }

  /** Where nobody is listed, a sync that is still under way may bring the users. */
  private awaitPeople(): void {
    this.stopListening(queueEvents);
    if (this.activeUsers().length > 0) return;
    this.listenToOnce(queueEvents, 'left', () => {
      this.drawAnew().catch((error) => logger.error("The users can't be listed", error));
    });
  }

  /** The users who may sign in on this product. */
  protected activeUsers(): User[] {
    return this.users.filter((user) => {
      const product: string[] | undefined = findRole(user.get('role'))?.get('product');
      return Boolean(user.get('active')) && (!product || product.includes('mivora'));
    });
  }

  /** The one chosen before, else who signed in last, else the patient. */
  private chosenUser(): User | undefined {
    const active = this.activeUsers();
    const wanted = this.user?.id ?? Number(lStorage.getItem(LAST_USER));
    return (
      active.find(({ id }) => id === wanted) ??
      active.find((user) => user.get('role') === 'subject') ??
      active[0]
    );
  }

  /** What remains to be done once the markup stands. */
  async userLoginSetup(): Promise<unknown> {
    await this.renderUsers();
    this.delegateEvents();
    this.buildSelectors();
    this.validate();
    return this;
  }

  /** Lists the users. The two elements after the list say the same as plain text, for whoever reads the page. */
  async renderUsers(): Promise<void> {
    const entries = await Promise.all(
      this.activeUsers().map(async (user) => {
        const role = findRole(user.get('role'));
        const roleName = await getText(role?.get('displayName') ?? 'USER');
        const name = role?.id === 'subject' ? roleName : escapeHtml(user.get('username'));
        return { id: user.id, name, roleName };
      }),
    );
    const chosen = entries.find(({ id }) => id === this.user?.id);
    this.$('#user')
      .html(entries.map(({ id, name }) => `<option value="${id}">${name}</option>`).join(''))
      .val(String(this.user?.id ?? ''));
    this.$('#chosen-user').html(chosen?.name ?? '');
    this.$('#known-users').html(entries.map(({ name, roleName }) => `${name}\n${roleName}`).join('\n'));
    const icon = findRole(this.user?.get('role'))?.get('userSelectIconClass') ?? '';
    this.$('#user-icon').attr('class', `icon user-icon ${icon}`);
  }

  /** The language for this user now: an administrator may read the screen in another one than that on record. */
  private userLanguage(): string | undefined {
    const { user, choice } = this;
    return choice && user?.matches(choice.chosenFor) ? choice.language : user?.get('language');
  }

  /** A true answer asks for the screen to be drawn again. A test tool may hold the app in another language. */
  async translateToUserLanguage(): Promise<boolean> {
    const context = CurrentContext();
    const before = context.langLoc;
    const wanted = this.userLanguage();
    if (wanted && wanted !== before) await context.setContextLanguage(wanted);
    return context.langLoc !== before;
  }

  async createLanguageSelectionData(): Promise<LanguageItem[]> {
    return offeredLanguages();
  }

  getTemplate(name: string) {
    return templates.getTemplateFromKey(name);
  }

  /** The parts that the study side reaches by name. */
  override buildSelectors(): void {
    Object.assign(this, {
      $forgotPassword: this.$('#forgot-password'),
      $language: this.$('#language'),
      $back: this.$('#back'),
      $next: this.$('#next'),
      $footer: this.$('.page-footer'),
    });
  }

  /** Signing in is possible once there is a user and a password, also one that the browser filled in. */
  validate(): void {
    this.$('#submit').prop('disabled', !this.user || this.value('password') === '');
  }

  async onUserChange(): Promise<void> {
    this.user = this.users.get(Number(this.value('user')) as any);
    await this.drawAnew();
    this.$('#password').trigger('focus');
  }

  /** The new screen asks for the password anew, so nothing may be typed into the field that goes. */
  private async drawAnew(): Promise<void> {
    const field = this.$('#password');
    const isTyping = field.is(':focus');
    field.val('').prop('disabled', true);
    this.validate();
    await whileBusy(() => this.render());
    if (isTyping) this.$('#password').trigger('focus');
  }

  async onLanguageChange(): Promise<void> {
    const language = this.value('language');
    if (!this.user || !language || language === CurrentContext().langLoc) return;
    this.choice = { chosenFor: this.user.pick('username', 'language'), language };
    await this.drawAnew();
  }

  protected override async submit(): Promise<void> {
    const { user } = this;
    if (!user) return;
    if (!(await bringUpToDate(user))) return void (await this.render());
    const result = await security.login(user, this.value('password'));
    this.$('#password').val('');
    this.validate();
    if (result === 'locked') return this.forgotPassword();
    if (result === 'wrong') return this.refuse('password', 'PASSWORD_INVALID');
    lStorage.setItem(LAST_USER, String(user.id));
    // A sync may have brought another language since the screen was drawn.
    await this.translateToUserLanguage();
    return this.enter(user);
  }

  /** A temporary password gives way to one of the user's own before anything else. */
  protected enter(user: User): Promise<void> {
    return mustChangePassword(user)
      ? router.flash({ user }).navigate('new_password')
      : router.navigate('dashboard');
  }

  async forgotPassword(): Promise<void> {
    if (this.user) await router.flash({ user: this.user }).navigate('forgot_password');
  }

  openSupport(): Promise<void> {
    return router.navigate('support');
  }

  /** Exchanges the users with the back end and sends what is stored. */
  async sync(): Promise<void> {
    // The screen is drawn anew at the end.
    this.stopListening(queueEvents);
    const synced = await whileBusy(async () => {
      try {
        await withinTime(LONGEST_WAIT, this.users.syncUsers());
        return true;
      } catch (error) {
        logger.error("The users can't be synced", error);
        return false;
      }
    });
    await (synced ? sendForms('LOGIN:Sync', this) : syncFailed());
    await this.drawAnew();
  }

  /** The dump says itself how it went, and then hides the busy indicator. */
  async extractData(): Promise<void> {
    await Spinner.show();
    QV.Class.DataExtractor.writeToFile();
  }

  back(): unknown {
    return undefined;
  }

  next(): unknown {
    return undefined;
  }
}

registerView(LoginView);
