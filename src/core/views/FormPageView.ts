import type Backbone from 'backbone';
import { Logger } from '../log/Logger';
import { Banner } from '../messages/Banner';
import { whileBusy } from '../messages/Spinner';
import { security } from '../session';
import { getText } from '../text';
import { PageView } from './PageView';
import { router } from './router';

const logger = new Logger('FormPageView');

/**
 * The events of every such screen. Fields are bound although they are read only when the button is pressed: whoever
 * watches the app's events sees what is typed, too.
 */
export const formEvents = {
  'click #submit': 'onSubmit',
  'input .form-control': 'onFieldInput',
  'change input[type=radio]': 'onFieldInput',
  'change input[type=checkbox]': 'onFieldInput',
};

/** A screen with fields and one button, `#submit`, that takes them. What fails can be tried again as it stands. */
export class FormPageView<M extends Backbone.Model = Backbone.Model> extends PageView<M> {
  private submitting = false;

  static {
    Object.assign(this.prototype, { events: formEvents });
  }

  /** What was wrong with a field no longer holds once it is changed. */
  onFieldInput(event: JQuery.TriggeredEvent): void {
    this.showFieldError(event.target.id);
  }

  /** Takes the fields. A value that can't be accepted is marked and is no failure. */
  protected async submit(): Promise<void> {}

  /** The Enter key in a field counts as a click on the button too. */
  async onSubmit(event?: JQuery.ClickEvent): Promise<void> {
    event?.preventDefault();
    if (this.submitting) return;
    this.submitting = true;
    this.showFormError('');
    Banner.closeAll();
    try {
      // The dashboard signs out whom a sync has deactivated or removed.
      await whileBusy(() => (security.isDeactivated() ? router.navigate('dashboard') : this.submit()));
    } catch (error) {
      logger.error(`${this.constructor.name} can't take its fields`, error);
      this.showFormError(
        await getText('LOCAL_STORAGE_FAILURE'),
        await getText('PLEASE_TRY_OR_CONTACT_SUPPORT'),
      );
    } finally {
      this.submitting = false;
    }
  }

  /** The fields and, under them, room for what concerns the whole form. */
  protected form(fields: string): string {
    return `<form novalidate onsubmit="return false">${fields}
      <div id="form-error" class="notice notice-error" role="alert"></div></form>`;
  }

  protected showFormError(...paragraphs: string[]): void {
    const shown = paragraphs.filter((text) => text !== '').map((text) => `<p>${text}</p>`);
    this.$('#form-error').html(shown.join(''));
  }

  protected value(id: string): string {
    return String(this.$(`#${id}`).val() ?? '');
  }

  /** Marks a field with the text of a key and lets the person go on typing there. */
  protected async refuse(id: string, key: string): Promise<void> {
    this.showFieldError(id, await getText(key));
    this.$(`#${id}`).trigger('focus');
  }
}
