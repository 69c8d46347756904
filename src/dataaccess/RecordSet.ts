/*
 * Wraps an array of records with list operations, mostly handed on to underscore. The operations
 * share that one array, and what a criterion may be follows underscore's rules. Extremes and
 * averages are worked out here instead, because they treat missing values in their own way.
 */
import _ from 'underscore';
import type { StoredRecord } from './types';

/** A function of the record, a field's name, or a record of values to match. */
type Criterion = ((record: any, ...rest: any[]) => any) | string | StoredRecord;

/** The record whose measure beats all others', the first of equals; records without a measure don't count. */
function extreme<T>(
  items: T[],
  measure: (item: T) => any,
  beats: (a: any, b: any) => boolean,
): T | undefined {
  // The inner ?? turns null into undefined, so both are left out, while 0, false and an empty text
  // still count.
  const measured = items.filter((item) => (measure(item) ?? undefined) !== undefined);
  return measured.reduce<T | undefined>(
    (best, item) => (best === undefined || beats(measure(item), measure(best)) ? item : best),
    undefined,
  );
}

/**
 * Strict comparisons: an equal measure doesn't replace the earlier record.
 */
const isGreater = (a: any, b: any): boolean => a > b;
const isSmaller = (a: any, b: any): boolean => a < b;

/** The records that a read gives, with list operations on them. Only `top` and `bottom` take records off. */
export class RecordSet<R extends StoredRecord = any> {
  /**
   * Keeps the given array itself, not a copy, so top and bottom shorten the caller's array too.
   */
  constructor(readonly records: R[] = []) {}

  at(index = 0): R | undefined {
    return this.records[index];
  }
  /** Takes records off the end, the last one first. */
  top(count: number): R[] {
    // Without the lower bound, a count of 5 on 3 records would give splice a start of -2, and only
    // the last two would be taken.
    return this.records.splice(Math.max(0, this.records.length - count)).reverse();
  }
  /** Takes records off the front. */
  bottom(count: number): R[] {
    return this.records.splice(0, count);
  }

  avg(field: string): number {
    // A missing or null value becomes NaN and spoils the whole average, where Number(null) would
    // pass as 0. An empty set gives 0 / 0, also NaN.
    return this.records.reduce((sum, record) => sum + Number(record[field] ?? NaN), 0) / this.records.length;
  }
  minValue(field: string): any {
    // Infinity stands for no value at all; a smallest value of 0 is kept, as ?? only replaces null
    // and undefined.
    return extreme(this.pluck(field), _.identity, isSmaller) ?? Infinity;
  }
  maxValue(field: string): any {
    return extreme(this.pluck(field), _.identity, isGreater) ?? -Infinity;
  }
  orderBy(field: string, order?: string): RecordSet<R> {
    const sorted = this.sortBy(field);
    // The sorted array is a new one, so reversing it in place leaves this set alone. Any order but
    // the exact text DESC sorts upwards.
    return new RecordSet(order === 'DESC' ? sorted.reverse() : sorted);
  }

  each(visit: (record: R, index: number, records: R[]) => void, context?: unknown): R[] {
    // Returns the set's own array, not a copy.
    return _.each(this.records, visit, context) as R[];
  }
  forEach(visit: (record: R, index: number, records: R[]) => void, context?: unknown): R[] {
    return this.each(visit, context);
  }
  reduce(fold: (result: any, record: R, index: number) => any, start: unknown): any {
    return _.reduce(this.records, fold, start);
  }
  reduceRight(fold: (result: any, record: R, index: number) => any, start: unknown): any {
    return _.reduceRight(this.records, fold, start);
  }
  find(criterion: Criterion): R | undefined {
    return _.find(this.records, criterion as any);
  }
  filter(criterion: Criterion): R[] {
    return _.filter(this.records, criterion as any);
  }
  where(fields: StoredRecord = {}): R[] {
    // Without fields there is nothing to fail on, so every record matches.
    return _.where(this.records, fields as any);
  }
  reject(criterion: Criterion): R[] {
    return _.reject(this.records, criterion as any);
  }
  all(criterion: Criterion): boolean {
    return _.every(this.records, criterion as any);
  }
  any(criterion: Criterion): boolean {
    return _.some(this.records, criterion as any);
  }
  contains(record: unknown): boolean {
    // Compares by identity: an equal copy of a record isn't found.
    return _.contains(this.records, record as R);
  }
  invoke(operation: string, ...args: unknown[]): any[] {
    return _.invoke(this.records, operation, ...args);
  }
  pluck(field: string): any[] {
    return _.pluck(this.records, field);
  }
  max(criterion: Criterion): R | number {
    // Gives the record, not its measure, or -Infinity where no record has one. The iteratee turns
    // a field's name or a record of values into a function.
    return extreme(this.records, _.iteratee(criterion as any) as any, isGreater) ?? -Infinity;
  }
  min(criterion: Criterion): R | number {
    return extreme(this.records, _.iteratee(criterion as any) as any, isSmaller) ?? Infinity;
  }
  sortBy(criterion: Criterion): R[] {
    return _.sortBy(this.records, criterion as any);
  }
  groupBy(criterion: Criterion): Record<string, R[]> {
    return _.groupBy(this.records, criterion as any);
  }
  countBy(criterion: Criterion): Record<string, number> {
    return _.countBy(this.records, criterion as any);
  }
  shuffle(): R[] {
    return _.shuffle(this.records);
  }
  toArray(): R[] {
    // A new array of the same record objects: removing from it leaves the set alone, changing a
    // record doesn't.
    return [...this.records];
  }
  size(): number {
    return this.records.length;
  }
}
