/*
 * Lets a time zone be chosen, confirmed and stored, and restarts the app when it differs from the
 * stored one. `onSubmit` leads through the checks; for a new zone it hands over to
 * `announceRestart`, which swaps the form for a notice and starts a countdown. The button or the
 * end of the countdown leads to `restart`. The choice and the seconds left are kept in the shared
 * `zoneChange`, not in the view.
 */
import { isConfirmed } from '../messages/isConfirmed';
import { MessageHelpers } from '../messages/MessageHelpers';
import { COOL } from '../registry';
import {
  agreesWithClock,
  storedTimeZone,
  storeTimeZone,
  timeZoneEntries,
  zoneChange,
} from '../session/timeZones';
import { setting } from '../setting';
import { getText } from '../text';
import { FormPageView, formEvents } from './FormPageView';
import type { Texts } from './PageView';
import { backButton, pageMarkup } from './pageMarkup';
import { registerView } from './registerView';
import { router } from './router';

/**
 * Gives back a function that opens the dialog, not the dialog itself, so the caller has to call
 * the result.
 */
const ask = (message: string) =>
  MessageHelpers.confirmDialogCreator({ header: 'TIME_ZONE_SET_HEADER', message, ok: 'SET_TIMEZONE_BUTTON' });

export const refused = MessageHelpers.notifyDialogCreator({
  header: 'TIME_ZONE_ERROR_HEADER',
  message: 'TIME_ZONE_SET_ERROR_MSG',
  type: 'error',
});

export const noZones = MessageHelpers.notifyDialogCreator({
  header: 'TIME_ZONE_NOT_SUPPORTED_ERROR_HEADER',
  message: 'TIME_ZONE_NOT_SUPPORTED_ERROR_MSG',
  type: 'error',
});

/**
 * The time zone in which the diaries are kept. The app can't turn the device's clock, so a zone whose time the
 * clock doesn't show is refused. A change starts the app anew, with its alarms.
 */
export class SetTimeZoneView extends FormPageView {
  /**
   * Kept so that `restart` and `remove` can both stop the timer.
   */
  private countdown?: ReturnType<typeof setInterval>;

  static {
    Object.assign(this.prototype, {
      id: 'set-time-zone-view',
      templateStrings: {
        title: 'SET_TIMEZONE',
        label: 'SET_TIMEZONE_MESSAGE',
        back: 'BACK',
        submit: 'SET_TIMEZONE_BUTTON',
        restartTitle: 'RESTART_NOTIFICATION_HEADER',
        restart: 'RESTART_NOW',
      },
      events: { ...formEvents, 'click #back': 'back', 'click #restart': 'restart' },
    });
  }

  override async markup({ title, label, back, submit, restartTitle, restart }: Texts): Promise<string> {
    return pageMarkup({
      title,
      content: `${this.form(`<div class="form-group">
          <label for="time-zone">${label}</label>
          <select id="time-zone" class="form-control"><option value=""></option>${await timeZoneEntries()}</select>
        </div>`)}
        <section id="restart-notice" class="notice" role="alert" hidden>
          <h2>${restartTitle}</h2><p id="restart-message"></p>
          <button type="button" id="restart" class="btn btn-primary">${restart}</button>
        </section>`,
      footer: `${await backButton(back)}
        <button type="button" id="submit" class="btn btn-primary">${submit}</button>`,
    });
  }

  override async onSubmit(event?: JQuery.ClickEvent): Promise<void> {
    // Keeps the browser from sending the form itself, which would load the page anew.
    event?.preventDefault();
    const chosen = this.value('time-zone');
    if (!chosen) return void (await noZones());
    // Set before the question is put, and left as it is when the answer is no.
    zoneChange.selected = chosen;
    // Has to be worked out before `storeTimeZone`, after which the two would be equal and no
    // restart would follow.
    const isNew = chosen !== storedTimeZone();
    const question = ask(isNew ? 'TIME_ZONE_SET_CONFIRM' : 'TIME_ZONE_SET_CONFIRM_NOCHANGE');
    if (!(await isConfirmed(question()))) return;
    if (!agreesWithClock(chosen)) return void (await refused());
    storeTimeZone(chosen);
    // Confirming the stored zone writes it again but only goes back to the toolbox.
    await (isNew ? this.announceRestart() : this.back());
  }

  private async announceRestart(): Promise<void> {
    // The setting is in milliseconds and is rounded up to whole seconds: 9500 gives 10.
    zoneChange.secondsLeft = Math.ceil(setting('timeZoneChangeRestartCountdown') / 1000);
    this.$('form, .page-footer').prop('hidden', true);
    this.$('#restart-message').html(await getText('RESTART_NOTIFICATION_MSG'));
    this.$('#restart-notice').prop('hidden', false);
    this.$('#restart').trigger('focus');
    this.countdown = setInterval(() => this.countDown(), 1000);
  }

  private async countDown(): Promise<void> {
    // Counted down before the check: from 3 the ticks show 2 and 1, and the third one restarts.
    zoneChange.secondsLeft--;
    if (zoneChange.secondsLeft <= 0) return this.restart();
    this.$('#restart-message').html(await getText('RESTART_NOTIFICATION_MSG'));
  }

  restart(): void {
    // Stops further ticks, which would ask for the restart again. Without a running countdown this
    // does nothing.
    clearInterval(this.countdown);
    COOL.getClass('Utilities').restartApplication();
  }

  back(): Promise<void> {
    return router.navigate('toolbox');
  }

  override remove(): this {
    // A timer outlives its view; left running, it would restart the app from another screen.
    clearInterval(this.countdown);
    return super.remove();
  }
}

registerView(SetTimeZoneView);
