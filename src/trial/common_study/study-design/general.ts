/*
 * Sets the study-wide constants: login limits, protocol, phases, allowed input and browsers.
 */
import { ObjectRef } from '@/core/registry';
import type { StudyDesignFragment } from '@/core/StudyDesign';

/**
 * The rules read phase codes by these names, and the schedules name the same phases.
 * terminationPhase repeats the code of TERMINATION, so both must change together.
 */
export default {
  defaultLanguage: 'en',
  defaultLocale: 'US',
  maxLoginAttempts: 3,
  /** minutes */
  lockoutTime: 5,
  userSyncTimeStampThreshold: 20,
  lastDiarySyncUnscheduledSUList: null,
  protocolBuild: 'qj52910006',
  clientName: 'Velmarch',
  studyProtocol: { defaultProtocol: 1, protocolList: ObjectRef({ 1: '5291-0006' }) },
  studyPhase: ObjectRef({ SCREENING: 100, TREATMENT: 300, TERMINATION: 999 }),
  terminationPhase: 999,
  validInputCharacters: 'a-zA-Z0-9\\s\\.-',
  supportedBrowsers: [
    { name: 'Chrome', version: '*' },
    { name: 'Edge', version: '*' },
  ],
  sendTranscriptionData: true,
  enableBackwardsCompatibilityForSourceTypes: false,
  enableWorkaroundForActivationSourceTypeIssue: false,
  showDataExtractor: true,
} satisfies StudyDesignFragment;
