import { QV } from '@/application';
import { TevAutomationView } from './TevAutomationView';

/** A dialog of the tool, made for one opening. While one is open, the control bar is switched off. */
export class TevAutomationDialogView extends TevAutomationView {
  static {
    Object.assign(this.prototype, { className: 'auto-dialog' });
  }

  addDialogToStack(): void {
    this.controller.dialogStack[this.constructor.name] = true;
    this.controller.controlsView.disableControls();
  }

  removeDialogFromStack(): void {
    const { dialogStack, controlsView } = this.controller;
    delete dialogStack[this.constructor.name];
    if (Object.keys(dialogStack).length === 0) controlsView.refreshControls();
  }

  override show(_items?: string[]): void {
    this.addDialogToStack();
    super.show();
  }

  override close(): void {
    this.removeDialogFromStack();
    super.close();
  }

  /** Goes on to another dialog, from which there is no way back to this one. */
  protected replaceBy(next: TevAutomationDialogView, items?: () => string[]): void {
    void next.render().then(() => next.show(items?.()));
    this.close();
  }

  /** The element of a kind that the dialog's markup must hold. */
  protected part<E extends HTMLElement>(selector: string, problem: string): E {
    const element = this.el.querySelector<E>(selector);
    if (!element) throw new Error(problem);
    return element;
  }

  /** Whether the file of a deleted script or state is gone as well; a browser keeps none. */
  protected async isFileGone(remove: (callback: (success: boolean) => void) => unknown): Promise<boolean> {
    const isGone = !QV.Wrapper.isWrapped || (await new Promise<boolean>((resolve) => void remove(resolve)));
    if (!isGone) this.controller.logger.error('Failed to delete file.');
    return isGone;
  }

  /** Offers names to choose from; the buttons that need a choice stay disabled until there is one. */
  protected fillList(list: HTMLSelectElement, names: string[], buttons: string): void {
    this.$(buttons).prop('disabled', true);
    // As text: a name may hold markup.
    list.replaceChildren(...names.map((name) => new Option(name, name)));
    list.selectedIndex = -1;
    list.onchange = () => this.$(buttons).prop('disabled', list.selectedIndex < 0);
  }
}

/** Asks for a name, afresh each time. */
export class NameDialogView extends TevAutomationDialogView {
  private get nameInput(): HTMLInputElement {
    return this.part('input', 'Unable to locate input element');
  }

  get input(): string {
    return this.nameInput.value;
  }

  set input(text: string) {
    this.nameInput.value = text;
  }

  override show(): void {
    this.input = '';
    const { nameInput } = this;
    nameInput.onkeydown = (event) => {
      if (event.key !== 'Enter' || event.isComposing) return;
      // Or the same key press would answer the message that saving may bring up.
      event.preventDefault();
      this.$('#save').trigger('click');
    };
    super.show();
    nameInput.focus();
  }
}

/** The value of a list's chosen entry; an empty name can't be chosen. */
export const chosenIn = (list: HTMLSelectElement): string | undefined => list.value || undefined;

/** By character codes: digits, capitals, "_", small letters. */
export const sorted = (names: string[]): string[] => [...names].sort();
