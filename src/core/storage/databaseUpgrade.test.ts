/*
 * Prepares records as earlier releases left them, opens the databases and checks what the upgrade
 * steps made of the records and which version is stored. Steps are read from `QV.CoreDBUpgrade`,
 * so a test with its own list sets it before opening.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { QV } from '@/application';
import { Dashboard, Dashboards, DatabaseVersions, dataAccess, Subject, Subjects } from '.';
import { CoreDBUpgrade } from './CoreDBUpgrade';
import { collectionOf } from './stores';

const errors = vi.spyOn(console, 'error').mockImplementation(() => {});

const storedVersion = async () => (await DatabaseVersions.fetchCollection()).pluck('version');

beforeEach(async () => {
  // The spy serves the whole file, and one test counts its calls.
  errors.mockClear();
  QV.CoreDBUpgrade = CoreDBUpgrade;
  await dataAccess.wipe();
});

it('starts a fresh database at the highest version, without running a step', async () => {
  const upgradeFunction = vi.fn();
  QV.CoreDBUpgrade = [{ version: 3, upgradeFunction }];
  await dataAccess.open();
  expect(upgradeFunction).not.toHaveBeenCalled();
  expect(await storedVersion()).toEqual([3]);
});

it('encrypts what an earlier release stored in the clear', async () => {
  // Writes past the model, whose own save would encrypt the field.
  await collectionOf(Subject).save({ subject_id: 'S-17', phase: 10 });
  await dataAccess.open();
  expect(JSON.stringify(await collectionOf(Subject).all())).not.toContain('S-17');
  expect((await Subjects.fetchCollection()).at(0).attributes).toEqual({
    id: 1,
    subject_id: 'S-17',
    phase: 10,
  });
  expect(await storedVersion()).toEqual([2.8]);
});

it('turns signatures in the portal form into strokes, and leaves the others', async () => {
  const converted = JSON.stringify({ signatureData: [{ points: [] }] });
  // The text form gives two strokes, split at the semicolon: points 1,2 and 3,4, then 5,6. Ink
  // whose `signatureData` is already an array comes back unchanged, and empty or absent ink isn't
  // parsed at all.
  for (const ink of [JSON.stringify({ xSize: 9, signatureData: '1,2 3,4;5,6' }), converted, '']) {
    await new Dashboard({ ink }).save();
  }
  await new Dashboard({}).save();
  await dataAccess.open();
  const inks = (await Dashboards.fetchCollection()).pluck('ink');
  const { xSize, signatureData } = JSON.parse(inks[0]);
  expect(xSize).toBe(9);
  expect(signatureData.map((stroke: any) => stroke.points.map(({ x, y }: any) => [x, y]))).toEqual([
    [
      [1, 2],
      [3, 4],
    ],
    [[5, 6]],
  ]);
  expect(inks.slice(1)).toEqual([converted, '', undefined]);
});

it('starts in spite of a failed step, which is tried again at the next start with those after it', async () => {
  // Without a stored record the database would count as fresh and no step would run.
  await new Subject({ phase: 10 }).save();
  const steps: string[] = [];
  let fails = true;
  QV.CoreDBUpgrade = [
    {
      version: 1,
      // This step reports its end through the callback, the others through what they return.
      upgradeFunction: (done) =>
        setTimeout(() => {
          steps.push('first');
          done!();
        }),
    },
    { version: 2, upgradeFunction: () => (fails ? Promise.reject(new Error('no')) : steps.push('second')) },
    { version: 3, upgradeFunction: () => steps.push('third') },
  ];
  await dataAccess.open();
  // Version 1 is kept although step 2 failed, so the next start begins with step 2 and `first`
  // isn't repeated.
  expect(await storedVersion()).toEqual([1]);
  expect(errors).toHaveBeenCalledOnce();
  fails = false;
  await dataAccess.open();
  expect(steps).toEqual(['first', 'second', 'third']);
  expect(await storedVersion()).toEqual([3]);
});
