/*
 * At application load, checks that the encryption policy is on and that study models mark their
 * schema fields as encrypted. The evaluate step writes its findings into the trigger's input, from
 * which the action logs them. If every study model derives from Tev_BaseModel the findings are
 * fatal and a notice appears, otherwise they are only logged as warnings.
 */
import { QV } from '@/application';
import { Logger } from '@/core/log/Logger';
import { fireTrigger } from '@/core/rules';
import type { StudyDesignFragment } from '@/core/StudyDesign';
import { Tev_BaseModel } from '../classes/Tev_BaseModel';
import { Tev } from '../Tev';

const logger = new Logger('checkHistoricalDataEncryption');

const CORE_MODELS = `
  Log Schedule ActiveAlarm Site Subject User Transmission Dashboard Answer StoredSchedule LastDiary
  DatabaseVersion Language Template Widget AnswerOption Question Screen SubjectAlarm Role Questionnaire Visit
  Indicator SecurityQuestion Environment Branch`;

/** Models whose encryption is settled, and so not a study's business. */
const settled = new Set([...CORE_MODELS.trim().split(/\s+/), 'Amendment', 'PendingDUA']);

interface Findings {
  isAppBlocked: boolean;
  violations: string[];
}

const studyModels = () => Object.entries(QV.Model).filter(([name]) => !settled.has(name));

function findViolations(): string[] {
  // With the policy off the fields aren't looked at, so this is then the single violation.
  if (Tev.EncryptModelStrings !== true) return ['Tev.EncryptModelStrings is not set to true'];
  return studyModels().flatMap(([name, Model]) =>
    Object.entries<{ encrypt?: unknown }>(Model.schema)
      .filter(([, { encrypt }]) => encrypt !== true)
      .map(([field]) => `The encrypt parameter for attribute ${field} in model ${name} is not set to true`),
  );
}

export default {
  rules: [
    {
      id: 'checkHistoricalDataEncryption',
      trigger: 'APPLICATION:Loaded',
      salience: 100,
      async evaluate(findings: Findings) {
        const violations = findViolations();
        if (violations.length === 0) return false;
        // A model outside the base may hold the data of a study that began without the policy.
        const isAppBlocked = studyModels().every(([, Model]) => new Model() instanceof Tev_BaseModel);
        // With no study models at all, every() gives true, so a switched-off policy is fatal there
        // too.
        Object.assign(findings, { isAppBlocked, violations });
        return true;
      },
      resolve: [
        {
          action({ isAppBlocked, violations }: Findings) {
            for (const violation of violations) logger.print(isAppBlocked ? 'FATAL' : 'WARN', violation);
            if (!isAppBlocked) return;
            // Once the notice is closed the load trigger fires again, so this rule checks anew and
            // the notice returns while the violations last.
            QV.Actions.notify({ key: 'Tev_BAD_MODEL_ENCRYPTION' }).then(() => {
              void fireTrigger('APPLICATION:Loaded');
            });
          },
        },
      ],
    },
  ],
} satisfies StudyDesignFragment;
