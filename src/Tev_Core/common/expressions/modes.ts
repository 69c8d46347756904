/*
 * Registers the expressions by which rules ask about the app's mode, the study's security question
 * and the subject of a form.
 */
import { QV } from '@/application';
import { Ruvex } from '@/core/rules';
import { isScreenshotMode, isTrainer } from '../utilities/deviceStatusUtils';

/** The app runs as the web edition. */
export const tevIsWeb = async (): Promise<boolean> => localStorage.getItem('Pellomar_mode') === 'web';

Ruvex.expression('tevIsWeb', tevIsWeb);
Ruvex.expression('isTrainer', async () => isTrainer());
Ruvex.expression('isScreenshot', async () => isScreenshotMode());
Ruvex.expression('showSecurityQuestion', async () => QV.StudyDesign.askSecurityQuestion);
// A plain function, since an arrow function could not receive its context as this.
Ruvex.expression('formHasSubjectContext', async function () {
  return Boolean(this?.subject);
});
