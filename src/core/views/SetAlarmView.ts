/*
 * Shows a time field for each schedule whose alarm has limits for the subject, and saves what was
 * entered. `markup` fills the fields from the stored choices or else the study's own times;
 * `submit` reads them back, checks them against the same limits, saves them together and has the
 * alarms planned anew. A switched-off alarm travels through both as the word `off` in place of a
 * time.
 */
import type Backbone from 'backbone';
import { QV } from '@/application';
import { getScheduleModels, rescheduleAlarms } from '../schedule';
import type { AlarmParams, SubjectAlarmLimits } from '../schedule/types';
import { SubjectAlarm, SubjectAlarms } from '../storage/models/SubjectAlarm';
import { saveTogether } from '../storage/saveTogether';
import { getText } from '../text';
import { FormPageView, formEvents } from './FormPageView';
import type { Texts } from './PageView';
import { backButton, checkMarkup, pageMarkup, submitButton } from './pageMarkup';
import { registerView } from './registerView';
import { router } from './router';

type OwnAlarm = AlarmParams & { subjectConfig: SubjectAlarmLimits };

/** Stands in place of the time of an alarm that is switched off; no alarm function can read a time from it. */
const OFF = 'off';

/**
 * Minutes since midnight: '07:30' gives 7 * 60 + 30 = 450.
 */
const minutes = (time: string): number => {
  const [hour, minute] = time.split(':').map(Number);
  return hour * 60 + minute;
};

/** The browser's time field follows its own language, not the app's; a time beside it is written the same way. */
const asPicked = (time: string): string =>
  new Date(`2000-01-01T${time}`).toLocaleTimeString([], { timeStyle: 'short' });

/**
 * The pattern comes first because times compare rightly as text only with two digits on each side;
 * an empty field fails here too. The interval counts from the earliest time, not from the full
 * hour: with 06:10 and 15 minutes, 06:40 is 30 minutes on and fits, while 06:45 leaves 5 and is
 * refused.
 */
const isWithin = (time: string, limits: SubjectAlarmLimits): boolean =>
  /^\d\d:\d\d$/.test(time) &&
  time >= limits.minAlarmTime &&
  time <= limits.maxAlarmTime &&
  (minutes(time) - minutes(limits.minAlarmTime)) % limits.alarmRangeInterval === 0;

/** When the diaries that have an alarm ring, within the limits that the study sets. */
export class SetAlarmView extends FormPageView {
  static {
    Object.assign(this.prototype, {
      id: 'set-alarm-view',
      templateStrings: { title: 'SET_ALARMS', off: 'ALARM_TURN_OFF', back: 'BACK', submit: 'OK' },
      events: { ...formEvents, 'click #back': 'back' },
    });
  }

  /** The schedules whose alarm a person may move. */
  private schedules(): Backbone.Model[] {
    // Schedules without alarm parameters or without limits drop out here, so `markup` and `submit`
    // go through the same fields and can read `subjectConfig` freely.
    return getScheduleModels().filter((schedule) => schedule.get('alarmParams')?.subjectConfig);
  }

  override async markup({ title, off, back, submit }: Texts): Promise<string> {
    // Fetched once and handed to each field, so all of them show the same state of the storage.
    const chosen = await SubjectAlarms.fetchCollection();
    const fields = await Promise.all(
      this.schedules().map((schedule) => this.alarmField(schedule, chosen, off)),
    );
    return pageMarkup({
      title,
      content: this.form(fields.join('')),
      footer: `${await backButton(back)}
        ${await submitButton(submit)}`,
    });
  }

  private async alarmField(schedule: Backbone.Model, chosen: SubjectAlarms, off: string): Promise<string> {
    const { id, time, subjectConfig }: OwnAlarm = schedule.get('alarmParams');
    const diary = schedule.get('target').id;
    const key = QV.StudyDesign.questionnaires.get(diary)?.get('displayName');
    // A stored choice wins, `off` included; then comes the study's time if it is a single text.
    // Otherwise the field starts empty.
    const current: string = chosen.get(id as any)?.get('time') ?? (typeof time === 'string' ? time : '');
    const { minAlarmTime, maxAlarmTime, alarmRangeInterval, alarmOffSubject } = subjectConfig;
    const offBox = checkMarkup({
      id: `alarm-${id}-off`,
      type: 'checkbox',
      text: off,
      checked: current === OFF,
    });
    // The `step` of a time field counts in seconds, the interval in minutes: 15 becomes 900. A
    // switched-off alarm leaves the field empty, as `off` is no time.
    return `<div class="form-group">
        <label for="alarm-${id}">${await getText({ namespace: diary, key })}</label>
        <input type="time" id="alarm-${id}" class="form-control" value="${current === OFF ? '' : current}"
          min="${minAlarmTime}" max="${maxAlarmTime}" step="${alarmRangeInterval * 60}"
          aria-describedby="alarm-${id}-error">
        <p class="field-hint"><bdi dir="ltr">${asPicked(minAlarmTime)} – ${asPicked(maxAlarmTime)}</bdi></p>
        <p class="field-error" id="alarm-${id}-error" role="alert"></p>
        ${alarmOffSubject ? offBox : ''}
      </div>`;
  }

  protected override async submit(): Promise<void> {
    // Alarms are gathered first and saved after the loop, so one wrong time means that none is
    // stored.
    const alarms: SubjectAlarm[] = [];
    for (const schedule of this.schedules()) {
      const { id, subjectConfig }: OwnAlarm = schedule.get('alarmParams');
      this.showFieldError(`alarm-${id}`);
      // Where the study allows no switching off there is no box; `prop` then gives undefined and
      // the time field counts.
      const time = this.$(`#alarm-${id}-off`).prop('checked') ? OFF : this.value(`alarm-${id}`);
      if (time !== OFF && !isWithin(time, subjectConfig)) return this.refuse(`alarm-${id}`, 'INVALID_ENTRY');
      alarms.push(new SubjectAlarm({ id, time }));
    }
    // Planning gets no times handed over, so the new ones have to be stored before it starts.
    await saveTogether(alarms);
    await rescheduleAlarms();
    await this.back();
  }

  back(): Promise<void> {
    return router.navigate('toolbox');
  }
}

registerView(SetAlarmView);
