import type Backbone from 'backbone';
import { timeStamp } from '@/core/dates';
import { Logger } from '@/core/log/Logger';
import { SpinnerView } from '@/core/messages';
import { Context } from '@/core/session/Context';
import { View } from '@/core/views/View';
import { Tev } from '../Tev';
import type { AutomationController } from './AutomationController';

const logger = new Logger('DittoscopeHooks');
const TIME_TRAVEL_KEY = 'Pellomar_Time_Traveled';
/** By then the app's clock has moved. */
const TIME_TRAVEL_DELAY = 1000;

const tool = (): AutomationController => Tev.Automation;

const withoutBlanks = (id: unknown): string => String(id).replace(/\s/g, '_');

/** Row views whose elements need an id, so that a recorded selector finds the same row again. */
const coreHacks = new Map<string, (view: Backbone.View) => unknown>([
  ['VisitRowView', ({ model }) => withoutBlanks(model.get('visit').id)],
  ['FormRowView', ({ model }) => withoutBlanks(model.id)],
  ['KLWFormRowView', ({ model }) => withoutBlanks(model.id)],
  ['SubjectRowView', ({ model }) => model.id],
  ['UserRowView', ({ model }) => model.id],
]);

function giveId(view: any): void {
  const idOf = coreHacks.get(view.constructor.name);
  if (!idOf || view.id) return;
  Object.defineProperty(view, 'id', { get: () => idOf(view), configurable: true });
  // Built anew, the element carries the id.
  delete view.el;
  view._ensureElement();
}

/**
 * All that the tool changes in the running app: each hook stands in for one operation, which it calls. A field is
 * there while its hook is in. There is one instance, so that one caller can remove what another has installed.
 */
export class DittoscopeHooks {
  private static instance?: DittoscopeHooks;
  declare originalSetItem?: Storage['setItem'];
  declare originalSpinnerView_show?: SpinnerView['show'];
  declare originalSpinnerView_hide?: SpinnerView['hide'];
  declare originalContext_setContextLanguage?: Context['setContextLanguage'];

  constructor() {
    // biome-ignore lint/correctness/noConstructorReturn: whoever makes one gets the one there is
    if (DittoscopeHooks.instance) return DittoscopeHooks.instance;
    DittoscopeHooks.instance = this;
  }

  /** Shows the recorder the event map of every view, before the view binds it. Stays until the app ends. */
  setupGeneralHook_View_bindEvents(): void {
    const holder = View as typeof View & { originalDelegateEvents?: View['delegateEvents'] };
    refuseIf(holder.originalDelegateEvents, 'setupGeneralHook_View_bindEvents', 'already');
    const original = View.prototype.delegateEvents;
    holder.originalDelegateEvents = original;
    View.prototype.delegateEvents = function (events) {
      giveId(this);
      tool().monitorEvents(this, events);
      return original.call(this, events);
    };
  }

  /** Records a time travel, which is no event of a view. */
  setupRecordingHook_localStorage_setItem(): void {
    refuseIf(this.originalSetItem, 'setupRecordingHook_localStorage_setItem', 'already');
    const original = Storage.prototype.setItem;
    this.originalSetItem = original;
    Storage.prototype.setItem = function (key, value) {
      if (this === localStorage && key === TIME_TRAVEL_KEY) {
        setTimeout(() => recordTimeTravel(value), TIME_TRAVEL_DELAY);
      }
      return original.call(this, key, value);
    };
  }

  removeRecordingHook_localStorage_setItem(): void {
    refuseIf(!this.originalSetItem, 'removeRecordingHook_localStorage_setItem', 'not');
    Storage.prototype.setItem = this.originalSetItem!;
    delete this.originalSetItem;
  }

  /** Playback waits while the app is busy. */
  setupPlaybackHook_SpinnerView_show(): void {
    refuseIf(this.originalSpinnerView_show, 'setupPlaybackHook_SpinnerView_show', 'already');
    const original = SpinnerView.prototype.show;
    this.originalSpinnerView_show = original;
    SpinnerView.prototype.show = function (...args) {
      tool().spinnerIsShown = true;
      return original.apply(this, args);
    };
  }

  removePlaybackHook_SpinnerView_show(): void {
    refuseIf(!this.originalSpinnerView_show, 'removePlaybackHook_SpinnerView_show', 'not');
    SpinnerView.prototype.show = this.originalSpinnerView_show!;
    delete this.originalSpinnerView_show;
  }

  setupPlaybackHook_SpinnerView_hide(): void {
    refuseIf(this.originalSpinnerView_hide, 'setupPlaybackHook_SpinnerView_hide', 'already');
    const original = SpinnerView.prototype.hide;
    this.originalSpinnerView_hide = original;
    SpinnerView.prototype.hide = function (...args) {
      tool().spinnerIsShown = false;
      return original.apply(this, args);
    };
  }

  removePlaybackHook_SpinnerView_hide(): void {
    refuseIf(!this.originalSpinnerView_hide, 'removePlaybackHook_SpinnerView_hide', 'not');
    SpinnerView.prototype.hide = this.originalSpinnerView_hide!;
    delete this.originalSpinnerView_hide;
  }

  /** Holds the app in the language that was chosen for a playback, whoever signs in. */
  setupConditionalHook_Context_setContextLanguage(): void {
    const caller = 'setupConditionalHook_Context_setContextLanguage';
    refuseIf(this.originalContext_setContextLanguage, caller, 'already');
    const original = Context.prototype.setContextLanguage;
    const controller = tool();
    this.originalContext_setContextLanguage = original;
    Context.prototype.setContextLanguage = function (pair) {
      const { playingScript, selectedLanguage } = controller;
      return original.call(this, playingScript && selectedLanguage ? selectedLanguage : pair);
    };
  }

  removeConditionalHook_Context_setContextLanguage(): void {
    if (!this.originalContext_setContextLanguage) return;
    Context.prototype.setContextLanguage = this.originalContext_setContextLanguage;
    delete this.originalContext_setContextLanguage;
  }
}

function refuseIf(isWrong: unknown, operation: string, held: 'already' | 'not'): void {
  if (isWrong) throw new Error(`${operation}: the replaced operation is ${held} held`);
}

function recordTimeTravel(pellomarTimeTraveled: unknown): void {
  const recorder = tool();
  if (!recorder.recordingScript) return;
  const dateString = timeStamp(new Date());
  const command = recorder.cmdBuilder('TimeTravel', null, { dateString, pellomarTimeTraveled });
  logger.info(JSON.stringify(command));
  recorder.pushCmd(command);
  recorder.tell(recorder.getRelativeTimeTravelSentence(dateString));
}
