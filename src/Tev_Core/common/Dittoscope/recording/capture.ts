import type Backbone from 'backbone';
import $ from 'jquery';
import { Logger } from '@/core/log/Logger';
import type { AutomationController } from '../AutomationController';
import type { Command } from '../types';
import { commandFor, type RecordedEvent } from './commands';

/** A view whose events are watched, with the selector of its element. */
export type WatchedView = Backbone.View & { id?: string; _selector?: string };
type Handler = (...args: any[]) => unknown;

const logger = new Logger('AutomationController');
const SCROLL_WAIT = 250;

const namespaceOf = (view: Backbone.View): string => `.monitorEvents${view.cid}`;

/** Watches what the tester does, through listeners beside those of each view's event map. */
export const capture = {
  /** Mirrors a view's event map. Runs before the view binds its own handlers, so as to see each event first. */
  monitorEvents(this: AutomationController, context: WatchedView, events?: Backbone.EventsHash): WatchedView {
    const own = (context as any).events;
    const map: Backbone.EventsHash | undefined =
      events ?? (typeof own === 'function' ? own.call(context) : own);
    if (!map) return context;
    context._selector = this.getContextSelector(context);
    this.stopMonitoringEvents(context);
    for (const [key, value] of Object.entries(map)) {
      const handler: Handler | undefined = typeof value === 'function' ? value : (context as any)[value];
      const [, eventName, selector] = this.delegateEventSplitter.exec(key) ?? [];
      if (handler) this.monitor(context, eventName, selector, handler.name);
    }
    return context;
  },

  stopMonitoringEvents(context: WatchedView): WatchedView {
    context.$el.off(namespaceOf(context));
    return context;
  },

  /** While a view is being made, its element doesn't have the id yet. */
  getContextSelector({ el, id }: WatchedView): string {
    const elementId = el.id || id;
    return el.tagName.toLowerCase() + (elementId ? `#${elementId}` : '');
  },

  monitor(
    this: AutomationController,
    context: WatchedView,
    eventName: string,
    selector: string,
    listener: string,
  ): WatchedView {
    context.$el.on(
      eventName + namespaceOf(context),
      selector || (null as any),
      (event: JQuery.TriggeredEvent) => this.monitorExec(context, eventName, selector, listener, event),
    );
    return context;
  },

  /** Turns one event into at most one command and one sentence. */
  monitorExec(
    this: AutomationController,
    context: WatchedView,
    _eventName: string,
    selector: string,
    _listener: string,
    e: JQuery.TriggeredEvent,
  ): void {
    if (!this.recordingScript) return;
    const target = targetOf(e, selector);
    const screen = this.getCurrentDiaryScreen(target);
    const recorded = commandFor(this, { context, selector, target, screen, event: e });
    if (recorded?.event) this.pushEvent(recorded);
    this.keepSentence(recorded ?? {}, screen);
  },

  /** A page that was scrolled meanwhile is scrolled first, once the command's element is there. */
  pushEvent(this: AutomationController, { event, selector, data }: RecordedEvent): void {
    const command = this.cmdBuilder(event!, selector ?? null, data);
    const { scrollX, scrollY } = window;
    if (scrollX !== this.lastScrollX || scrollY !== this.lastScrollY) {
      this.lastScrollX = scrollX;
      this.lastScrollY = scrollY;
      this.pushCmd(this.cmdBaseBuilder(SCROLL_WAIT, 'window.scroll', command.selector, [scrollX, scrollY]));
    }
    this.pushCmd(command);
  },

  /** An entry is told once it is finished: when something else than typing follows. */
  keepSentence(this: AutomationController, recorded: RecordedEvent, screen: string | null): void {
    const { sentence, entry, key } = recorded;
    if (entry) this.lastTextEnteredHROutput = entry;
    if (key !== undefined) this.lastKeypressSequence = (this.lastKeypressSequence ?? '') + key;
    if (!entry && key === undefined) {
      if (this.lastTextEnteredHROutput) this.addHRTextInput();
      else this.addHRKeyPressSequence(this, screen);
    }
    if (sentence) this.tell(sentence);
  },

  tell(this: AutomationController, sentence: string): void {
    this.hrOutput?.push(sentence);
    logger.info(sentence);
  },

  addHRTextInput(this: AutomationController, controller = this): void {
    if (controller.lastTextEnteredHROutput) controller.tell(controller.lastTextEnteredHROutput);
    controller.lastTextEnteredHROutput = null;
    controller.lastKeypressSequence = null;
  },

  addHRKeyPressSequence(this: AutomationController, controller = this, screen?: string | null): void {
    const keys = controller.lastKeypressSequence;
    if (keys) controller.tell(controller.getEnterSentenceFromValue(keys, screen));
    controller.lastKeypressSequence = null;
  },

  /** Milliseconds since the last command, on the real clock. */
  recordingGetWait(this: AutomationController, offsetMillis = 0): number {
    if (offsetMillis < 0) throw new Error('offsetMillis must be >= 0');
    const last = this.lastTime;
    let now = Date.now() + offsetMillis;
    if (last && now < last) now = last + 10;
    this.lastTime = now;
    return now - (last ?? now);
  },

  cmdBuilder(
    this: AutomationController,
    event: string,
    selector: string | null,
    data: unknown = null,
    waitOffset = 0,
  ): Command {
    return this.cmdBaseBuilder(this.recordingGetWait(waitOffset), event, selector, data);
  },

  cmdBaseBuilder: (wait: number, event: string, selector: string | null, data: unknown): Command => ({
    wait,
    event,
    selector,
    data,
  }),
};

/** The element's id or, where it has none, the selector of the event map. */
function targetOf({ target }: JQuery.TriggeredEvent, selector: string): string {
  return target.id ? `#${$.escapeSelector(target.id)}` : selector.replaceAll(':', '\\:');
}
