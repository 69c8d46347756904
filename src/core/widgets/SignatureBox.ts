import $ from 'jquery';
import SignaturePad, { type PointGroup } from 'signature_pad';
import { getStrings } from '../text';
import { registerWidget, WidgetBase } from './WidgetBase';

const boxes = new WeakMap<Element, SignatureBox>();

/** The widget that a signature-box element belongs to: its `strokes` can be read and set. */
export const signatureBoxOf = (element: Element): SignatureBox | undefined => boxes.get(element);

/**
 * A handwritten signature. The answer only says that there is one; its strokes lie in the open questionnaire's
 * `data.ink`, to be stored with the form.
 */
export class SignatureBox extends WidgetBase {
  private pad?: SignaturePad;
  private readonly resized = new ResizeObserver(() => this.fit());

  static {
    Object.assign(this.prototype, {
      events: { 'change .signature-box': 'respond', 'click .clear-signature': 'clear' },
    });
  }

  protected override async buildHTML(): Promise<string> {
    const clear = await getStrings('CLEAR_SIGNATURE');
    return `<canvas class="signature-box ignore-rtl"></canvas>
      <button type="button" class="btn btn-secondary clear-signature">${clear}</button>`;
  }

  override async render(): Promise<this> {
    await super.render();
    this.pad?.off();
    const canvas = this.el.querySelector('canvas')!;
    this.pad = new SignaturePad(canvas);
    this.pad.addEventListener('endStroke', () => {
      // Kept first: whoever hears of the change may want to read the strokes.
      this.keep(this.pad!.toData());
      $(canvas).trigger('change');
    });
    boxes.set(canvas, this);
    this.fit();
    this.resized.disconnect();
    this.resized.observe(canvas);
    return this;
  }

  get strokes(): PointGroup[] {
    return this.questionnaire.data.ink?.signatureData ?? [];
  }

  set strokes(strokes: PointGroup[]) {
    this.keep(strokes);
    this.pad?.fromData(strokes);
  }

  private keep(strokes: PointGroup[]): void {
    this.questionnaire.data.ink = { signatureData: strokes };
    this.record(strokes.length ? '1' : undefined);
  }

  protected override showAnswer(): void {
    if (this.answer) return;
    delete this.questionnaire.data.ink;
    this.pad?.clear();
  }

  /** Gives the drawing as many points as the screen has, and draws the strokes again. */
  private fit(): void {
    const canvas = this.el.querySelector('canvas');
    if (!canvas || !this.pad) return;
    const ratio = Math.max(window.devicePixelRatio, 1);
    canvas.width = canvas.offsetWidth * ratio;
    canvas.height = canvas.offsetHeight * ratio;
    canvas.getContext('2d')!.scale(ratio, ratio);
    this.pad.fromData(this.strokes);
  }

  override remove(): this {
    this.resized.disconnect();
    this.pad?.off();
    return super.remove();
  }
}

registerWidget('SignatureBox', SignatureBox);
