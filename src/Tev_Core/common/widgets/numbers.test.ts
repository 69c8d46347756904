/*
 * Checks three separate things: how a numeric text box judges its bounds, how wide the markers of
 * a rating scale are, and which role is in force while an affidavit is configured. The first two
 * cases build real widgets through `ask` and read the model or the markup. The last puts the mixin
 * over a tiny base class that notes the role it sees. Local storage is emptied after each case,
 * since the screenshot mode is read from there.
 */
import { afterEach, expect, it, vi } from 'vitest';
import { QV } from '@/application';
import { mix } from '@/core/registry';
import { buildRoles, CurrentContext } from '@/core/session';
import { NumericTextBox } from '@/core/widgets/NumericTextBox';
import { ask, registerTexts } from '@/core/widgets/testing';
import { Tev_ConfigureAffidavitForScreenshots_Mixin } from '../mixins/Tev_ConfigureAffidavitForScreenshots_Mixin';
import '.';

afterEach(() => localStorage.clear());

it('judges the bounds of a numeric text box once, when they are worked out', async () => {
  const judged = vi.spyOn(NumericTextBox.prototype, 'validateModel');
  const widget = await ask({ type: 'NumericTextBox', min: async () => 1, max: async () => 9 });
  expect(judged).toHaveBeenCalledOnce();
  expect([widget.model.get('min'), widget.model.get('max')]).toEqual([1, 9]);
  // One bound is plain and the other worked out: 9 is above 1, so the widget must be refused once
  // the promise has settled.
  await expect(ask({ type: 'NumericTextBox', min: 9, max: async () => 1 })).rejects.toThrow('range');
});

it.each([
  ['inside', true],
  ['outside', false],
])('markers %s the scale get the same width: %s', async (justification, same) => {
  registerTexts({ LEFT: 'none', RIGHT: 'the worst that I can imagine' });
  const markers = { left: 'LEFT', right: 'RIGHT', justification };
  const scale = await ask({ type: 'NumericRatingScale', answers: [], markers });
  const widths = scale
    .$('.marker-left, .marker-right')
    .map((_, marker) => marker.style.width)
    .get();
  // Inside the scale the two markers share the line in halves, however long their texts are;
  // outside, no width is set on them.
  expect(widths).toEqual(same ? ['50%', '50%'] : ['', '']);
});

it.each([
  ['on', ['subject'], 'subject'],
  ['on', undefined, 'site'],
  ['', ['subject'], 'site'],
])(
  'with screenshots "%s" and access for %s, the affidavit is that of the %s',
  (mode, accessRoles, expected) => {
    if (mode) localStorage.setItem('screenshot', mode);
    QV.StudyDesign = { roles: buildRoles([{ id: 'site' }, { id: 'subject' }]) } as any;
    CurrentContext().role = 'site';
    let role: string | undefined;
    class Base {
      model = { get: () => accessRoles };
      configureAffidavit() {
        role = CurrentContext().role;
      }
    }
    new (mix(Base).with(Tev_ConfigureAffidavitForScreenshots_Mixin))().configureAffidavit();
    // The first entry is the role during the call, the second the role afterwards: a switch to
    // 'subject' must be undone.
    expect([role, CurrentContext().role]).toEqual([expected, 'site']);
  },
);
