/*
 * Runs the remaining input widgets through their whole course: draw with `ask`, enter something,
 * then compare the stored response, the `completed` flag and the verdict of `validate`. The first
 * part types straight into the fields; the second works through the dialogs that open from a
 * picker's box. Texts, study design and preferred language are shared global state, which the
 * `beforeEach` hooks set up, so a test that changes more of it, such as the clock or the time
 * zone, has to put that back.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { QV } from '@/application';
import { NotifyView } from '../messages';
import { buildRoles, hashPassword } from '../session';
import { strings } from '../text';
import { ask, click, registerTexts, responses, type } from './testing';
import type { WidgetBase } from './WidgetBase';
import './index';

beforeEach(() => {
  document.body.innerHTML = '';
  registerTexts({ A: 'A' });
  QV.StudyDesign = { roles: buildRoles([]), web: { timeZoneOptions: [{ tzId: 'Europe/Berlin' }] } } as any;
});

const input = (selector: string, value: string) => ({ selector, value });
/**
 * Bounds for the date pickers, given as async functions as a study's record may do. Within this
 * module the name hides the browser's global `window`.
 */
const window = {
  min: async () => '2025-03-01T00:00:00.000+01:00',
  max: async () => '2025-03-10T12:00:00.000+01:00',
};

// A row holds the type, its parameters, the entries by selector, the stored response and whether
// `validate` lets it stand. A refused entry is stored all the same: 2025-04-07 lies after the
// upper bound of 10 March, yet it is the answer. The bounds 18:30 to 02:30 run across midnight, so
// 23:15 stands.
it.each([
  [
    'DatePicker',
    { paramFunctions: window },
    [input('.date-input', '2025-03-07')],
    '2025-03-07T00:00:00',
    true,
  ],
  [
    'DatePicker',
    { paramFunctions: window },
    [input('.date-input', '2025-04-07')],
    '2025-04-07T00:00:00',
    false,
  ],
  ['DateSpinner', {}, [input('.date-input', '2025-03-07')], '2025-03-07', true],
  [
    'TimePicker',
    { configuration: { minTime: () => '18:30:00', maxTime: () => '02:30:00' } },
    [input('.time-input', '23:15')],
    '23:15:00',
    true,
  ],
  [
    'DateTimePicker',
    {},
    [input('.date-input', '2025-03-07'), input('.time-input', '09:05')],
    '2025-03-07T09:05:00',
    true,
  ],
  ['DropDownList', { items: [{ text: 'A', value: '3' }] }, [input('select', '3')], '3', true],
  ['SelectTimeZone', {}, [input('select', 'Europe/Berlin')], 'Europe/Berlin', true],
  ['BarcodeScanner', { regexToMatch: '^\\d+$' }, [input('input', '12')], '12', true],
  ['BarcodeScanner', { regexToMatch: '^\\d+$' }, [input('input', 'x')], 'x', false],
  ['FreeTextBox', { maxLength: 5 }, [input('textarea', 'a\nb')], 'a\nb', true],
  ['VAS', { anchors: { min: { value: 0 }, max: { value: 100 } } }, [input('input', '40')], '40', true],
] as const)('%s %j', async (type, parameters, inputs, response, stands) => {
  const widget = await ask({ type, ...parameters });
  expect(widget.completed).toBe(false);
  for (const { selector, value } of inputs) {
    // Sending both events spares the table from saying which one a type listens to.
    widget.$(selector).val(value).trigger('input').trigger('change');
  }
  // `completed` is true even for refused entries: it says that there is a response, not that the
  // response is valid.
  expect([responses(widget), widget.completed, widget.validate()]).toEqual([[response], true, stands]);
  // Drawing again replaces the widget's content, so the values found afterwards must have come
  // from the stored answer.
  await widget.render();
  expect(inputs.map(({ selector }) => widget.$(selector).val())).toEqual(inputs.map(({ value }) => value));
});

// The argument is the list of earlier responses: none, or '40'. With none, pointerdown keeps
// undefined, and recording that on pointercancel removes the '70' again.
it.each([[[]], [['40']]])(
  'keeps %j when the finger on the line turns out to scroll the page',
  async (before) => {
    const line = await ask({ type: 'VAS', anchors: { min: { value: 0 }, max: { value: 100 } } });
    for (const value of before) type(line, value);
    line.$('input').trigger('pointerdown');
    type(line, '70');
    line.$('input').trigger('pointercancel');
    expect([responses(line), line.completed]).toEqual([before, before.length > 0]);
  },
);

