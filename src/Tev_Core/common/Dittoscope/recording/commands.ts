import $ from 'jquery';
import { QV } from '@/application';
import { Logger } from '@/core/log/Logger';
import { BaseQuestionnaireView } from '@/core/questionnaire/BaseQuestionnaireView';
import { isKelvane } from '@/core/session';
import type { LoginView } from '@/core/views/LoginView';
import { PICKER_INPUT } from '@/core/widgets/DateTimePicker';
import { signatureBoxOf } from '@/core/widgets/SignatureBox';
import { dateDiffInDays, isValidDate } from '../../utilities/DateTimeUtils';
import type { AutomationController } from '../AutomationController';
import { readDate } from '../dates';
import { find, visibleText } from '../page';
import { alertError } from '../storage/files';
import type { WatchedView } from './capture';
import { fixedSentences } from './sentences';

/** What one event adds to the recording; without `event` there is no command. */
export interface RecordedEvent {
  event?: string;
  selector?: string;
  data?: unknown;
  sentence?: string;
  /** The sentence of a text that may still be typed on. */
  entry?: string;
  /** A typed key. */
  key?: string;
}

/** An event and where it happened. */
interface Occurrence {
  context: WatchedView;
  /** As the view's event map has it. */
  selector: string;
  /** The element, as a selector within the view. */
  target: string;
  /** The diary screen that holds the element. */
  screen: string | null;
  event: JQuery.TriggeredEvent;
}

type Rule = (tool: AutomationController, occurrence: Occurrence) => RecordedEvent | undefined;

const logger = new Logger('AutomationController');
const TEXT_INPUTS = 'input[type=tel], input[type=text]';
const CHOICES = ['input[type=radio]', 'input[type=checkbox]'];
const IMAGE_TAPS = ['Tev_ImageWidget', 'DedevEroImageWidgetModal_2_5_0.respond'];
const IMAGE_DIALOG_CLOSING = 'DedevEroImageWidgetModal_2_5_0.dialogClosing';
const USER_LIST = 'div#login-view #user';
const DAYS_A_DATE_MAY_LIE_BACK = 1000;
/** A year and another number. Date parsers read much else as a date, such as the weight "70,5". */
const DATE_TEXT = /\b\d{1,2}\b.*\b\d{4}\b|\b\d{4}\b.*\b\d{1,2}\b/;

const ownSentences: Record<string, string | undefined> = {
  '#sync-button': fixedSentences.sync,
  '#transmit': fixedSentences.transmit,
  '#application-toolbox': fixedSentences.settings,
};

const place = ({ context, target }: Occurrence): string => `${context._selector} ${target}`;

/** Passwords and security answers are played back, but told to nobody. */
const isSecret = (field: Element): boolean =>
  (field as HTMLInputElement).type === 'password' || field.hasAttribute('data-secret');

const leavesVisitGateway = (selector: string, type: string): boolean =>
  QV.StudyDesign.dittoscopeConfig.forceRecStartView &&
  isKelvane() &&
  type === 'click' &&
  selector === '#back' &&
  ['VisitGatewayView', 'KLWVisitGatewayView'].includes(QV.router.view()?.constructor.name ?? '');

const click: Rule = (tool, occurrence) => {
  const { context, selector, target, screen, event } = occurrence;
  const { type } = event;
  // The value is recorded as it changes, and a phone's keyboard need not come up.
  if (selector === PICKER_INPUT || selector === TEXT_INPUTS) return undefined;
  if (context._selector === 'div#modal' && tool.stopRecordingDialogIsShown) return undefined;
  const sentence = ownSentences[selector] ?? tool.getSelectSentenceFromEvent(event, screen);
  if (selector === 'svg path') return { event: type, selector: `path${target}`, sentence };
  if (IMAGE_TAPS.includes(selector)) return { event: selector, selector: `path${target}`, sentence };
  if (selector === IMAGE_DIALOG_CLOSING) {
    return { event: 'click', selector: `.${[...event.currentTarget.classList].at(-1)}`, sentence };
  }
  const recorded = { event: type, selector: place(occurrence), sentence };
  if (!leavesVisitGateway(selector, type)) return recorded;
  window.alert(fixedSentences.patientSelection);
  return { ...recorded, sentence: `${sentence} - ${fixedSentences.patientSelection}` };
};

