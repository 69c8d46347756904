import { QV } from '@/application';
import { Logger } from '../log/Logger';
import { Banner } from '../messages/Banner';
import { whileBusy } from '../messages/Spinner';
import { COOL } from '../registry';
import { fireTrigger } from '../rules';
import { FailureView } from './FailureView';
import type { PageView } from './PageView';

/** A screen's address, the route that its "NAVIGATE:" trigger names, and the registered class that draws it. */
const screens = [
  { name: 'setup', route: 'registration/setup', view: 'SetupView' },
  { name: 'login', route: 'application/login', view: 'LoginView' },
  { name: 'dashboard', route: 'application/dashboard', view: 'DashboardView' },
  { name: 'context_switching', route: 'application/contextSwitching', view: 'ContextSwitchingView' },
  { name: 'toolbox', route: 'settings/toolbox', view: 'ToolboxView' },
  { name: 'set_alarms', route: 'settings/setAlarms', view: 'SetAlarmView' },
  { name: 'change_password', route: 'settings/changePassword', view: 'ChangePasswordView' },
  {
    name: 'change_secret_question',
    route: 'settings/changeSecretQuestion',
    view: 'ChangeSecretQuestionView',
  },
  { name: 'set_time_zone', route: 'settings/setTimeZone', view: 'SetTimeZoneView' },
  { name: 'support', route: 'settings/support', view: 'SupportView' },
  { name: 'about', route: 'settings/about', view: 'AboutView' },
  { name: 'new_password', route: 'application/newPassword', view: 'NewPasswordView' },
  { name: 'forgot_password', route: 'application/forgotPassword', view: 'ForgotPasswordView' },
  {
    name: 'trainer_language',
    route: 'trainer/trainerLanguageSelection',
    view: 'TrainerLanguageSelectionView',
  },
  {
    name: 'screenshot_mode',
    route: 'screenshot/screenshotModeSelection',
    view: 'ScreenshotModeSelectionView',
  },
  { name: 'screenshot', route: 'screenshot/screenshot', view: 'ScreenshotView' },
] as const;

export type ScreenName = (typeof screens)[number]['name'];

const logger = new Logger('Router');

/** Knows the current screen and changes it. Screens have no address of their own: a reload starts at the start. */
class Router {
  private current?: PageView;
  private handedOver: object = {};
  private turn = 0;

  readonly controllers = {
    application: Object.defineProperty({} as { view?: PageView }, 'view', { get: () => this.current }),
  };

  view(): PageView | undefined {
    return this.current;
  }

  /** Hands data to the next screen, as options of its view. */
  flash(data: object): this {
    this.handedOver = { ...this.handedOver, ...data };
    return this;
  }

  /**
   * Goes to a screen, by its name or its route. When several are asked for at once the last one wins. A screen
   * that can't be drawn gives way to one that says so and tries again.
   */
  async navigate(target: ScreenName | (string & {}), _options?: object): Promise<void> {
    const options = this.handedOver;
    this.handedOver = {};
    const turn = ++this.turn;
    try {
      const screen = screens.find(({ name, route }) => name === target || route === target);
      if (!screen) throw new Error(`There is no screen "${target}"`);
      await whileBusy(async () => {
        await fireTrigger(`NAVIGATE:${screen.route}`);
        if (turn === this.turn) await this.display(COOL.new(screen.view, options), turn);
      });
    } catch (error) {
      logger.error(`Can't show the screen "${target}"`, error);
      if (turn === this.turn) await this.fail(() => this.flash(options).navigate(target));
    }
  }

  /** Makes a view the current one and draws it. The one before stays on the page until then. */
  async display(
    view: PageView,
    turn = ++this.turn,
    draw: () => unknown = () => view.render(),
  ): Promise<void> {
    this.turn = turn;
    const before = this.current;
    before?.el.setAttribute('inert', '');
    this.current = view;
    Banner.leaveScreen();
    try {
      await draw();
    } finally {
      if (before !== view) before?.remove();
    }
  }

  /** Says that something failed and offers to try it again. */
  async fail(retry: () => unknown, message?: string): Promise<void> {
    await this.display(new FailureView({ retry, message }));
  }
}

export const router = new Router();

QV.router = router;