it('takes the current time from a user who has looked at the screen for a while', async () => {
  let now = '2025-03-07T10:00:00';
  // `max` reads `now` at the moment of the call. The entry 10:02 is past the 10:00 that held at
  // drawing, and stands only if the bound is asked for anew.
  const paramFunctions = { min: () => '2025-03-05T00:00:00', max: () => now };
  const picker = await ask({ type: 'DateTimePicker', paramFunctions });
  now = '2025-03-07T10:02:30';
  picker.$('.date-input').val('2025-03-07');
  picker.$('.time-input').val('10:02').trigger('change');
  await vi.waitFor(() => expect(picker.validate()).toBe(true));
});

describe('what is chosen in a dialog', () => {
  const months = 'Jan Feb Mär Apr Mai Jun Jul Aug Sep Okt Nov Dez'.split(' ');

  beforeEach(() => {
    HTMLDialogElement.prototype.showModal = () => {};
    // Closing hands over the pressed button's value and sends the event before returning, whereas
    // a browser queues it.
    HTMLDialogElement.prototype.close = function (value = '') {
      this.returnValue = value;
      this.dispatchEvent(new Event('close'));
    };
    const german = { language: 'de', locale: 'DE' };
    QV.Preferred = german;
    strings.addLanguageResources({
      ...german,
      namespace: 'CORE',
      dates: { monthsOfYearShort: months, durationLabel: [] },
    });
    // `%k` gives the hour without a leading zero, hence '1:00' and '0:00' further down; `%b` takes
    // the short month from the list above, as in '23-Dez-2026'.
    const dateConfigs = { dateFormat: '%d-%b-%Y', timeOutput: '%k:%M', timeFormat: 24 } as const;
    strings.addLanguageResources({ ...german, namespace: 'STUDY', dateConfigs });
  });

  // Takes back the time zone that the `TZ` test sets, even when that test fails.
  afterEach(() => void vi.unstubAllEnvs());

  const open = async (widget: WidgetBase, box = '.picker-box') => {
    click(widget, box);
    await vi.waitFor(() => expect(widget.$('dialog').length).toBe(1));
  };
  const close = async (widget: WidgetBase, button = 'set') => {
    click(widget, `dialog [value="${button}"]`);
    await vi.waitFor(() => expect(widget.$('dialog').length).toBe(0));
  };
  // The event doesn't bubble, so it reaches listeners on the wheel itself but not ones delegated
  // to an element around it. Just the first wheel is turned.
  const turn = (widget: WidgetBase, key: string) =>
    widget.el.querySelector('.wheel')!.dispatchEvent(new KeyboardEvent('keydown', { key }));

  it('is no answer before it is set, and is then told to whoever watches the page', async () => {
    const picker = await ask({ type: 'DatePicker', configuration: { defaultValue: '2026-12-23' } });
    const changed = vi.fn();
    // Delegated to the widget's element, so the field's change event has to bubble. The dialog is
    // opened twice but set once, and one event is expected.
    picker.$el.on('change', '.date-input', changed);
    await open(picker);
    await close(picker, '');
    expect(responses(picker)).toEqual([]);
    await open(picker);
    await close(picker);
    expect(responses(picker)).toEqual(['2026-12-23T00:00:00']);
    expect(picker.$('.picker-box').val()).toBe('23-Dez-2026');
    expect(changed).toHaveBeenCalledOnce();
  });

  it('a calendar without a chosen day has nothing to set, and keeps the focus on the one chosen', async () => {
    const picker = await ask({ type: 'DatePicker' });
    await open(picker);
    expect(picker.$('[value=set]').prop('disabled')).toBe(true);
    click(picker, '.flatpickr-day.today');
    expect(picker.$('[value=set]').prop('disabled')).toBe(false);
    expect(document.activeElement?.matches('.flatpickr-day.selected')).toBe(true);
  });

  it('a calendar opens at today, however long ago the app was started', async () => {
    // Faking `Date` alone leaves timeouts real. Month 1 is February; the pattern checks the day
    // and year of the focused cell.
    vi.useFakeTimers({ toFake: ['Date'], now: new Date(2031, 1, 1, 12) });
    const picker = await ask({ type: 'DatePicker' });
    await open(picker);
    vi.useRealTimers();
    expect(document.activeElement?.getAttribute('aria-label')).toMatch(/ 1, 2031$/);
  });

  it('pictures show the bounds that were made for them', async () => {
    // In screenshot mode `resolveParameter` takes the first of `screenshots.values` and never
    // calls `evaluate`, so 2025-01-01 must not show up.
    const bound = (day: string) => ({ evaluate: () => '2025-01-01', screenshots: { values: [day] } });
    const paramFunctions = { min: bound('2024-02-03T00:00'), max: bound('2024-02-04T00:00') };
    localStorage.setItem('screenshot', 'true');
    const picker = await ask({ type: 'DatePicker', paramFunctions });
    await open(picker);
    // Removed ahead of the expectation, so that a mismatch there doesn't leave the setting to
    // later tests.
    localStorage.removeItem('screenshot');
    // The texts of the two enabled days, 3 and 4, run together.
    expect(picker.$('.flatpickr-day:not(.flatpickr-disabled)').text()).toBe('34');
  });

  it('a time goes up and down by hours and minutes, around midnight too', async () => {
    const picker = await ask({ type: 'TimePicker', configuration: { defaultValue: () => '23:59:00' } });
    await open(picker);
    const [moreHours, lessHours, moreMinutes] = picker.$('.clock button').toArray();
    // Minutes carry into the hour: 23:59 becomes 00:00, then 01:00, 02:00 and back to 01:00.
    // Without the carry the result would be 00:00.
    for (const button of [moreMinutes, moreHours, moreHours, lessHours]) button.click();
    await close(picker);
    expect([responses(picker), picker.$('.picker-box').val()]).toEqual([['01:00:00'], '1:00']);
  });

  it('a number stops at both ends of its wheel', async () => {
    const spinnerInputOptions = [{ min: -1, max: 3, step: '0.5', precision: 1 }];
    const spinner = await ask({ type: 'NumberSpinner', embedded: false, defaultVal: 0, spinnerInputOptions });
    const taken = [];
    // Down leads to larger values: from 0 to 0.5. PageUp would go beyond the start and stops at
    // -1.0; End goes to 3.0.
    for (const key of ['ArrowDown', 'PageUp', 'End']) {
      await open(spinner);
      expect(spinner.$('dialog h2')).toHaveLength(0);
      turn(spinner, key);
      await close(spinner);
      taken.push([...responses(spinner), spinner.$('.picker-box').val()]);
    }
    expect(taken).toEqual([
      ['0.5', '0.5'],
      ['-1.0', '-1.0'],
      ['3.0', '3.0'],
    ]);
  });

  it('a wheel of decimals ends with the largest value', async () => {
    // In floating point 0.3 / 0.1 is 2.9999999999999996, and 0.1 + 0.2 exceeds 0.3. Rounding the
    // count down, or adding until the maximum is passed, would lose the last row.
    const tenths = { min: 0, max: 0.3, step: 0.1, precision: 1 };
    const spinner = await ask({ type: 'NumberSpinner', embedded: false, ...tenths });
    await open(spinner);
    expect(
      spinner
        .$('.wheel li')
        .toArray()
        .map(({ textContent }) => textContent),
    ).toEqual(['0.0', '0.1', '0.2', '0.3']);
  });

  // Local midnight in Tokyo still belongs to the previous day in UTC, and Berlin's 25 October 2026
  // lasts 25 hours, so neither UTC dates nor steps of 24 hours give the right days. The last row
  // stores a text that isn't an ISO date.
  it.each([
    ['America/New_York', 'YYYY-MM-DD', '2026-10-'],
    ['Europe/Berlin', 'YYYY-MM-DD', '2026-10-'],
    ['Asia/Tokyo', 'YYYY-MM-DD', '2026-10-'],
    ['Asia/Tokyo', 'MMM[ ]YYYY[, ]DD', 'Oct 2026, '],
  ])('takes every allowed day in %s, stored as %s', async (zone, storageFormat, stored) => {
    vi.stubEnv('TZ', zone);
    const record = {
      minDate: async () => String(new Date(2026, 9, 24)),
      maxDate: async () => String(new Date(2026, 9, 26)),
      dateFormat: 'D[. ]MMM',
      displayFormat: 'DD[.]MM[.]YYYY',
      storageFormat,
      storageLocale: 'en-US',
    };
    // October alone differs from the German list, which tells the stored 'Oct' from the displayed
    // 'Okt'.
    const dates = { monthsOfYearShort: months.with(9, 'Oct') };
    strings.addLanguageResources({ namespace: 'CORE', language: 'en', locale: 'US', dates });
    const spinner = await ask({ type: 'DateSpinner', ...record });
    const taken = [];
    // The second ArrowDown arrives at the 26th only if the wheel reopens on the stored 25th, so
    // the stored text must be readable again in its own format.
    for (const key of ['Home', 'ArrowDown', 'ArrowDown']) {
      await open(spinner);
      turn(spinner, key);
      // Read before closing, since the dialog and its rows are then gone.
      const row = spinner.$('[aria-selected=true]').text();
      await close(spinner);
      taken.push([row, ...responses(spinner), spinner.$('.picker-box').val(), spinner.validate()]);
    }
    expect(taken).toEqual([
      ['24. Okt', `${stored}24`, '24.10.2026', true],
      ['25. Okt', `${stored}25`, '25.10.2026', true],
      ['26. Okt', `${stored}26`, '26.10.2026', true],
    ]);
  });

  it('an answer out of range is told the range as the patient reads it', async () => {
    const text = '{{{ rangeStart }}} bis {{{ rangeEnd }}}';
    strings.addLanguageResources({
      namespace: 'CORE',
      language: 'de',
      locale: 'DE',
      resources: { ANSWER_OUT_OF_RANGE: text },
    });
    const paramFunctions = { min: () => '2026-12-21T00:00:00', max: () => '2026-12-23T10:30:00' };
    const picker = await ask({ type: 'DateTimePicker', paramFunctions });
    picker.$('.date-input').val('2026-12-23');
    // One minute past the upper bound. Both fields are filled before the single change event.
    picker.$('.time-input').val('10:31').trigger('change');
    expect(picker.validate()).toBe(false);
    // `validate` answers at once, while the message waits for its text to be looked up.
    await vi.waitFor(() =>
      expect(picker.$('.field-error').text()).toBe('21-Dez-2026 0:00 bis 23-Dez-2026 10:30'),
    );
    expect(picker.$('.time-box').attr('aria-invalid')).toBe('true');
  });
});

