/*
 * Decides a schedule's availability from a nested list of other scheduling functions, and
 * registers that as logicScheduling. The list in scheduleParams.evaluate is walked recursively:
 * inner lists are evaluated like the outer one, and every other element runs on its own copy of
 * the schedule, its callback wrapped in a promise. Failures travel up as rejections until an
 * enclosing list or the final catch turns them into false.
 */
import type Backbone from 'backbone';
import { QV } from '@/application';
import { Logger } from '@/core/log/Logger';
import { type NamedElement, readLogicList, resolveNegation } from '../logicList';
import { findSchedulingFunction, type SchedulingFunction } from './schedulingFunction';

const logger = new Logger('TevScheduling:logicScheduling');

function fail(message: string, ...details: unknown[]): never {
  logger.error(message, ...details);
  throw new Error(message);
}

function readElement(element: any): NamedElement {
  // A negated name such as "!neverAvailable" is resolved by way of negateSchedule, which answers
  // the opposite.
  if (typeof element === 'string') return resolveNegation(element, undefined, 'negateSchedule');
  if (typeof element?.scheduleFunction === 'string') {
    return resolveNegation(element.scheduleFunction, element.scheduleParams, 'negateSchedule');
  }
  if (element?.schedulingFunction) {
    fail(
      'schedulingFunction has been deprecated in logic scheduling, please update attribute to "scheduleFunction"',
    );
  }
  return fail(`could not find scheduleFunction in object: ${JSON.stringify(element)}`);
}

/** One evaluation of a schedule's condition. */
class LogicEvaluation {
  private copies = 0;
  private readonly rest: [completed: Backbone.Collection, view: unknown, context: unknown];

  constructor(
    private readonly schedule: Backbone.Model,
    ...rest: [completed: Backbone.Collection, view: unknown, context: unknown]
  ) {
    this.rest = rest;
  }

  async isAvailable(list: unknown[]): Promise<boolean> {
    const available = await this.evaluateList(list);
    if (this.copies > 1) {
      logger.error(
        `Multiple calls to use startAvailablility and endAvailibility in ${this.schedule.id}. Should only be called once. logicScheduling cannot guarantee which availabilities will be used.`,
      );
    }
    return available;
  }

  /** Every element runs and is waited for. One that fails makes the list false, whatever the others say. */
  private async evaluateList(list: unknown[]): Promise<boolean> {
    const { elements, combine } = readLogicList(list);
    // The throw counts as a failed element in the enclosing list, so ['OR', yes, ['AND']] is false
    // even when yes is true.
    if (elements.length === 0) {
      fail('unable to process this evaluate, encountered an array with 0 actionable elements');
    }
    const outcomes = await Promise.allSettled(elements.map((element) => this.evaluateElement(element)));
    const answers = outcomes.flatMap((outcome) => (outcome.status === 'fulfilled' ? [outcome.value] : []));
    // A failure stops at the innermost list around it. With an unknown name x, ['OR', yes, x] is
    // false, but in ['OR', yes, ['AND', x]] the inner list merely answers false and the whole is
    // true if yes is.
    return answers.length === outcomes.length && combine(answers);
  }

  private async evaluateElement(element: unknown): Promise<unknown> {
    if (Array.isArray(element)) return this.evaluateList(element);
    const { name, params } = readElement(element);
    // The copy carries the element's own parameters, while the real schedule keeps its evaluate
    // list.
    const own = new QV.Model.Schedule({
      ...this.schedule.attributes,
      scheduleFunction: name,
      scheduleParams: params,
    });
    try {
      return await this.ask(name, own);
    } catch (error) {
      return fail(`Error running scheduling function: ${name} for schedule ${this.schedule.id}`, error);
    }
  }

  private ask(name: string, own: Backbone.Model): Promise<unknown> {
    return new Promise((resolve, reject) => {
      // Being async, it turns a synchronous throw as well as a rejected promise into a rejection
      // here. A scheduling function that does neither must call back, or the whole evaluation
      // stays pending.
      const run = async () => {
        const isAvailable = findSchedulingFunction(name);
        if (!isAvailable) throw new Error(`There is no scheduling function "${name}"`);
        await isAvailable(own, ...this.rest, (answer) => {
          // Comes before resolve, so that the times are on the schedule when the final callback
          // runs.
          this.takeAvailability(own);
          resolve(answer);
        });
      };
      run().catch(reject);
    });
  }

  /** The core looks for the times of the day's changes only in the schedule's own parameters. */
  private takeAvailability(own: Backbone.Model): void {
    const { logicUseAvailability, startAvailability, endAvailability } = own.get('scheduleParams');
    if (!logicUseAvailability) return;
    const params = this.schedule.get('scheduleParams');
    // A new object is set so that the configured parameters stay as they were. Both times are
    // replaced: on a schedule from 18:00 to 23:58, an element with only startAvailability 19:00
    // leaves 19:00 and no end.
    this.schedule.set('scheduleParams', { ...params, startAvailability, endAvailability });
    this.copies += 1;
  }
}

/** Combines other scheduling functions with AND and OR. */
export const logicScheduling: SchedulingFunction = (schedule, completed, view, context, callback) => {
  const evaluate = schedule.get('scheduleParams')?.evaluate;
  if (!Array.isArray(evaluate)) {
    logger.error('Missing required scheduleParams.evaluate array');
    callback(false);
    return;
  }
  new LogicEvaluation(schedule, completed, view, context)
    .isAvailable(evaluate)
    .catch(() => false)
    .then(callback);
};

QV.Schedule.schedulingFunctions.logicScheduling = logicScheduling;
