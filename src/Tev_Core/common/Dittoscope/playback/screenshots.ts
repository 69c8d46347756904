import { QV } from '@/application';
import { zeroPad } from '@/core/dates';
import { Logger } from '@/core/log/Logger';
import { BaseQuestionnaireView } from '@/core/questionnaire/BaseQuestionnaireView';
import { ScreenshotTool, ScreenshotUtils } from '@/core/screenshots';
import { CurrentContext } from '@/core/session';
import type { AutomationController } from '../AutomationController';

interface Picture {
  diaryId: string;
  name: string;
  lang: string;
  screenId: string;
}

const logger = new Logger('DittoscopeScreenshotTool');
const controllerLogger = new Logger('AutomationController');

/** Numbers the pictures of a run of the app in the order of their taking. */
export class DittoscopeScreenshotTool extends ScreenshotTool {
  /** How many pictures have been saved. */
  index = 0;

  async takeDittoscopeScreenshot(picture: Picture): Promise<void> {
    const what = `Screen: ${picture.screenId}${picture.diaryId && ` Diary: ${picture.diaryId}`}`;
    try {
      const names = await this.createFileAndFolderName({
        ...picture,
        fileOrder: this.index + 1,
        suffix: '_RC',
      });
      logger.trace(what);
      await ScreenshotUtils.takeScreenshot(names);
      this.index += 1;
    } catch (error) {
      logger.error(what, error);
    }
  }
}

/** The bar makes way while a picture is taken. */
export const screenshots = {
  screenshotTool: undefined as DittoscopeScreenshotTool | undefined,

  hideControlsBeforeScreenshot(this: AutomationController): void {
    this.controlsView.hide();
  },

  captureScreenshot(this: AutomationController): void {
    if (!QV.Wrapper.isWrapped) {
      controllerLogger.warn(
        'Screenshot capture was skipped - Dittoscope screenshot capture is not yet supported in this modality.',
      );
      return;
    }
    this.screenshotTool ??= new DittoscopeScreenshotTool();
    const view = QV.router.view();
    const isDiary = view instanceof BaseQuestionnaireView;
    const lang = CurrentContext().langLoc;
    if (!lang) controllerLogger.error('captureScreenshot: Language not found!');
    void this.screenshotTool.takeDittoscopeScreenshot({
      diaryId: isDiary ? view.id : '',
      screenId: (isDiary && view.currentScreen?.id) || '',
      name: isDiary ? '' : `${view?.constructor.name}_${zeroPad(this.screenshotTool.index, 3)}`,
      lang: lang || 'langNotFound',
    });
  },

  showControlsAfterScreenshot(this: AutomationController): void {
    this.controlsView.show();
  },
};