const pointAt = ({ clientX, clientY }: { clientX: number; clientY: number }) => ({ clientX, clientY });

const mouse: Rule = (tool, occurrence) => ({
  event: occurrence.event.type,
  selector: place(occurrence),
  data: pointAt(occurrence.event.originalEvent as MouseEvent),
  sentence: tool.getSelectSentenceFromEvent(occurrence.event, occurrence.screen),
});

/** How to read what an analogue scale shows; nothing for any other element. */
function scaleValue({ target, event }: Occurrence): (() => string | undefined) | undefined {
  const selectedValue = (element: JQuery<HTMLElement>) => element.attr('data-selectedvalue');
  if (target === '#unitCursorCanvas') {
    return () => selectedValue(find(target).siblings('[data-selectedvalue]').first());
  }
  if (target === '#mainVasCanvas') return () => visibleText(find('#answerDIV')[0]).trim();
  if (event.currentTarget.classList.contains('vvas')) return () => selectedValue(find('.vvas').first());
  return undefined;
}

/** Scales show their new value only after their own handler has run. */
const SCALE_DELAY = 100;

const touch: Rule = (tool, occurrence) => {
  const { event, screen } = occurrence;
  const recorded = {
    event: event.type,
    selector: place(occurrence),
    data: pointAt((event.originalEvent as TouchEvent).changedTouches[0]),
  };
  const readScale = scaleValue(occurrence);
  if (!readScale) return { ...recorded, sentence: tool.getSelectSentenceFromEvent(event, screen) };
  const output = tool.hrOutput;
  setTimeout(() => {
    // A cleared recording takes no sentence, nor does the one after it.
    if (output && tool.hrOutput === output) {
      tool.tell(tool.getSelectSentenceFromValue(readScale() || null, screen));
    }
  }, SCALE_DELAY);
  return recorded;
};

const choice: Rule = (tool, { event }) => {
  const { id } = event.target;
  const selector = `div.btn-${$.escapeSelector(id)}`;
  const screen = tool.getCurrentDiaryScreen(selector);
  const text = find(selector).toArray().map(visibleText).join('').trim();
  const isInDiary = QV.router.view() instanceof BaseQuestionnaireView;
  const describe =
    isInDiary && event.target.closest('.row')
      ? 'getMatrixSelectSentenceFromValue'
      : isInDiary && event.target.closest('.matrix-container')
        ? 'getMatrixContainerSelectSentenceFromValue'
        : undefined;
  const sentence = describe
    ? tool[describe](text, id, screen)
    : tool.getSelectSentenceFromValue(text, screen);
  return { event: 'click', selector, sentence };
};

const signature: Rule = (tool, { selector, event }) => {
  const strokes = signatureBoxOf(find(selector)[0])?.strokes ?? [];
  if (strokes.length === 0) return undefined;
  const isTold = tool.hrOutput?.at(-1) === fixedSentences.signature;
  const sentence = isTold ? undefined : fixedSentences.signature;
  // A copy, since the box goes on with its own.
  return { event: event.type, selector, data: structuredClone(strokes), sentence };
};

/** Users have other ids on another device, so the role stands for the user. */
const user: Rule = (_tool, occurrence) => {
  const selector = place(occurrence);
  if (selector !== USER_LIST) {
    logger.error(
      `Expected cmd.selector of '${USER_LIST}' but found ${selector}. Rectify code to prevent error in playback.`,
    );
  }
  const list: HTMLSelectElement = occurrence.event.currentTarget;
  const role = (QV.router.view() as LoginView).users.get(Number.parseInt(list.value, 10))?.get('role');
  const option = list.selectedOptions[0];
  const lines = (list.nextElementSibling?.nextElementSibling?.textContent ?? '').split('\n');
  const name = visibleText(option).trim();
  // Names and roles stand on alternate lines, in the order of the list.
  const roleName = lines.map((line) => line.trim()).filter(Boolean)[list.selectedIndex * 2 + 1];
  const sentence = `Select user '${name}' (${roleName ?? role})`;
  return { event: occurrence.event.type, selector, data: role, sentence };
};

