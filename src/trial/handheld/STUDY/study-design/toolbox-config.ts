/*
 * Lists the toolbox entries, each with the roles it is meant for and the name of the function it
 * calls.
 */
import { ArrayRef } from '@/core/registry';
import type { StudyDesignFragment } from '@/core/StudyDesign';

/**
 * Leaves out admin, which only the alarm entry adds.
 */
const everybody = ['subject', 'caregiver', 'site'];

export default {
  toolboxConfig: ArrayRef([
    { id: 'set-alarms', toolboxRole: [...everybody, 'admin'], itemFunction: 'showSetAlarm' },
    { id: 'change-password', toolboxRole: everybody, itemFunction: 'showChangePassword' },
    { id: 'change-secret-question', toolboxRole: everybody, itemFunction: 'showChangeSecurityQuestion' },
    { id: 'set-time-zone', toolboxRole: ['subject', 'site'], itemFunction: 'showSetTimeZone' },
  ]),
} satisfies StudyDesignFragment;
