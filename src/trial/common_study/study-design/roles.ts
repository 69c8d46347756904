/*
 * Defines who can use the study and how they sign in, laying its own values over the shared role
 * settings.
 */
import { ArrayRef } from '@/core/registry';
import type { StudyDesignFragment } from '@/core/StudyDesign';
import type { RoleRecord } from '@/core/session/types';
import { settings } from '@/settings';
import { roleSettings, siteStaff } from '@/Tev_Core/common/study-design/roles';

const everyProduct = ['mivora', 'mivora-web', 'kelvane', 'kelvane-web'];

/**
 * Later keys win over the spread defaults, in the whole object and in the two staff roles.
 * Passwords are four to eight digits: 1234 fits the pattern, 123 and 12a4 don't. The length limits
 * and the pattern state the same range, so change them together.
 */
export default {
  ...roleSettings,
  mivora: { transcriptionRoles: ArrayRef(['site']) },
  defaultPasswordFormat: {
    min: 4,
    max: 8,
    lower: 0,
    upper: 0,
    alpha: 0,
    numeric: 4,
    special: 0,
    custom: [/^[0-9]{4,8}$/],
    allowRepeating: true,
    allowConsecutive: true,
  },
  unlockCodeConfig: { seedCode: settings.unlockCodeSeed, codeLength: 6 },
  roles: ArrayRef<RoleRecord>([
    {
      id: 'subject',
      displayName: 'SUBJECT_ROLE',
      lastDiaryRoleCode: 0,
      defaultAffidavit: 'P_CheckBoxAffidavit',
      userSelectIconClass: 'patient-icon',
      addPermissionsList: ['ALL'],
      product: ['mivora', 'mivora-web'],
      passwordInputType: 'number',
    },
    { ...siteStaff.site, addPermissionsList: [], product: everyProduct, passwordInputType: 'number' },
    { ...siteStaff.admin, addPermissionsList: ['site'], product: everyProduct, passwordInputType: 'number' },
  ]),
} satisfies StudyDesignFragment;
