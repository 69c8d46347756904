/*
 * Puts the IndexedDB store through its operations, and through what other connections to the same
 * database can do to it. Each test works on a database of its own, made under a numbered name.
 * Collections are registered before they are used, and the first operation opens the database.
 * Some tests replace methods of the browser's IndexedDB classes for a while, to make a transaction
 * fail or to get hold of a private connection.
 */
import { forceCloseDatabase } from 'fake-indexeddb';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { DABL, type IndexedDBStore, type StoreOptions } from '.';

/**
 * Raised before each test, so that no test meets the records or the version that an earlier one
 * left.
 */
let database = 0;
const open = (options: StoreOptions = {}) =>
  DABL({ prefer: 'IndexedDB', name: `Test${database}`, ...options }) as IndexedDBStore;

/** Another connection to the same database, as another page would have it. */
function connect(version?: number, upgrade = (_database: IDBDatabase) => {}): Promise<IDBDatabase> {
  // Without a version the database opens as it is, or is made at version 1. The caller has to
  // close the connection, or it can block a later upgrade.
  return new Promise((resolve, reject) => {
    const request = indexedDB.open(`Test${database}`, version);
    request.onupgradeneeded = () => upgrade(request.result);
    request.onsuccess = () => resolve(request.result);
    request.onerror = () => reject(request.error);
  });
}

beforeEach(() => {
  database++;
});

it('numbers new records, replaces known ones whole, and leaves the given record alone', async () => {
  const store = open();
  store.collection('Answer');
  const record = { response: 'yes', IG: 'A' };
  expect(await store.Answer.save(record)).toBe(1);
  expect(record).toEqual({ response: 'yes', IG: 'A' });
  expect(await store.Answer.save({ id: 1, response: 'no' })).toBe(1);
  expect(await store.Answer.get(1)).toEqual({ id: 1, response: 'no' });
  expect(await store.Answer.get(7)).toBeUndefined();
  // Deleting an id that isn't there succeeds in IndexedDB, so the id comes back all the same.
  expect(await store.Answer.remove(7)).toBe(7);
});

it.each([0, 250, 601])('reads all of %i records, in the order of their ids', async (count) => {
  const store = open();
  store.collection('Answer');
  const ids = Array.from({ length: count }, (_, index) => index + 1);
  await store.save(
    'Answer',
    ids.map((n) => ({ n })),
  );
  // Leaves a gap in the ids: in the middle of 601 records, at the end of 250, and without effect
  // on none.
  await store.remove('Answer', 250);
  expect((await store.all('Answer')).pluck('id')).toEqual(ids.filter((id) => id !== 250));
});

it('reads all records also where some have texts for ids', async () => {
  const store = open();
  store.collection('Answer');
  // Gives the numbers 1 to 300, then the texts A300 to A599. IndexedDB sorts numbers before texts,
  // and these texts have equal length, so the order of the keys is that of the list.
  const ids = Array.from({ length: 600 }, (_, index) => (index < 300 ? index + 1 : `A${index}`));
  await store.save('Answer', ids.map((id) => ({ id })) as any);
  expect((await store.all('Answer')).pluck('id')).toEqual(ids);
});

it('saves the good records of a batch and tells what is wrong with the others', async () => {
  const store = open();
  store.collection('Answer');
  // An object is no valid key, so its put throws at once and only that record gets an error. It
  // uses up no number: the third record gets id 2.
  const results = await store.save('Answer', [{ n: 1 }, { id: {} as any }, { n: 3 }]);
  expect(results).toEqual([{ id: 1 }, { error: expect.objectContaining({ name: 'DataError' }) }, { id: 2 }]);
  expect((await store.all('Answer')).pluck('n')).toEqual([1, 3]);
});

it('gives each record its own chance when the batch fails as a whole', async () => {
  const store = open();
  store.collection('Answer');
  await store.count('Answer');
  const put = IDBObjectStore.prototype.put;
  let calls = 0;
  const full = vi.spyOn(IDBObjectStore.prototype, 'put').mockImplementation(function (
    this: IDBObjectStore,
    record,
  ) {
    const request = put.call(this, record);
    // The second put aborts the batch, which undoes all of it. When each record is then tried
    // alone, the one with n 2 aborts its own transaction again, while 1 and 3 are stored.
    if (++calls === 2 || record.n === 2) this.transaction.abort();
    return request;
  });
  const results = await store.save('Answer', [{ n: 1 }, { n: 2 }, { n: 3 }]);
  full.mockRestore();
  expect(results.map((result) => 'id' in result)).toEqual([true, false, true]);
  expect((await store.all('Answer')).pluck('n')).toEqual([1, 3]);
});

it('runs operations in the order of the calls, from the first one on', async () => {
  const store = open();
  store.collection('Answer');
  const opened = vi.spyOn(indexedDB, 'open');
  // None of the calls waits for the one before. The first count must see the saved record, the
  // second must come after the clearing.
  const [, before, , after] = await Promise.all([
    store.save('Answer', { n: 1 }),
    store.count('Answer'),
    store.clear('Answer'),
    store.count('Answer'),
  ]);
  expect([before, after]).toEqual([1, 0]);
  // The first operation opens the database, and the queued ones find its connection.
  expect(opened).toHaveBeenCalledOnce();
  opened.mockRestore();
});

