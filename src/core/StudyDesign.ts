import type Backbone from 'backbone';
import type { MessageRecord } from './messages/types';
import type { AffidavitRecord } from './questionnaire/affidavit';
import type { QuestionnaireRecord, QuestionRecord, ScreenRecord } from './questionnaire/types';
import type { Rule } from './rules';
import type { ScheduleRecord } from './schedule/types';
import type {
  PasswordFormat,
  RoleRecord,
  SecurityQuestion,
  SupportOption,
  TimeZoneOption,
  UnlockCodeConfig,
} from './session/types';
import type { DynamicTextRecord, LanguageConfig, TemplateRecord } from './text/types';
import type { EnvironmentConfig } from './transmit/types';

/** What every study configures for the core. A study adds keys of its own. */
interface StudySettings {
  studyVersion: string;
  studyDbVersion: number;
  defaultLanguage: string;
  defaultLocale: string;
  clientName: string;
  studyPhase: Record<string, number>;
  terminationPhase: number;
  studyProtocol: { defaultProtocol: number; protocolList: Record<string, string> };
  maxLoginAttempts: number;
  /** minutes; 0 locks until the account is reset */
  lockoutTime: number;
  /** minutes without interaction */
  sessionTimeout: number;
  /** minutes; 0 gives no warning */
  sessionTimeoutAlert: number;
  /** minutes from opening; 0 for none */
  questionnaireTimeout: number;
  defaultPasswordFormat: PasswordFormat;
  unlockCodeConfig: UnlockCodeConfig;
  askSecurityQuestion: boolean;
  securityQuestions: SecurityQuestion[];
  affidavits: AffidavitRecord[];
  supportOptions: SupportOption[];
  /** Country codes and the `text` of the country's option. */
  supportOptionsCountryMap: Record<string, string>;
  languageConfig: LanguageConfig;
  /** Each platform names its time zones in its own way. */
  android: { timeZoneOptions: TimeZoneOption[] };
  ios: { timeZoneOptions: TimeZoneOption[] };
  web: { timeZoneOptions: TimeZoneOption[] };
  windows: { timeZoneOptions: TimeZoneOption[] };
  environments: EnvironmentConfig[];
  schedules: ScheduleRecord[];
  screens: ScreenRecord[];
  questions: QuestionRecord[];
  [key: string]: any;
}

/** The merged configuration as a study's modules write it. */
export interface StudyDesignSource extends StudySettings {
  questionnaires: QuestionnaireRecord[];
  roles: RoleRecord[];
}

/** A part of it, with the lists that the assembly hands to the core separately. */
export interface StudyDesignFragment extends Partial<StudyDesignSource> {
  rules?: Rule[];
  templates?: TemplateRecord[];
  messages?: MessageRecord[];
  dynamicText?: DynamicTextRecord[];
}

/** The configuration as the running app reads it: questionnaires and roles are collections, found by id. */
export interface StudyDesign extends StudySettings {
  questionnaires: Backbone.Collection;
  roles: Backbone.Collection;
}
