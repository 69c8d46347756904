/*
 * Defines the callback signature that scheduling functions share, and finds a registered one by
 * its name.
 */
import type Backbone from 'backbone';
import { QV } from '@/application';

export type Answer = (isAvailable?: unknown) => void;

/** Says through the callback whether a schedule's target is available now. */
export type SchedulingFunction = (
  schedule: Backbone.Model,
  completedDiaries: Backbone.Collection,
  parentView: unknown,
  context: unknown,
  callback: Answer,
) => void;

/**
 * Object.hasOwn keeps inherited names out: "toString" gives undefined, not the method of
 * Object.prototype.
 */
export const findSchedulingFunction = (name: unknown): SchedulingFunction | undefined =>
  typeof name === 'string' && Object.hasOwn(QV.Schedule.schedulingFunctions, name)
    ? QV.Schedule.schedulingFunctions[name]
    : undefined;
