/*
 * Checks the lookup of collections and models by name, along with smaller helpers for modes,
 * languages and the names a build must keep. Every test starts with exactly one stored amendment,
 * A1. Failures are part of the contract here: the tests pin down the messages and whether a call
 * throws at once or returns a promise that rejects.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { QV } from '@/application';
import { Amendments } from '../collections/Amendments';
import { Amendment } from '../models/Amendment';
import '../collections';
import '../models';
import { strings } from '@/core/text';
import {
  clearCollections,
  convertXmlElementToModel,
  DynamicCollection,
  getCollection,
  getCollections,
} from './CollectionModelUtils';
import { isTrainer } from './deviceStatusUtils';
import { isLanguageAvailable } from './LanguageUtils';
import { generateObfuscatorReservedNames } from './obfuscatorReservedNamesGenerator';

const element = (markup: string) => new DOMParser().parseFromString(markup, 'text/xml').documentElement;

beforeEach(async () => {
  // Emptied first, so that records left by an earlier test can't change the counts.
  await new Amendments().clear();
  await new Amendment({ KrDom: 'S1', ID: 'A1', lookupID: '1' }).save();
});

describe('collections by name', () => {
  it('are fetched with their stored records', async () => {
    const { Amendments: fetched } = await getCollections(['Amendments']);
    expect(fetched.pluck('ID')).toEqual(['A1']);
    expect(await getCollections([])).toEqual({});
  });

  it('are refused when nothing bears the name', async () => {
    // Every plain object inherits a property called `constructor`, so a lookup that merely asks
    // whether something is there would accept this name.
    await expect(getCollection('constructor')).rejects.toThrow(
      'Failed: constructor is not a valid collection.',
    );
    // A wrong argument type throws straight away instead of rejecting, hence the wrapping function
    // and no `await`.
    expect(() => getCollections('Amendments' as any)).toThrow('CollectionNames is not an array.');
  });

  it('are cleared even when another name is unknown', async () => {
    // The unknown name stands first to show that it doesn't stop the one after it.
    await expect(clearCollections(['Nothing', 'Amendments'])).rejects.toThrow('"Nothing" does not exist.');
    // The rejection doesn't tell whether the clearing has finished, so the store is polled until
    // it is empty.
    await vi.waitFor(async () => expect(await getCollection('Amendments')).toHaveLength(0));
  });

  it('can be made for any store', async () => {
    const Notes = DynamicCollection('Notes');
    await new Notes.prototype.model({ text: 'a' }).save();
    expect((await Notes.fetchCollection()).pluck('text')).toEqual(['a']);
    // A collection made this way leaves the registry of models as it was.
    expect(QV.Model).not.toHaveProperty('Notes');
    const Drafts = DynamicCollection('Drafts');
    // Here the collection saves its two records itself, where above a single model did.
    await new Drafts([{ text: 'b' }, { text: 'c' }]).save();
    expect((await Drafts.fetchCollection()).pluck('text')).toEqual(['b', 'c']);
  });
});

describe('an XML element', () => {
  it('becomes a record of the model it is named after', () => {
    const record = convertXmlElementToModel(element('<Amendment KrDom="S1" ID="7"/>'));
    expect(record).toBeInstanceOf(Amendment);
    // Attribute values stay text: the ID is '7' and not the number 7.
    expect(record.attributes).toEqual({ KrDom: 'S1', ID: '7' });
  });

  // A known element name isn't enough; without attributes the element is refused as well.
  it.each([
    ['<Nothing a="1"/>', '"Nothing" model does not exist.'],
    ['<Amendment/>', 'No values could be processed'],
  ])('%s is refused', (markup, message) => {
    expect(() => convertXmlElementToModel(element(markup))).toThrow(message);
  });
});

it('takes any text as a mode that is on', () => {
  // Null stands for a key that is absent. Local storage holds text, so '0' and 'false' are
  // non-empty strings and count as on.
  const modes = [null, '', '0', 'false'].map((value) => {
    localStorage.removeItem('trainer');
    if (value !== null) localStorage.setItem('trainer', value);
    return isTrainer();
  });
  expect(modes).toEqual([false, false, true, true]);
});

it('knows the languages of a questionnaire', () => {
  strings.addLanguageResources({ namespace: 'D', language: 'de', locale: 'DE' });
  // Either separator works, but case matters: "de-de" asks for locale "de", while "DE" is
  // registered.
  expect(['de-DE', 'de_DE', 'de-de', 'de-AT'].map((pair) => isLanguageAvailable(pair, 'D'))).toEqual([
    true,
    true,
    false,
    false,
  ]);
});

describe('the names that a build must not shorten', () => {
  // The generator reads its list from this global, so it is deleted after each test; otherwise the
  // last test would find one.
  const build = globalThis as any;
  afterEach(() => {
    delete build.obfuscator;
  });

  it('are the registered ones that its list lacks', () => {
    const all = [...Object.keys(QV.Collection), ...Object.keys(QV.Model)];
    // The list holds every registered name except those starting with "Amend", so exactly these
    // come back, sorted.
    build.obfuscator = {
      default: { options: { reservedNames: all.filter((name) => !name.startsWith('Amend')) } },
    };
    expect(generateObfuscatorReservedNames()).toEqual(['Amendment', 'Amendments']);
  });

  it('are unknown without the build’s list', () => {
    expect(generateObfuscatorReservedNames()).toBeUndefined();
  });
});
