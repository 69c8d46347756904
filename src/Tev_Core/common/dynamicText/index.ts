import type { StudyDesignFragment } from '@/core/StudyDesign';

const IMAGE_FOLDER = 'media/images/';

export default {
  dynamicText: [{ id: 'imageFolder', evaluate: () => IMAGE_FOLDER, screenshots: { values: [IMAGE_FOLDER] } }],
} satisfies StudyDesignFragment;
