import { beforeEach, expect, it, vi } from 'vitest';
import { QV } from '@/application';
import '@/coreSettings';
import { BaseQuestionnaireView } from '@/core/questionnaire/BaseQuestionnaireView';
import { type Rule, Ruvex } from '@/core/rules';
import { Subject } from '@/core/storage/models';
import { Amendments } from '../collections/Amendments';
import '../expressions/modes';
import { Amendment } from '../models/Amendment';
import attributeFlagStatus from '../rules/attributeFlagStatus';
import protocol from '../rules/protocol';
import screenOrientation from '../rules/screenOrientation';
import './addAttributeFlagStatus';
import './addProtocolToForm';
import './setScreenOrientation';

for (const rule of [attributeFlagStatus, protocol, screenOrientation].flatMap(
  ({ rules }) => rules as Rule[],
)) {
  Ruvex.rules.add(rule);
}
Ruvex.expression('isWrapped', () => true);

function openForm(members: object): any {
  return Object.assign(Object.create(BaseQuestionnaireView.prototype), {
    id: 'DIARY',
    addIT: vi.fn(),
    ...members,
  });
}

beforeEach(() => new Amendments().clear());

it('a completed form carries the protocol and the amendments of its subject', async () => {
  QV.StudyDesign = { siteRolloutConfig: { enable: true } } as any;
  await new Amendment({ KrDom: 'S', ID: 'one', lookupID: '1' }).save();
  await new Amendment({ KrDom: 'S', ID: 'two', lookupID: '2', enableDT: '2024-03-05T10:00:00' }).save();
  const subject = new Subject({ custom10: '1' });
  const view = openForm({ subject });
  const complete = (questionnaire: string) =>
    Ruvex.trigger(`QUESTIONNAIRE:Completed/${questionnaire}`, { questionnaire, subject }, view);
  await complete('DIARY');
  expect(view.addIT.mock.calls.map(([{ IG, IGR, IT, response }]: any) => [IG, IGR, IT, response])).toEqual([
    ['AFS', 1, 'AMNDDC1L', 'one'],
    ['AFS', 2, 'AMNDDC1L', 'two'],
    ['AFS', 2, 'AMNDDT1S', '05 Mar 2024 10:00:00'],
    ['Protocol', 0, 'Protocol', '1'],
  ]);
  view.addIT.mockClear();
  await complete('New_User');
  expect(view.addIT).toHaveBeenCalledOnce();
});

it("turns the device to the screen's orientation, else the questionnaire's", async () => {
  const device = {
    type: 'portrait-primary',
    lock: vi.fn(async (wanted: string) => {
      device.type = wanted;
    }),
  };
  Object.defineProperty(screen, 'orientation', { value: device, configurable: true });
  const view = openForm({
    data: { screens: [{ orientation: 'landscape' }, {}] },
    model: new Map([['orientation', 'portrait']]),
  });
  for (const position of [0, 0, 1]) {
    view.screen = position;
    await Ruvex.trigger('QUESTIONNAIRE:Before', {}, view);
  }
  expect(device.lock.mock.calls).toEqual([['landscape'], ['portrait']]);
});
