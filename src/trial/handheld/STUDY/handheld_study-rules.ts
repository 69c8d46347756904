/*
 * Adds the study's own reactions to events of the app: installing, logging in, filling the
 * dashboard and completing the training. Two of them move the subject from one phase to the next,
 * which decides which diaries the schedules offer.
 */
import { QV } from '@/application';
import { timeStamp } from '@/core/dates';
import type { StudyDesignFragment } from '@/core/StudyDesign';
import { isScreenshotMode, isTrainer } from '@/Tev_Core/common/utilities/deviceStatusUtils';
import { addTrainerSiteUser } from './addTrainerSiteUser';
import { restoreScheduleOrder } from './restoreScheduleOrder';

/** Where the trainer's subject starts: the first phase of a study that doesn't set its own. */
const DEFAULT_FIRST_PHASE = 10;

export default {
  rules: [
    {
      id: 'AddTrainerSiteUser',
      trigger: 'INSTALL:ModelsInstalled',
      expression: (_filter, resume) => resume(isTrainer()),
      actionData: [{ trueAction: (_filter, callback) => void addTrainerSiteUser().then(() => callback()) }],
    },
    {
      id: 'SetStartPhaseWhenInTrainerMode',
      trigger: 'LOGIN:Rendered',
      salience: 101,
      // Comparing with the first phase keeps a later login from sending a subject in treatment
      // back to screening. With no subject loaded the comparison is false.
      evaluate: () =>
        !isScreenshotMode() && isTrainer() && QV.schedule.subject?.get('phase') === DEFAULT_FIRST_PHASE,
      resolve: [{ action: ({ subject }) => subject.save({ phase: QV.StudyDesign.studyPhase.SCREENING }) }],
    },
    {
      id: 'buttonPriorityFix',
      trigger: 'DASHBOARD:AddedToDashboard',
      evaluate: true,
      resolve: [{ action: () => restoreScheduleOrder() }],
    },
    {
      id: 'TreatmentPhaseChange',
      trigger: 'QUESTIONNAIRE:Completed/HHTrainingModule',
      salience: 101,
      // In screenshot mode the phase stays as it is.
      evaluate: () => !isScreenshotMode(),
      resolve: [
        {
          action: 'changePhase',
          // The training is scheduled in screening and the daily diary in treatment, so this
          // change makes the diary available.
          data: (_input: unknown, done: (phase: object) => void) =>
            done({
              change: true,
              phase: QV.StudyDesign.studyPhase.TREATMENT,
              phaseStartDateTZOffset: timeStamp(new Date()),
            }),
        },
      ],
    },
  ],
} satisfies StudyDesignFragment;
