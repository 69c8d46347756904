/*
 * Ties the events of the diary to their reactions. Showing or answering a measurement screen
 * passes the questionnaire view to a function that keeps the value and its box exclusive, and
 * completing the diary adds the items that are derived from several answers.
 */
import { QV } from '@/application';
import type { BaseQuestionnaireView } from '@/core/questionnaire/BaseQuestionnaireView';
import type { Rule } from '@/core/rules';
import type { StudyDesignFragment } from '@/core/StudyDesign';
import { isScreenshotMode } from '@/Tev_Core/common/utilities/deviceStatusUtils';
import { checkWorseningConditions, getResponseValue, getTemperature } from '../../STUDY/ZelTools';
import { answerBox, type Measurement, measure, oxygen, showMeasurement, temperature } from './measurements';

type Reaction = (view: BaseQuestionnaireView, measurement: Measurement) => void;

const screenRule = (id: string, trigger: string, react: Reaction, measurement: Measurement): Rule => ({
  id,
  trigger: [`QUESTIONNAIRE:${trigger}`],
  resolve: [
    {
      // This has to be a method: the view arrives as `this`, which an arrow function would take
      // from its surroundings instead.
      action(_input, done) {
        react(this, measurement);
        done();
      },
    },
  ],
});

/** Adds what the answers say together: whether the subject got worse, and one temperature for its two cells. */
function completeForm(): void {
  const view: BaseQuestionnaireView = QV.Data.Questionnaire;
  const id: string = view.data.dashboard!.get('questionnaire_id');
  const add = (IT: string, response: string) =>
    view.addIT({ question_id: IT, questionnaire_id: id, response, IG: id, IGR: 0, IT });

  add('WRSCND1B', checkWorseningConditions() ? '1' : '0');
  const composed = getTemperature();
  // Tenths without a composed temperature go on, so that the lone digit is removed below and no
  // TEMPRT1N takes its place.
  if (!composed && !getResponseValue('TEMPRT1N_right')) return;
  // The cells have been read by now, so they can go. TEMPRT1N goes as well, so that completing the
  // form again doesn't leave two of it.
  for (const IT of ['TEMPRT1N_left', 'TEMPRT1N_right', 'TEMPRT1N']) view.removeIT(id, IT, 0);
  if (composed) add('TEMPRT1N', composed);
}

export default {
  rules: [
    screenRule('PRTDIARY150_DISPLAYED', 'Displayed/PRTDIARY/PRTDIARY150', showMeasurement, temperature),
    screenRule('PRTDIARY150_q2_ANSWERED', 'Answered/PRTDIARY/PRTDIARY150_q2', answerBox, temperature),
    screenRule('PRTDIARY150_q1_ANSWERED', 'Answered/PRTDIARY/TEMPRT1N_left', measure, temperature),
    screenRule('PRTDIARY160_DISPLAYED', 'Displayed/PRTDIARY/PRTDIARY160', showMeasurement, oxygen),
    screenRule('PRTDIARY160_q2_ANSWERED', 'Answered/PRTDIARY/PRTDIARY160_q2', answerBox, oxygen),
    screenRule('PRTDIARY160_q1_ANSWERED', 'Answered/PRTDIARY/PRTDIARY160_q1', measure, oxygen),
    {
      id: 'PRTCompletion',
      trigger: ['QUESTIONNAIRE:Completed/PRTDIARY'],
      salience: 800,
      // In screenshot mode the form stays as it was answered, with nothing added or removed.
      evaluate: (_input, resume) => resume(!isScreenshotMode()),
      resolve: [
        {
          action(_input, done) {
            completeForm();
            done();
          },
        },
      ],
    },
  ],
} satisfies StudyDesignFragment;
