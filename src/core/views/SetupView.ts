import { COOL } from '../registry';
import {
  activate,
  CurrentContext,
  isTimeZoneDue,
  isTrainer,
  SetupProblem,
  timeZoneSettled,
} from '../session';
import { agreesWithClock, storeTimeZone, timeZoneOptions } from '../session/timeZones';
import { getText } from '../text';
import { FormPageView, formEvents } from './FormPageView';
import { iconOf, pageMarkup } from './pageMarkup';
import { registerView } from './registerView';
import { router } from './router';
import { noZones, refused } from './SetTimeZoneView';
import { type SetupStep, setupSteps } from './setupSteps';

/** These texts name the problem and not what to do about it. */
const isBare = (textKey: string): boolean =>
  ['CODE_ENTRY_NO_SERVER', 'CONNECTION_TIMEOUT', 'CONNECTION_REQUIRED'].includes(textKey);

/** Takes a new device from the choice of a language to its first sign-in. */
export class SetupView extends FormPageView {
  /** An activated device whose set-up was interrupted goes on where it was. */
  private position = isTimeZoneDue() ? setupSteps.findIndex(({ name }) => name === 'timeZone') : 0;

  static {
    Object.assign(this.prototype, {
      id: 'setup-view',
      events: {
        ...formEvents,
        'click #back': 'back',
        'change #language': 'onLanguageChange',
      },
    });
  }

  private get step(): SetupStep {
    return setupSteps[this.position];
  }

  override async markup(): Promise<string> {
    const { title, next, back, content } = this.step;
    const backButton = back
      ? `<button type="button" id="back" class="btn">${back === 'BACK' ? await iconOf('BACK') : ''}${await getText(back)}</button>`
      : '';
    return pageMarkup({
      title: await getText(title),
      content: this.form(await content()),
      footer: `${backButton}<button type="button" id="submit" class="btn btn-primary">${await getText(next)}</button>`,
    });
  }

  private async go(position: number): Promise<void> {
    this.position = position;
    await this.render();
    window.scrollTo(0, 0);
    this.focusTitle();
  }

  protected override async submit(): Promise<void> {
    if (this.step.name === 'code' && !(await this.activate())) return;
    if (this.step.name === 'timeZone' && !(await this.setTimeZone())) return;
    if (this.step.name === 'ready') return this.finish();
    await this.go(this.position + 1);
  }

  /** Whoever declines the licence is back at the start, and can get no further without it. */
  back(): Promise<void> {
    return this.go(this.step.name === 'licence' ? 0 : this.position - 1);
  }

  async onLanguageChange(): Promise<void> {
    await CurrentContext().setContextLanguage(this.value('language'));
    await this.render();
    this.$('#language').trigger('focus');
  }

  private async activate(): Promise<boolean> {
    this.showFieldError('setup-code');
    const code = this.value('setup-code').trim();
    if (!code) {
      await this.refuse('setup-code', 'INVALID_CODE');
      return false;
    }
    try {
      await activate(code, this.value('environment'));
      return true;
    } catch (problem) {
      if (!(problem instanceof SetupProblem)) throw problem;
      await this.explain(problem);
      return false;
    }
  }

  private async explain({ textKey }: SetupProblem): Promise<void> {
    if (textKey === 'INVALID_CODE') await this.refuse('setup-code', textKey);
    else
      this.showFormError(
        await getText(textKey),
        isBare(textKey) ? await getText('PLEASE_TRY_OR_CONTACT_SUPPORT') : '',
      );
  }

  /** A device in a zone that the study doesn't list goes on with the time that its clock shows. */
  private async setTimeZone(): Promise<boolean> {
    const chosen = this.value('time-zone');
    const isRight = chosen !== '' && agreesWithClock(chosen);
    if (!isRight && timeZoneOptions().some(({ tzId }) => agreesWithClock(tzId))) {
      await (chosen ? refused : noZones)();
      return false;
    }
    storeTimeZone(chosen);
    timeZoneSettled();
    return true;
  }

  /** The app starts anew, now as an activated device. */
  private async finish(): Promise<void> {
    if (isTrainer()) await router.navigate('trainer_language');
    else COOL.getClass('Utilities').restartApplication();
  }
}

registerView(SetupView);