// The first click gives the default itself instead of stepping from it: 0, then 1, 1 again at the
// maximum, and back to 0. In the second row 0.2 + 0.1 must be stored as '0.3', not as
// 0.30000000000000004.
it.each([
  ['1', 1, ['0', '1', '1', '0']],
  ['0.1', 1, ['0.2', '0.3', '0.4', '0.3'], 0.2],
])(
  'a number spinner steps by %s from its default value to %d at most',
  async (step, max, expected, defaultVal = 0) => {
    const options = [{ min: 0, max, step }];
    const spinner = await ask({ type: 'NumberSpinner', defaultVal, inputOptions: options });
    const stepped = ['1', '1', '1', '-1'].map((way) => {
      click(spinner, `.step[value="${way}"]`);
      return responses(spinner)[0];
    });
    expect(stepped).toEqual(expected);
  },
);

it("confirms with the signer's own password, which no answer holds", async () => {
  // The notice resolves immediately, so nothing waits for somebody to close it.
  const told = vi.spyOn(NotifyView.prototype, 'show').mockResolvedValue();
  const user = { salt: 's', password: hashPassword('1234', 's') } as Record<string, string>;
  QV.security = { activeUser: { get: (name: string) => user[name] } } as any;
  const widget = await ask({
    type: 'PasswordWidget',
    templates: { input: 'PasswordAffidavitPassword' },
    validation: { validationFunc: 'checkAffidavitCredentials' },
  });
  type(widget, '4321');
  expect(widget.validate()).toBe(false);
  await vi.waitFor(() => expect(told).toHaveBeenCalledOnce());
  type(widget, '1234');
  // With the matching password the stored response is '1', not what was typed.
  expect([widget.validate(), responses(widget)]).toEqual([true, ['1']]);
});
