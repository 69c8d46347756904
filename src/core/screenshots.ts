import { QV } from '@/application';
import { zeroPad } from './dates';

interface PictureNames {
  diaryId: string;
  screenId: string;
  /** Stands in where no diary is shown. */
  name: string;
  lang: string;
  fileOrder: number;
  suffix: string;
}

/** Names the pictures of the app's screens: a folder for each language, and in it the order of their taking. */
export class ScreenshotTool {
  async createFileAndFolderName(picture: PictureNames): Promise<{ filename: string; foldername: string }> {
    const { diaryId, screenId, name, lang, fileOrder, suffix } = picture;
    const parts = [zeroPad(fileOrder, 3), diaryId, screenId, name].filter(Boolean);
    return { filename: `${parts.join('_')}${suffix}`, foldername: lang };
  }
}

export const ScreenshotUtils = {
  /** Saves a picture of the screen in the device's gallery, which has no folders: the folder leads the name. */
  takeScreenshot: ({ filename, foldername }: { filename: string; foldername: string }): Promise<void> =>
    new Promise((resolve, reject) => {
      const answer = (saved: unknown) => (saved ? resolve() : reject(new Error('The picture was not saved')));
      QV.Wrapper.Utils.takeScreenshot(answer, `${foldername}_${filename}`);
    }),
};
