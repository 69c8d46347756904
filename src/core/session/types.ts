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

export interface RoleRecord {
  id: string;
  displayName?: string;
  lastDiaryRoleCode?: number;
  defaultAffidavit?: string;
  unlockCodeConfig?: unknown;
  addPermissionsList?: string[];
  passwordInputType?: string;
  passwordFormat?: PasswordFormat;
  offlineSync?: boolean;
  product?: string[];
  permissions?: string[];
  [option: string]: unknown;
}
