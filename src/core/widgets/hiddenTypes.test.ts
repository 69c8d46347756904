import { beforeEach, expect, it, vi } from 'vitest';
import { QV } from '@/application';
import { NotifyView } from '../messages';
import { buildRoles, hashPassword } from '../session';
import { ask, click, registerTexts, responses, type } from './testing';
import './index';

beforeEach(() => {
  document.body.innerHTML = '';
  registerTexts({ A: 'A' });
  QV.StudyDesign = { roles: buildRoles([]), web: { timeZoneOptions: [{ tzId: 'Europe/Berlin' }] } } as any;
});

const input = (selector: string, value: string) => ({ selector, value });
const window = {
  min: async () => '2025-03-01T00:00:00.000+01:00',
  max: async () => '2025-03-10T12:00:00.000+01:00',
};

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
    widget.$(selector).val(value).trigger('input').trigger('change');
  }
  expect([responses(widget), widget.completed, widget.validate()]).toEqual([[response], true, stands]);
  await widget.render();
  expect(inputs.map(({ selector }) => widget.$(selector).val())).toEqual(inputs.map(({ value }) => value));
});

it('takes the current time from a user who has looked at the screen for a while', async () => {
  let now = '2025-03-07T10:00:00';
  const paramFunctions = { min: () => '2025-03-05T00:00:00', max: () => now };
  const picker = await ask({ type: 'DateTimePicker', paramFunctions });
  now = '2025-03-07T10:02:30';
  picker.$('.date-input').val('2025-03-07');
  picker.$('.time-input').val('10:02').trigger('change');
  await vi.waitFor(() => expect(picker.validate()).toBe(true));
});

it('a date picker opens at its default value, which is no answer before', async () => {
  const picker = await ask({ type: 'DatePicker', configuration: { defaultValue: '2025-01-01' } });
  expect(responses(picker)).toEqual([]);
  const changed = vi.fn();
  picker.$el.on('change', changed);
  picker.$('.date-input').trigger('click');
  await vi.waitFor(() => expect(responses(picker)).toEqual(['2025-01-01T00:00:00']));
  expect(changed).toHaveBeenCalledOnce();
});

it('pictures show the bounds that were made for them', async () => {
  const min = { evaluate: () => '2025-01-01', screenshots: { values: ['2024-02-03T00:00'] } };
  localStorage.setItem('screenshot', 'true');
  const picker = await ask({ type: 'DatePicker', paramFunctions: { min } });
  localStorage.removeItem('screenshot');
  expect(picker.$('.date-input').attr('min')).toBe('2024-02-03');
});

it('a number spinner starts at its default value and stays within its bounds', async () => {
  const options = [{ min: 0, max: 1, step: '1' }];
  const spinner = await ask({ type: 'NumberSpinner', defaultVal: 0, inputOptions: options });
  const stepped = ['1', '1', '1', '-1'].map((way) => {
    click(spinner, `.step[value="${way}"]`);
    return responses(spinner)[0];
  });
  expect(stepped).toEqual(['0', '1', '1', '0']);
});

it("confirms with the signer's own password, which no answer holds", async () => {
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
  expect([widget.validate(), responses(widget)]).toEqual([true, ['1']]);
});