it('adds the object store of a collection that comes later, and goes on with the first registration', async () => {
  const store = open();
  store.collection('Answer', { before: (record) => ({ ...record, marked: true }) });
  await store.count('Answer');
  // Comes while a connection is open, so a reopening is queued ahead of the save below. It finds
  // version 1 without this object store and raises it to 2.
  store.collection('Late');
  // The name is already taken on the store, so these options are ignored and the first hook keeps
  // marking records.
  store.collection('Answer', {});
  expect(await store.save('Late', { n: 1 })).toBe(1);
  await store.save('Answer', { n: 1 });
  expect(await store.get('Answer', 1)).toEqual({ id: 1, n: 1, marked: true });
  expect(store.version).toBe(2);
});

it('clears a collection only when told to, never for want of an id', async () => {
  const store = open();
  store.collection('Answer');
  await store.save('Answer', [{ a: 1 }, { a: 2 }]);
  // Has the key id but no value for it. It must end as a delete that IndexedDB refuses for want of
  // a key, not as a clearing.
  const unnamed = { collection: 'Answer', id: undefined as unknown as number };
  await expect(store.changeTogether([unnamed])).rejects.toThrow();
  expect(await store.count('Answer')).toBe(2);
  await store.changeTogether([{ collection: 'Answer', clear: true }]);
  expect(await store.count('Answer')).toBe(0);
});

it('refuses to drop one collection', async () => {
  const store = open();
  store.collection('Answer');
  await store.save('Answer', {});
  // The rejection is a plain text and no Error, hence toBe instead of toThrow.
  await expect(store.Answer.drop()).rejects.toBe(
    'IndexedDB: drop individual collection unimplemented. (Answer). clear() is supported.',
  );
  expect(await store.count('Answer')).toBe(1);
});

describe('beside another connection', () => {
  it('goes on after the other one has raised the version', async () => {
    const store = open();
    store.collection('Answer');
    await store.save('Answer', { n: 1 });
    // The upgrade to 5 makes the store close its connection and forget its version, so its next
    // operation opens whatever version is there.
    (await connect(5, (other) => other.createObjectStore('Other'))).close();
    expect(await store.save('Answer', { n: 2 })).toBe(2);
    expect(await store.count('Answer')).toBe(2);
  });

  it('finds its way when the version was raised while it had no connection', async () => {
    const store = open();
    store.collection('Answer');
    await store.save('Answer', { n: 1 });
    // Queues a reopening, which closes the connection and pauses before it opens again. The other
    // connection raises the version to 9 meanwhile; the store finds no object store for Late there
    // and goes on to 10.
    store.collection('Late');
    (await connect(9)).close();
    expect(await store.save('Late', { n: 1 })).toBe(1);
  });

  it('waits until the other one lets the database change', async () => {
    // Holds version 1 and ignores the request to give way, so the upgrade to 2 that adds Answer
    // stays blocked until the close 30 ms later.
    const other = await connect(1);
    const store = open();
    store.collection('Answer');
    const saved = store.save('Answer', { n: 1 });
    setTimeout(() => other.close(), 30);
    expect(await saved).toBe(1);
  });

  it('stays closed once the database was deleted, so that nothing reaches the one made in its place', async () => {
    const store = open();
    store.collection('Answer');
    await store.save('Answer', { n: 1 });
    await new Promise((resolve) => {
      indexedDB.deleteDatabase(store.name).onsuccess = resolve;
    });
    // The store closed its connection upon the deletion but still holds it, and a closed
    // connection refuses new transactions.
    await expect(store.save('Answer', { n: 2 })).rejects.toMatchObject({ name: 'InvalidStateError' });
  });

  it('opens again when the browser dropped the connection', async () => {
    const store = open();
    store.collection('Answer');
    let own: IDBDatabase | undefined;
    const transaction = IDBDatabase.prototype.transaction;
    const spy = vi.spyOn(IDBDatabase.prototype, 'transaction').mockImplementation(function (
      this: IDBDatabase,
      ...args
    ) {
      // The connection is private to the store; the replaced method sees it as its this.
      own = this;
      return transaction.apply(this, args);
    });
    await store.save('Answer', { n: 1 });
    spy.mockRestore();
    // Fires the close event, upon which the store forgets the connection.
    forceCloseDatabase(own as any);
    expect(await store.save('Answer', { n: 2 })).toBe(2);
  });
});

it('can be dropped, and is made anew with the next collection', async () => {
  const store = open();
  store.collection('Answer');
  await store.save('Answer', { n: 1 });
  await store.drop();
  // The deletion has emptied the list of collections, so only this one is made. Registering it
  // also replaces the connection that the deletion closed.
  store.collection('Fresh');
  expect(await store.save('Fresh', {})).toBe(1);
  expect([...(await connect()).objectStoreNames]).toEqual(['Fresh']);
});

it('rejects what it cannot open, each time anew', async () => {
  (await connect(4)).close();
  const store = open({ version: 2 });
  store.collection('Answer');
  // The store asks for version 2 where 4 exists. It never was open, so it doesn't retry with the
  // current version, and the next call fails the same way.
  await expect(store.save('Answer', {})).rejects.toMatchObject({ name: 'VersionError' });
  await expect(store.count('Answer')).rejects.toMatchObject({ name: 'VersionError' });
});
