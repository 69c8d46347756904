export interface PasswordFormat {
  min?: number;
  max?: number;
  lower?: number;
  upper?: number;
  alpha?: number;
  numeric?: number;
  special?: number;
  /** Patterns that the whole password must match, every one. */
  custom?: RegExp[];
  [rule: string]: unknown;
}

export interface UnlockCodeConfig {
  /** Four digits that, with the date, give the day's code. */
  seedCode: number;
  codeLength: number;
}

export interface SecurityQuestion {
  text: string;
  /** By which a user's record names the question. */
  key: number;
  display: boolean;
}

export interface TimeZoneOption {
  /** As the platform names the zone, never its canonical name. */
  tzId: string;
  /** As the portal names it. */
  oqId: number;
}

export interface SupportOption {
  text: string;
  /** One text key, or one for each of several numbers. */
  number: string | string[];
  display: boolean;
}

export interface RoleRecord {
  id: string;
  displayName?: string;
  lastDiaryRoleCode?: number;
  defaultAffidavit?: string;
  unlockCodeConfig?: UnlockCodeConfig;
  addPermissionsList?: string[];
  passwordInputType?: string;
  passwordFormat?: PasswordFormat;
  offlineSync?: boolean;
  product?: string[];
  permissions?: string[];
  syncLevel?: 'site' | 'subject';
  userSelectIconClass?: string;
  /** Message keys. */
  dialogs?: { deactivated: string; activatedElsewhere: string };
  /** Text keys. */
  text?: { deactivated: string; header: string; activatedElsewhere: string };
  [option: string]: unknown;
}
