import { QV } from '@/application';
import { Dashboards } from './models/Dashboard';
import { Subjects } from './models/Subject';
import { SignatureEncoding } from './SignatureEncoding';

/** Saving again encrypts the fields that an earlier release stored in the clear. */
async function encryptSubjects(): Promise<void> {
  const subjects = await Subjects.fetchCollection({ onExceptionKeepOriginal: true });
  await Promise.all(subjects.map((subject) => subject.save()));
}

function convertInk(ink: string): string {
  const signature = JSON.parse(ink);
  if (typeof signature?.signatureData !== 'string') return ink;
  return JSON.stringify({
    ...signature,
    signatureData: SignatureEncoding.decodeOQString(signature.signatureData).data,
  });
}

/** Signatures were once kept in the portal's text form. */
async function convertSignatures(): Promise<void> {
  const forms = await Dashboards.fetchCollection();
  const saves = forms.map((form) => {
    const ink = form.get('ink');
    return form.save(ink ? { ink: convertInk(ink) } : {});
  });
  await Promise.all(saves);
}

/** The steps from one release's records to the next one's, each named after the release that needs it. */
export const CoreDBUpgrade = [
  { version: 2.5, upgradeFunction: encryptSubjects },
  { version: 2.8, upgradeFunction: convertSignatures },
];

QV.CoreDBUpgrade = CoreDBUpgrade;
