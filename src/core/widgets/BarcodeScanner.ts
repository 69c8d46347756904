import { TextBox } from './TextBox';
import { registerWidget } from './WidgetBase';

/** A barcode's text, typed or put in by a scanner that acts as a keyboard. */
export class BarcodeScanner extends TextBox {
  protected override async buildHTML(): Promise<string> {
    const barcode = `<label class="icon icon-barcode" for="${this.inputId}"></label>`;
    return `<div class="scanner">${barcode}${await super.buildHTML()}</div>`;
  }

  protected override problem(): string {
    const expected = this.model.get('regexToMatch') ?? '';
    const matches = new RegExp(expected).test(this.answer?.get('response') ?? '');
    return matches ? super.problem() : 'INVALID_ENTRY';
  }
}

registerWidget('BarcodeScanner', BarcodeScanner);