const list: Rule = (tool, occurrence) => {
  const element = occurrence.event.target as HTMLSelectElement;
  if (!element.value) return undefined;
  const text = visibleText(element.selectedOptions[0]).trim();
  const sentence = tool.getSelectSentenceFromValue(text, occurrence.screen);
  return { event: occurrence.event.type, selector: place(occurrence), data: element.value, sentence };
};

/** A field of the date picker, or one that holds the text of a date. */
function holdsDate(selector: string, value: string): boolean {
  if (selector === PICKER_INPUT) return true;
  const date = readDate(value);
  return (
    DATE_TEXT.test(value) && isValidDate(date) && dateDiffInDays(new Date(), date) < DAYS_A_DATE_MAY_LIE_BACK
  );
}

const date = (tool: AutomationController, occurrence: Occurrence, field: HTMLInputElement): RecordedEvent => {
  const { value, classList } = field;
  const { event, screen } = occurrence;
  const recorded = { selector: place(occurrence), data: value };
  if (classList.contains('date-input') || isValidDate(readDate(value))) {
    const sentence = value ? tool.getRelativeDateSentence(value, screen) : undefined;
    return { ...recorded, event: `${event.type}.date-input`, sentence };
  }
  if (classList.contains('time-input')) {
    return { ...recorded, event: `${event.type}.time-input`, sentence: tool.getTimeSentence(value, screen) };
  }
  alertError(`The recorder found a date-input class that it can't format yet: ${field.className}`);
  return { ...recorded, event: event.type, sentence: tool.getEnterSentenceFromValue(value, screen) };
};

const field = (
  tool: AutomationController,
  occurrence: Occurrence,
  field: HTMLInputElement,
): RecordedEvent => {
  const { event, screen } = occurrence;
  const { value } = field;
  const told = isSecret(field) ? null : value;
  const isInMatrix = QV.router.view() instanceof BaseQuestionnaireView && field.closest('.row');
  const entry = isInMatrix
    ? tool.getMatrixEnterSentenceFromValue(told, field.id, screen)
    : tool.getEnterSentenceFromValue(told, screen);
  return { event: event.type, selector: place(occurrence), data: value, entry: value ? entry : undefined };
};

const input: Rule = (tool, occurrence) => {
  const { selector, target, event } = occurrence;
  if (CHOICES.includes(selector)) return choice(tool, occurrence);
  if (selector === '.signature-box') return signature(tool, occurrence);
  if (event.target instanceof HTMLSelectElement) {
    return (selector === '#user' ? user : list)(tool, occurrence);
  }
  const element: HTMLInputElement = event.target.id ? event.target : (find(target)[0] ?? event.target);
  const kind = !isSecret(element) && holdsDate(selector, element.value) ? date : field;
  return kind(tool, occurrence, element);
};

const keypress: Rule = (_tool, occurrence) => {
  const { event } = occurrence;
  const key = event.key ?? '';
  const recorded = { event: event.type, selector: place(occurrence), data: key };
  return { ...recorded, key: isSecret(event.target) ? '' : key };
};

const ignore: Rule = () => undefined;

const rules = new Map<string, Rule>([
  ...['click', 'focus', 'focusin'].map((type) => [type, click] as const),
  ...['mousedown', 'mousemove', 'mouseup'].map((type) => [type, mouse] as const),
  ...['touchstart', 'touchmove', 'touchend'].map((type) => [type, touch] as const),
  ...['change', 'input'].map((type) => [type, input] as const),
  ['keypress', keypress],
  ...['hidden', 'remove', 'pointerdown', 'pointerup', 'pointercancel'].map((type) => [type, ignore] as const),
]);

/** What an event adds to the recording, or nothing. */
export function commandFor(tool: AutomationController, occurrence: Occurrence): RecordedEvent | undefined {
  const { context, selector, target, event } = occurrence;
  const rule = rules.get(event.type);
  if (rule) return rule(tool, occurrence);
  logger.error(
    `>>> UNIMPLEMENTED EVENT: ${context._selector} selector: ${selector} target: ${target} type: ${event.type}`,
  );
  return undefined;
}
