/*
 * Sends one entry through a logger into a collecting sink and compares its exact text.
 */
import Backbone from 'backbone';
import { afterEach, expect, it, vi } from 'vitest';
import { type LogEntry, Logger, logSinks } from './Logger';

// The sinks are one array shared by all loggers, so it is emptied in place.
afterEach(() => {
  logSinks.length = 0;
  vi.restoreAllMocks();
});

/**
 * The log takes the name from the constructor, hence a named class.
 */
class Subject extends Backbone.Model {}

it('names records by their ids and never writes answers or secrets', () => {
  const entries: LogEntry[] = [];
  logSinks.push((entry) => entries.push(entry));
  vi.spyOn(console, 'info').mockImplementation(() => {});
  const subject = new Subject({ id: 7, initials: 'AB' });
  new Logger('Test').info('seen', subject, { subject, password: 'quon', count: 2, cause: new Error('away') });
  expect(entries[0]).toMatchObject({ level: 'INFO', logger: 'Test' });
  expect(entries[0].message).toBe('seen Subject(7) {"subject":"Subject(7)","count":2,"cause":"Error: away"}');
});
