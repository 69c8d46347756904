import { dateDiffInDays, format } from '../../utilities/DateTimeUtils';
import type { AutomationController } from '../AutomationController';
import { readDate } from '../dates';
import { find, visibleText } from '../page';

type Screen = string | null;
type Value = string | null | undefined;

/** Told by hand, since the recorder must not or can't know it. */
const UNKNOWN_VALUE = '[ADD VALUE HERE]';

export const fixedSentences = {
  sync: "Press the 'Sync' button.",
  transmit: "Press the 'Transmit' button.",
  settings: 'Open the settings menu.',
  signature: 'Sign the Affidavit',
  patientSelection:
    '!!! WARNING - RECORDING PATIENT SELECTION IS LIKELY TO BREAK PLAYBACK !!! Only continue if you can ensure that your list has the same count and status of patients. Patient numbers may be different.',
} as const;

/** "On screen S, select …" or, outside a diary, "Select …". */
const on = (screen: Screen | undefined, instruction: string): string =>
  screen ? `On screen ${screen}, ${instruction}` : instruction[0].toUpperCase() + instruction.slice(1);

const quoted = (value: Value): string => `'${value ?? UNKNOWN_VALUE}'`;

/** The element with the id. Ids hold colons and points, so they are no selectors. */
const byId = (id: string): HTMLElement | null => document.getElementById(id);

/** Columns are known by how their class attribute begins. */
const COLUMN = '[class^="col-"]';

/** The position among the siblings of a gateway's column header, or -1. */
const headerIndex = (id: string): number => {
  const header = byId(id);
  return header ? [...header.parentElement!.children].indexOf(header) : -1;
};

/** Words for what the tester does, by which a person can repeat a recording. */
export const sentences = {
  getSelectSentenceFromEvent(e: JQuery.TriggeredEvent, screen?: Screen): string {
    const text = visibleText(e.currentTarget);
    return this.getSelectSentenceFromValue(text ? text.trim() : e.currentTarget.id, screen);
  },

  getSelectSentenceFromValue: (value: Value, screen?: Screen): string =>
    on(screen, `select ${quoted(value)}`),

  getEnterSentenceFromValue: (value: Value, screen?: Screen): string => on(screen, `enter ${quoted(value)}`),

  getTimeSentence: (value: Value, screen?: Screen): string =>
    on(screen, `enter the time as ${quoted(value)}`),

  getRelativeDateSentence(this: AutomationController, dateVal: string, screen?: Screen): string {
    return on(screen, `enter the date as ${sinceActivation(this, readDate(dateVal))}`);
  },

  getRelativeTimeTravelSentence(this: AutomationController, dateVal: string): string {
    const date = readDate(dateVal);
    return `Time Travel to ${sinceActivation(this, date)} at ${format(date, 'timeOutput')}.`;
  },

  getMatrixSelectSentenceFromValue(value: Value, targetId: string, screen: Screen): string {
    return `${this.matrixPlace(targetId, screen)}, select ${quoted(value)}`;
  },

  getMatrixEnterSentenceFromValue(value: Value, targetId: string, screen: Screen): string {
    return `${this.matrixPlace(targetId, screen)}, enter ${quoted(value)}`;
  },

  getMatrixContainerSelectSentenceFromValue(value: Value, targetId: string, screen: Screen): string {
    const row = this.getMatrixContainerRowText(targetId);
    return `On screen ${screen ?? '???'}, for '${row}' select ${quoted(value)}`;
  },

  matrixPlace(targetId: string, screen: Screen): string {
    const column = this.getMatrixColumn(targetId);
    const place = `On screen ${screen ?? '???'}, row ${this.getMatrixRowNumber(targetId)}`;
    return column === -1 ? place : `${place} column ${column}`;
  },

  /** For the tables in which a site's tablet lists visits and forms. */
  getGatewaySelectSentenceFromEvent(e: JQuery.TriggeredEvent, target: string): string {
    const row: Element = e.currentTarget;
    const action = row.className === 'bg-info' ? 'deselect' : 'select';
    const [description, column] = {
      '#visit-gateway': [`Visit Gateway view, ${action} Visit`, this.getVisitColumnIndex()] as const,
      '#begin-visit': [`Form Gateway view, ${action} Form`, this.getFormColumnIndex()] as const,
    }[target] ?? [`table view, ${action} item`, -1];
    return `On the ${description} '${visibleText(column === -1 ? row : row.children[column])}'`;
  },

  /** The diary screen that holds what a selector matches. */
  getCurrentDiaryScreen(target: string): string | null {
    const screen = find(target).closest('section.screen')[0];
    return screen?.className.split(/\s+/)[1] || null;
  },

  /** Counted from 1, a header row left out; -1 outside a row. */
  getMatrixRowNumber(targetId: string): number {
    const rows = [...document.querySelectorAll('.row')];
    const position = rows.indexOf(byId(targetId)?.closest('.row') as Element);
    if (position === -1) return -1;
    return document.querySelector('.row.header') ? position : position + 1;
  },

  getMatrixColumn(targetId: string): number {
    const element = byId(targetId);
    const columns = [...(element?.closest('.row')?.querySelectorAll(COLUMN) ?? [])];
    return columns.indexOf(element?.closest(COLUMN) as Element) + 1 || -1;
  },

  getMatrixContainerRowText(targetId: string): string {
    const question = byId(targetId)?.closest('.table-row')?.querySelector('.matrix-question');
    return question ? visibleText(question).trim() : targetId;
  },

  getVisitColumnIndex: (): number => headerIndex('th-VISIT_NAME'),
  getFormColumnIndex: (): number => headerIndex('th-FORM_NAME'),
};

/** "Activation plus 2 days", counted from the start of the recording. */
function sinceActivation({ scriptMetaData }: AutomationController, date: Date): string {
  const days = dateDiffInDays(date, new Date(scriptMetaData!.startDate));
  const count = Math.abs(days);
  return `Activation ${days < 0 ? 'minus' : 'plus'} ${count} ${count === 1 ? 'day' : 'days'}`;
}
