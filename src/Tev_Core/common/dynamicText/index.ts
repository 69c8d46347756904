/*
 * Combines the image folder's dynamic text with the automation texts into one study design
 * fragment; screenshots show the same folder that `evaluate` returns.
 */
import { mergeObjects } from '@/core/registry';
import type { StudyDesignFragment } from '@/core/StudyDesign';
import { automationDynamicText } from '../Dittoscope';

const IMAGE_FOLDER = 'media/images/';

const imageFolder = {
  dynamicText: [{ id: 'imageFolder', evaluate: () => IMAGE_FOLDER, screenshots: { values: [IMAGE_FOLDER] } }],
} satisfies StudyDesignFragment;

export default mergeObjects<StudyDesignFragment>(imageFolder, automationDynamicText);
