/*
 * Merges the platforms' time zone fragments into one; the lists come from the platform modules.
 */
import { mergeObjects } from '@/core/registry';
import type { StudyDesignFragment } from '@/core/StudyDesign';
import android from './time-zone-android-config';
import ios from './time-zone-ios-config';
import web from './time-zone-web-config';
import windows from './time-zone-windows-config';

export default mergeObjects<StudyDesignFragment>(android, ios, windows, web);
