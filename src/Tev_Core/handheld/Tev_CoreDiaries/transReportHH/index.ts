/*
 * Describes one screen with a mandatory date and time question, for use by whatever names the
 * screen's id. The question is marked as local only. Its picker starts from the first of January
 * of the year in which the module was loaded, as in the time confirmation.
 */
import type { StudyDesignFragment } from '@/core/StudyDesign';
import { yearStart } from '../yearStart';

/** A screen without a questionnaire of its own. */
const studyDesign: StudyDesignFragment = {
  screens: [
    {
      id: 'TRANSCRIPTION_REPORT_DATE_S_1',
      className: 'TRANSCRIPTION_REPORT_DATE_S_1',
      questions: [{ id: 'TRANSCRIPTION_REPORT_DATE_Q_1', mandatory: true }],
    },
  ],
  questions: [
    {
      id: 'TRANSCRIPTION_REPORT_DATE_Q_1',
      IG: 'TRANSCRIPTION_REPORT_DATE',
      IT: 'DATE_TIME',
      text: ['TRANSCRIPTION_REPORT_DATE_TEXT'],
      className: 'TRANSCRIPTION_REPORT_DATE_Q_1',
      localOnly: true,
      widget: {
        id: 'TRANSCRIPTION_REPORT_DATE_W_1',
        type: 'DateTimePicker',
        className: 'TRANSCRIPTION_REPORT_DATE_W_1',
        showLabels: true,
        configuration: { defaultValue: yearStart, timeConfiguration: {} },
      },
    },
  ],
};

export default { studyDesign };
