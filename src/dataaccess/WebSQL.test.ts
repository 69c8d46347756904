/*
 * Runs the SQL store against an in-memory database that understands statements by their first word
 * and a few others inside them. Before each test a new fake takes the place of the global
 * openDatabase, so the store reaches it through its ordinary opening code; the iOS test goes
 * through the plug-in global instead. Most checks then use the members that collection() adds to
 * the store. Setting failNext makes one statement fail, which is how the tests produce a failed
 * creation and a failed drop.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import type { SqlDatabase, SqlResult } from './sqlDatabase';
import { WebSQLStore } from './WebSQL';

type Row = { id: number; data: string };

/** The few statements that the store uses, on tables in memory. */
class FakeDatabase implements SqlDatabase {
  readonly tables = new Map<string, { rows: Map<number, Row>; last: number }>();
  /**
   * Works once: the next statement resets it and throws, and the one after that runs normally.
   */
  failNext = false;

  transaction(work: any, failed: (error: unknown) => void, done: () => void): void {
    work({
      // The answer comes in a microtask, so the caller's current code runs on first, as with a
      // real asynchronous database.
      executeSql: (statement: string, values: any[], succeed: any, fail: any) =>
        queueMicrotask(() => {
          try {
            succeed(undefined, this.execute(statement, values));
            // A transaction holds one statement here, so the statement's success also ends the
            // transaction.
            done();
          } catch (error) {
            // A true answer asks for a rollback. The transaction then fails with an error of its
            // own, so a test can tell whether the store passes on the statement's cause instead.
            if (fail(undefined, error)) failed(new Error('the statement callback failed'));
          }
        }),
    });
  }

  private execute(statement: string, [id, data]: any[]): SqlResult {
    if (this.failNext) {
      this.failNext = false;
      throw new Error('disk is full');
    }
    const name = /"([^"]+)"/.exec(statement)![1];
    if (statement.startsWith('CREATE')) {
      if (!this.tables.has(name)) this.tables.set(name, { rows: new Map(), last: 0 });
      return this.result([]);
    }
    if (statement.startsWith('DROP')) {
      this.tables.delete(name);
      return this.result([]);
    }
    const table = this.tables.get(name);
    if (!table) throw new Error(`no such table: ${name}`);
    const rows = [...table.rows.values()].sort((a, b) => a.id - b.id);
    const chosen = statement.includes('WHERE') ? rows.filter((row) => row.id === Number(id)) : rows;
    if (statement.includes('COUNT(*)')) return this.result([{ count: rows.length }]);
    if (statement.startsWith('SELECT')) return this.result(chosen);
    if (statement.startsWith('DELETE')) {
      for (const row of chosen) table.rows.delete(row.id);
      return { ...this.result([]), rowsAffected: chosen.length };
    }
    // Numbers go on from the highest id used so far, even after deletions. Saving id '7' after id
    // 1 gives insertId 7 and last 7, so the next null id would get 8.
    const insertId = id === null ? table.last + 1 : Number(id);
    table.last = Math.max(table.last, insertId);
    table.rows.set(insertId, { id: insertId, data });
    return { ...this.result([]), insertId };
  }

  private result(rows: unknown[]): SqlResult {
    return { rowsAffected: 0, rows: { length: rows.length, item: (index) => rows[index] } };
  }
}

let sql: FakeDatabase;
const errors = vi.spyOn(console, 'error').mockImplementation(() => {});

beforeEach(() => {
  sql = new FakeDatabase();
  errors.mockClear();
  // The arrow reads sql when the store opens its database, so each test gets its own fake.
  vi.stubGlobal('openDatabase', () => sql);
});
afterEach(() => vi.unstubAllGlobals());

it('keeps records as text beside their id', async () => {
  const store = new WebSQLStore({ name: 'data' });
  await store.collection('Order', { before: (record) => ({ ...record, read: true }) });
  expect(await store.Order.save({ n: 1 })).toBe(1);
  expect(await store.Order.save({ id: '7', n: 2 })).toBe(7);
  expect(await store.Order.get(7)).toEqual({ id: 7, n: 2, read: true });
  expect(await store.Order.get(99)).toEqual({});
  // all() prefers the id inside the JSON text, so the second record shows '7' although get() gave
  // 7.
  expect((await store.Order.all()).pluck('id')).toEqual([1, '7']);
  // No stored text contains read. The before hook adds it on reading, and the filter sees the
  // result.
  expect((await store.Order.query({ n: 2, read: true })).size()).toBe(1);
  expect(await store.Order.clear()).toMatchObject({ rowsAffected: 2 });
  expect(await store.Order.count()).toBe(0);
});

it('saves what it can of a batch', async () => {
  const store = new WebSQLStore({ name: 'data' });
  await store.collection('Answer');
  const circular: any = {};
  circular.self = circular;
  // The circular record fails before any statement is sent, so it uses up no id and the third
  // record gets 2.
  expect(await store.save('Answer', [{ n: 1 }, circular, { n: 3 }])).toEqual([
    { id: 1 },
    { error: expect.any(TypeError) },
    { id: 2 },
  ]);
  expect(errors).toHaveBeenCalledWith('WebSQL: Unable to stringify', circular);
});

it('creates the table at the next call when the first creation failed', async () => {
  const store = new WebSQLStore({ name: 'data' });
  sql.failNext = true;
  await expect(store.collection('Answer')).rejects.toThrow('disk is full');
  await store.collection('Answer');
  expect(await store.Answer.save({ n: 1 })).toBe(1);
});

it('drops the tables it registered, and keeps those that cannot be dropped', async () => {
  const store = new WebSQLStore({ name: 'data' });
  await store.collection('Stays');
  await store.collection('Goes');
  // Drops start in the order of registration, so the one failure hits Stays.
  sql.failNext = true;
  await store.drop();
  expect(Object.keys(store.collections)).toEqual(['Stays']);
  expect(store.Goes).toBeUndefined();
  await expect(store.Stays.drop()).rejects.toBe(
    'drop individual collection unimplemented. (Stays). clear() is supported.',
  );
});

it('uses the plug-in of the device on iOS, though the web view has a database of its own', async () => {
  const plugin = new FakeDatabase();
  const openDatabase = vi.fn(() => plugin);
  vi.stubGlobal('cordova', { platformId: 'ios' });
  vi.stubGlobal('sqlitePlugin', { openDatabase });
  await new WebSQLStore({ name: 'data' }).collection('Answer');
  expect(openDatabase).toHaveBeenCalledWith({ name: 'data', location: 'default' });
  expect([...plugin.tables.keys()]).toEqual(['Answer']);
});
