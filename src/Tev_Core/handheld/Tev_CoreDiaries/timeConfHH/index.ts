/*
 * Describes a questionnaire of one screen that asks for the date and time and for the time zone,
 * both mandatory. It has no affidavit, going back is disabled and so is the timeout. The screen
 * finds its questions by id, so the ids have to be changed in both places.
 */
import type { StudyDesignFragment } from '@/core/StudyDesign';
import { yearStart } from '../yearStart';

/**
 * The picker's default comes from `yearStart`, which is worked out once at load: in 2031 that is
 * 2031-01-01. The empty templates and answers leave the time zone widget nothing but its label and
 * field to go by.
 */
const studyDesign: StudyDesignFragment = {
  questionnaires: [
    {
      id: 'Time_Confirmation',
      SU: 'TC',
      displayName: 'TIME_CONFIRMATION_HEADER',
      className: 'TIME_CONFIRMATION',
      affidavit: false,
      product: ['mivora'],
      disableTimeout: true,
      screens: ['TIME_CONFIRMATION_S_1'],
    },
  ],
  screens: [
    {
      id: 'TIME_CONFIRMATION_S_1',
      className: 'TIME_CONFIRMATION_S_1',
      disableBack: true,
      questions: [
        { id: 'TIME_CONFIRMATION_Q_1', mandatory: true },
        { id: 'TIME_CONFIRMATION_Q_2', mandatory: true },
      ],
    },
  ],
  questions: [
    {
      id: 'TIME_CONFIRMATION_Q_1',
      IG: 'Time_Confirmation',
      IT: 'DATE_TIME',
      text: ['TIME_CONFIRMATION_INSTRUCTIONS'],
      className: 'TIME_CONFIRMATION_Q_1',
      widget: {
        id: 'TIME_CONFIRMATION_W_1',
        type: 'DateTimePicker',
        className: 'TIME_CONFIRMATION_W_1',
        showLabels: true,
        configuration: { defaultValue: yearStart, timeConfiguration: {} },
      },
    },
    {
      id: 'TIME_CONFIRMATION_Q_2',
      IG: 'Time_Confirmation',
      IT: 'TIME_ZONE',
      skipIT: '',
      title: '',
      text: '',
      className: 'TIME_ZONE',
      widget: {
        id: 'TIME_CONFIRMATION_W_2',
        type: 'SelectTimeZone',
        label: 'SET_TIMEZONE_MESSAGE',
        field: 'timezone',
        templates: {},
        answers: [],
      },
    },
  ],
};

export default { studyDesign };
