/*
 * On a training device, loads external strings once the login screen has rendered, and offers the
 * languages for which the device brings bundle files. For the latter, each file is read just to
 * learn its language and locale, and the matching row of the study's languageConfig is changed in
 * place.
 */
import { QV } from '@/application';
import type { StudyDesignFragment } from '@/core/StudyDesign';
import type { BundleRecord, LanguageRow } from '@/core/text/types';
import { findBundleFiles } from '../sideLoading';

const onTrainingDevice = ['isTrainer', 'isWrapped'];

/** Offers a language whose texts the device brings. */
function switchOn({ language, locale }: BundleRecord): void {
  const rows: LanguageRow[] = QV.StudyDesign.languageConfig?.languages ?? [];
  const row = rows.find(({ id }) => id === `${language}-${locale}`);
  // A bundle for a language that the study doesn't configure is passed over; no row is created.
  if (!row) return;
  row.active = true;
  row.subjectFacing = true;
  row.displayLocales = [...new Set([...row.displayLocales, 'US'])];
}

export default {
  rules: [
    {
      id: 'LoadExternalStrings',
      trigger: 'LOGIN:Rendered',
      evaluate: onTrainingDevice,
      resolve: [{ action: 'loadStrings' }, { action: 'defaultAction' }],
    },
    {
      id: 'overrideActiveLangsTrainer',
      trigger: ['APPLICATION:Loaded', 'KELVANETRAINER:Enabled', 'NAVIGATE:trainer/trainerLanguageSelection'],
      salience: 50,
      evaluate: onTrainingDevice,
      resolve: [
        {
          async action() {
            // A missing folder makes findBundleFiles reject, which here counts as no files.
            const files = await findBundleFiles().catch(() => []);
            // A file that can't be taken in is reported when its texts are loaded.
            await Promise.all(files.map((file) => file.read().then(switchOn, () => {})));
          },
        },
      ],
    },
  ],
} satisfies StudyDesignFragment;
