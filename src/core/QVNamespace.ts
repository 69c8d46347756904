/*
 * Types the global `QV` object through which the core, the device layer and the study share
 * registries, settings and services. It consists of types alone, so nothing of it remains at run
 * time. Registries are loosely typed tables, while the core's services take their types from the
 * modules that define them.
 */
import type { StudyDesign } from './StudyDesign';
import type { LanguagePair } from './text/types';
import type { EnvironmentConfig } from './transmit/types';

/** Registries are open tables: whatever registers itself under a name is looked up by that name at each use. */
type Table<T = any> = Record<string, T>;

export interface CoreSettings {
  maxUnlockAttempts: number;
  unlockCodeLockoutTime: number;
  defaultLanguage: string;
  defaultLocale: string;
  transmissionTimeout: number;
  sessionTimeout: number;
  sessionTimeoutAlert: number;
  sessionTimeoutAlertSoundVolume: number;
  timeZoneChangeRestartCountdown: number;
}

/**
 * Members without a question mark count as present for the compiler, even those filled only once
 * the core runs, so code that runs early must mind the order itself.
 */
export interface QVNamespace {
  coreVersion: string;
  coreDbVersion: number;
  appName: string;
  apiBase: string;
  Model: Table;
  Collection: Table;
  /**
   * The intersection keeps the four named tables typed while other names can still be added beside
   * them.
   */
  Widget: Table & { ValidationFunctions: Table; ParamFunctions: Table; ReviewScreen: Table; Mixin: Table };
  View: Table;
  Router: Table;
  Class: Table;
  Data: Table;
  Utilities: Table;
  Helpers: Table;
  Actions: Table;
  Transmit: Table;
  Respond: Table;
  Resources: Table;
  Preferred: LanguagePair;
  Notify: Table;
  Branching: { branchFunctions: Table; Helpers: Table };
  Schedule: { DisplayItem: Table; schedulingFunctions: Table; alarmFunctions: Table };
  Gateways: { Subject: Table; Site: Table };
  DynamicText: Table;
  Wrapper: Table & { Utils: Table };
  CoreSettings: CoreSettings;
  Error: Table;
  ServiceErr: Record<string, string | number>;
  /**
   * `readonly` is checked at compile time; the object itself is not frozen.
   */
  readonly VisitStates: Readonly<Record<string, string>>;
  readonly QuestionnaireStates: Readonly<Record<string, string>>;
  Visits: { availabilityFunctions: Table };
  CoreDBUpgrade: Array<{ version: number; upgradeFunction: (done?: () => void) => unknown }>;

  /** Filled by the core once it runs. */
  StudyDesign: StudyDesign;
  /**
   * `typeof import` takes only the type, so it adds no run-time dependency on the module and no
   * import cycle.
   */
  strings: typeof import('./text/strings').strings;
  getStrings: typeof import('./text/getStrings').getStrings;
  templates: typeof import('./text/templates').templates;
  router: typeof import('./views/router').router;
  security: typeof import('./session/security').security;
  spinner: typeof import('./messages/Spinner').Spinner;
  dataAccess: typeof import('./storage/dataAccess').dataAccess;
  schedule: typeof import('./schedule/schedule').schedule;
  /**
   * Optional, so users have to allow for its absence.
   */
  environment?: EnvironmentConfig;
}
