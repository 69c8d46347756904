import { Logger } from '../log/Logger';
import { fireTrigger } from '../rules';
import { sendWaiting } from '../transmit';
import { PageView, type Texts } from '../views/PageView';
import { pageMarkup } from '../views/pageMarkup';
import { registerView } from '../views/registerView';
import { finishForm } from './formRecord';
import type { QuestionnaireView } from './QuestionnaireView';
import { type SignedForm, saveSafely } from './unsavedForms';

const logger = new Logger('CompletionView');

/**
 * Stands on the page from the user's confirmation until the form is stored. When storing fails it says so and
 * keeps the form, for as many tries as it takes.
 */
export class CompletionView extends PageView {
  readonly questionnaire: QuestionnaireView;
  /** Gathered once: a further try stores the same records, so the form can't be there twice. */
  private form?: SignedForm;

  static {
    Object.assign(this.prototype, {
      id: 'completion-view',
      events: { 'click #retry': 'retry' },
      templateStrings: {
        wait: 'PLEASE_WAIT',
        error: 'ERROR_TITLE',
        failed: 'LOCAL_STORAGE_FAILURE',
        help: 'PLEASE_TRY_OR_CONTACT_SUPPORT',
        retry: 'RETRY',
      },
    });
  }

  constructor({ questionnaire }: { questionnaire: QuestionnaireView }) {
    super();
    this.questionnaire = questionnaire;
  }

  override markup({ wait, error, failed, help, retry }: Texts): string {
    return pageMarkup({
      title: `<span id="storing">${wait}</span><span id="store-error" hidden>${error}</span>`,
      content: `<div id="not-stored" role="alert" hidden><p class="lead">${failed}</p><p>${help}</p></div>`,
      footer: `<button type="button" id="retry" class="btn btn-primary" hidden>${retry}</button>`,
    });
  }

  /** Runs the study's rules for the completed form, once, and then stores it, unless a rule takes care of that. */
  async finish(): Promise<void> {
    const { id, subject, data } = this.questionnaire;
    const input = { questionnaire: id, subject };
    const isToStore = await fireTrigger(`QUESTIONNAIRE:Completed/${id}`, input, this.questionnaire);
    if (data.userNotSaved) await this.questionnaire.resume();
    else if (isToStore) await this.store();
    else await this.questionnaire.close();
  }

  private async store(): Promise<void> {
    try {
      this.form ??= await finishForm(this.questionnaire);
      await saveSafely(this.form);
    } catch (error) {
      logger.error(`The form "${this.questionnaire.id}" is not stored yet`, error);
      this.showFailure(true);
      return;
    }
    logger.operational(`The form "${this.questionnaire.id}" is stored`);
    void sendWaiting();
    await this.questionnaire.close();
  }

  async retry(): Promise<void> {
    this.showFailure(false);
    await this.store();
  }

  private showFailure(failed: boolean): void {
    this.$('#storing').prop('hidden', failed);
    this.$('#store-error, #not-stored, #retry').prop('hidden', !failed);
    this.$('#retry').trigger('focus');
  }
}

registerView(CompletionView);
