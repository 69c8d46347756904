import { timeStamp } from '@/core/dates';
import { settings } from '@/settings';

interface TrainerDefaults {
  subject_id: string;
  device_id: string;
  phase: number;
  activationDate?: string;
  enrollmentDate?: string;
}

/** The made-up site and participant of a device on which people practise. A study may replace any member. */
export const TrainerData = {
  Configs: {
    /** A study's rules move the participant from phase 10 into the study's own first phase. */
    defaults: { subject_id: '0001-001', device_id: 'TRAINER', phase: 10 } as TrainerDefaults,
  },

  getSite: () => ({ krdom: 'TRAINER', site_id: 'TRAINER', siteCode: '0001', countryCode: 'US' }),

  getSingleSubject(): Record<string, unknown> & { krpt: string } {
    const { defaults } = TrainerData.Configs;
    const now = timeStamp(new Date());
    return {
      krpt: 'TRAINER.001',
      subject_number: '001',
      initials: 'TR',
      custom10: '3',
      phaseStartDateTZOffset: now,
      activationDate: now,
      enrollmentDate: now,
      ...defaults,
    };
  },

  /** The participant signs in with the password that the trainer's site user has. */
  getPassword: () => settings.trainerSiteUserPassword,
};

export default TrainerData;
