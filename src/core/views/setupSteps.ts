/*
 * Describes the set-up of a new device as a list of steps that a screen can walk through in array
 * order. A step carries the keys of its title and buttons and a function that builds its markup.
 * The texts are looked up when that function is called, not when the module loads, so a step reads
 * what the session and text modules hold at that moment. The list itself keeps no state and stores
 * nothing that the user enters.
 */
import { environmentsFor } from '../session';
import { timeZoneEntries } from '../session/timeZones';
import { escapeHtml, getText } from '../text';
import { privacyNotice } from './AboutView';
import { languageOptions, offeredLanguages } from './languages';
import { fieldMarkup } from './pageMarkup';

export interface SetupStep {
  /**
   * A fixed set of names, so that a misspelt step fails to compile.
   */
  name: 'language' | 'licence' | 'privacy' | 'code' | 'timeZone' | 'ready';
  /** Keys of the title and of the buttons. */
  title: string;
  next: string;
  /** Without it there is no way back. */
  back?: string;
  content(): Promise<string>;
}

async function languageField(): Promise<string> {
  const label = await getText('LANGUAGE');
  return `<div class="form-group">
      <label for="language">${label}</label>
      <select id="language" class="form-control">${languageOptions(offeredLanguages())}</select>
    </div>`;
}

/** The service is settled before the device reaches a site, except where people test. */
async function codeFields(): Promise<string> {
  // The first environment for 'depot' is the one preselected below. If there is none, no option is
  // marked and the browser selects the first in the list.
  const [standard] = environmentsFor('depot');
  // Ids and labels are escaped because they go straight into an attribute and into markup.
  const options = environmentsFor('provision').map(
    ({ id, label }) =>
      `<option value="${escapeHtml(id)}" ${id === standard?.id ? 'selected' : ''}>${escapeHtml(label)}</option>`,
  );
  return `${fieldMarkup({ id: 'setup-code', label: await getText('ACTIVATION_CODE'), numeric: true })}
    <div class="form-group">
      <label for="environment">${await getText('STUDY_URL')}</label>
      <select id="environment" class="form-control">${options.join('')}</select>
    </div>`;
}

async function timeZoneField(): Promise<string> {
  // The empty first option means that no zone counts as chosen until one is picked, unless an
  // entry arrives already marked as selected.
  return `<div class="form-group">
      <label for="time-zone">${await getText('SET_TIMEZONE_MESSAGE')}</label>
      <select id="time-zone" class="form-control"><option value=""></option>${await timeZoneEntries()}</select>
    </div>`;
}

const longText = (markup: string): string => `<div class="long-text">${markup}</div>`;

/** The set-up of a new device, in its order. */
export const setupSteps: SetupStep[] = [
  { name: 'language', title: 'WELCOME', next: 'NEXT', content: languageField },
  {
    name: 'licence',
    title: 'EULA',
    next: 'ACCEPT',
    back: 'DECLINE',
    content: async () => longText(await getText('EULA_TEXT')),
  },
  {
    name: 'privacy',
    title: 'PRIVACY_POLICY',
    next: 'ACCEPT',
    back: 'BACK',
    content: async () => longText(await privacyNotice()),
  },
  { name: 'code', title: 'DEVICE_ACTIVATION', next: 'NEXT', back: 'BACK', content: codeFields },
  { name: 'timeZone', title: 'SET_TIMEZONE', next: 'SET_TIMEZONE_BUTTON', content: timeZoneField },
  {
    name: 'ready',
    title: 'WELCOME',
    next: 'NEXT',
    content: async () => `<p class="lead">${await getText('HANDOFF_MESSAGE')}</p>`,
  },
];
