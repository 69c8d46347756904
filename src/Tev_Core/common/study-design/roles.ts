import { ArrayRef } from '@/core/registry';
import type { StudyDesignFragment } from '@/core/StudyDesign';
import type { RoleRecord } from '@/core/session/types';
import { settings } from '@/settings';

const dialogs = { deactivated: 'SITE_DEACTIVATED', activatedElsewhere: 'SITE_ACTIVATED_ELSEWHERE' };

const texts = (header: string) => ({
  deactivated: 'SITE_DEACTIVATED_LABEL',
  header,
  activatedElsewhere: 'SITE_ACTIVATED_ELSEWHERE',
});

/** What the site's staff have in common in every study. */
export const siteStaff = {
  site: {
    id: 'site',
    displayName: 'SITE_ROLE',
    lastDiaryRoleCode: 1,
    permissions: [],
    defaultAffidavit: 'SignatureAffidavit',
    syncLevel: 'site',
    offlineSync: false,
    userSelectIconClass: 'doctor-icon',
    dialogs,
    text: texts('SITE_GATEWAY_TITLE'),
  },
  admin: {
    id: 'admin',
    displayName: 'SITE_ADMINISTRATOR',
    lastDiaryRoleCode: 2,
    permissions: ['ALL'],
    defaultAffidavit: 'SignatureAffidavit',
    syncLevel: 'site',
    offlineSync: false,
    userSelectIconClass: 'admin-icon',
    dialogs,
    text: texts('APPLICATION_HEADER'),
  },
} satisfies Record<string, RoleRecord>;

const caregiver = (id: string, displayName: string, lastDiaryRoleCode: number): RoleRecord => ({
  id,
  displayName,
  lastDiaryRoleCode,
  permissions: ['ALL'],
  defaultAffidavit: 'SignatureAffidavit',
  syncLevel: 'subject',
  offlineSync: true,
  dialogs,
  text: texts('APPLICATION_HEADER'),
  product: ['mivora'],
  passwordInputType: 'password',
});

const passwordFormat = { min: 4, max: 8 };
const unlockCodeConfig = { seedCode: settings.defaultUnlockCodeSeed, codeLength: 6 };

/** The settings that do not name a study's own roles. */
export const roleSettings = {
  kelvane: {
    loginRoles: ArrayRef(['admin', 'site']),
    visitRoles: ArrayRef(['admin', 'site']),
    transcriptionRoles: ArrayRef(['site']),
    diaryBackoutRoles: ArrayRef(['admin', 'site']),
    subjectRole: 'subject',
    adminUserFilter: null,
  },
  /** Where the role of the user who completed a form is stored with it. */
  lastDiaryRole: { IG: 'CG', IT: 'MVXRole' },
  showPasswordRules: false,
  adminUser: { role: 'admin' },
  defaultUserValues: { password: settings.defaultUserPassword, role: '', language: '' },
} satisfies StudyDesignFragment;

export default {
  ...roleSettings,
  defaultPasswordFormat: {
    min: 4,
    max: 20,
    lower: 0,
    upper: 0,
    alpha: 0,
    numeric: 0,
    special: 0,
    custom: [],
    allowRepeating: true,
    allowConsecutive: true,
  },
  unlockCodeConfig,
  roles: ArrayRef<RoleRecord>([
    {
      id: 'subject',
      displayName: 'SUBJECT_ROLE',
      lastDiaryRoleCode: 0,
      defaultAffidavit: 'P_SignatureAffidavit',
      userSelectIconClass: 'patient-icon',
      addPermissionsList: ['ALL'],
      passwordFormat,
      unlockCodeConfig,
      product: ['mivora'],
      passwordInputType: 'password',
    },
    {
      ...siteStaff.site,
      addPermissionsList: [],
      passwordFormat,
      product: ['mivora', 'kelvane', 'web'],
      passwordInputType: 'password',
    },
    {
      ...siteStaff.admin,
      addPermissionsList: ['ALL'],
      passwordFormat,
      product: ['mivora', 'kelvane', 'web'],
      passwordInputType: 'password',
    },
    caregiver('caregiver', 'CAREGIVER_ROLE', 3),
    caregiver('caregiver2', 'CAREGIVER2_ROLE', 4),
  ]),
} satisfies StudyDesignFragment;
