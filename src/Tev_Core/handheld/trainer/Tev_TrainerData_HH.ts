import { timeStamp } from '@/core/dates';
import { TrainerData } from '@/trainer/mivora/TrainerData';

const { getSingleSubject } = TrainerData;
const { activationDate, enrollmentDate } = TrainerData.Configs.defaults;
const startOfApp = timeStamp(new Date());

/** The participant of trainer mode follows this study's protocol, and joined it when the app started. */
TrainerData.getSingleSubject = () => ({
  ...getSingleSubject(),
  custom10: '1',
  activationDate: activationDate || startOfApp,
  enrollmentDate: enrollmentDate || startOfApp,
});
