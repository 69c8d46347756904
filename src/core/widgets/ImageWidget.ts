/*
 * Shows a picture document inside an object element and records the id of the path that is tapped.
 * The paths belong to the embedded document, so listeners are attached and the answer is marked
 * once its load event has fired.
 */
import { attributeMarkup } from './TextBox';
import { registerWidget, WidgetBase } from './WidgetBase';

/** A part of a picture, chosen by a tap on it. The picture is a document of its own; its parts have ids. */
export class ImageWidget extends WidgetBase {
  protected override buildHTML(): string {
    const attributes = { class: 'imageSvg', type: 'image/svg+xml', data: this.model.get('image') };
    return `<object ${attributeMarkup(attributes)}></object>`;
  }

  private get picture(): Document | null {
    // Null before the object is drawn, and also when the browser withholds a document of another
    // origin.
    return this.el.querySelector('object')?.contentDocument ?? null;
  }

  override async render(): Promise<this> {
    await super.render();
    this.$('object').on('load', () => {
      for (const path of this.picture!.querySelectorAll('path[id]')) {
        path.addEventListener('click', (event) => void this.respond(event as any));
      }
      // A call made before the load finds no paths to mark.
      this.showAnswer();
    });
    return this;
  }

  protected override showAnswer(): void {
    const chosen = this.answer?.get('response');
    for (const path of this.picture?.querySelectorAll('path[id]') ?? []) {
      path.classList.toggle('selected', path.id === chosen);
    }
  }

  override respond(event: JQuery.TriggeredEvent): Promise<void> {
    this.record((event.target as Element).id);
    return super.respond(event);
  }
}

registerWidget('ImageWidget', ImageWidget);
