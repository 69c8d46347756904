/*
 * Checks how registered templates are filled and replaced, using the shared `templates` collection
 * under the key "TEST:T".
 */
import { expect, it } from 'vitest';
import { templates } from './templates';

const fill = (template: string, record?: object) => {
  // With `merge: false` a template left under this key would win over the new one, hence the
  // removal before returning.
  templates.add({ name: 'T', namespace: 'TEST', template }, { merge: false });
  const result = templates.display('TEST:T', record);
  templates.remove(templates.findWhere({ name: 'T', namespace: 'TEST' })!);
  return result;
};

// Browsers have a global `name`; the record must hide it, so it reads as empty.
it.each<[string, string, object | undefined, string]>([
  ['a value goes in unescaped', '<p>{{ text }}</p>', { text: '<b>x</b>' }, '<p><b>x</b></p>'],
  ['a missing value is empty, also one named like a page global', '[{{ name }}{{ a }}]', undefined, '[]'],
  ['statements may span lines', '{[ for (const i of list)\n { ]}{{ i }},{[ } ]}', { list: [1, 2] }, '1,2,'],
  ['other delimiters stay', '<%= x %><%- x %>', { x: 1 }, '<%= x %><%- x %>'],
  ['a placeholder over two lines stays', '{{ a\n }}', { a: 1 }, '{{ a\n }}'],
])('%s', (_name, template, record, expected) => {
  expect(fill(template, record)).toBe(expected);
});

it('a template that is registered anew takes the place of the drawn one', () => {
  const record = { name: 'T', namespace: 'TEST', template: 'old' };
  templates.add(record);
  expect(templates.display('TEST:T')).toBe('old');
  // The first display cached the compiled "old"; merging changes the `template` attribute, which
  // discards that cache.
  templates.set([{ ...record, template: 'new' }], { add: true, merge: true, remove: false });
  expect(templates.display('TEST:T')).toBe('new');
});
