/*
 * Shows an error with advice and a button that runs again the work handed over by whoever created
 * the view.
 */
import { PageView } from './PageView';
import { pageMarkup } from './pageMarkup';

interface FailureOptions {
  retry(): unknown;
  /** The key of what to say. */
  message?: string;
}

/** Stands in for what could not be shown or opened, and tries it again. */
export class FailureView extends PageView {
  private readonly retryWork: () => unknown;

  static {
    Object.assign(this.prototype, { id: 'failure-view', events: { 'click #retry': 'retry' } });
  }

  constructor({ retry, message = '' }: FailureOptions) {
    super();
    this.retryWork = retry;
    // Set on the instance and not on the prototype, because the message key differs from one
    // failure to the next.
    this.templateStrings = {
      title: 'ERROR_TITLE',
      message,
      advice: 'PLEASE_TRY_OR_CONTACT_SUPPORT',
      retry: 'RETRY',
    };
  }

  override markup({ title, message, advice, retry }: Record<string, string>): string {
    return pageMarkup({
      title,
      content: `<div role="alert">${message && `<p class="lead">${message}</p>`}<p>${advice}</p></div>`,
      footer: `<button type="button" id="retry" class="btn btn-primary">${retry}</button>`,
    });
  }

  async retry(): Promise<void> {
    // Disabled until the work has settled, so that impatient clicks don't start it twice.
    this.disableButton('#retry');
    await this.retryWork();
    this.enableButton('#retry');
  }
}
