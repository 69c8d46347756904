/*
 * Adds the grid's markup to the shared templates when imported, under the CUSTOM namespace by
 * which widgets refer to it, as in CUSTOM:FormGroup. It has to be loaded before a widget that
 * names one of these templates is drawn.
 */
import { QV } from '@/application';
import { type TemplateRecord, templates } from '@/core/text';

const markup: Record<string, string> = {
  NumberInput: `<input type="number" id="{{ id }}" name="{{ name }}" min="{{ min }}" max="{{ max }}"
    step="{{ step }}" class="{{ className }} form-control">`,
  FormGroup: '<div class="form-group" data-container></div>',
  MatrixHeaderContainer: `<div class="table-row header" id="headerOne"></div>
    <div class="table-row header" id="headerTwo" style="max-height: 0"></div>`,
  MatrixQuestion: '<div class="matrix-question item">{{ text }}</div>',
  MatrixNumberInputWrapper: `<img src="{{ text }}" alt="" class="image1{{ link }}"
      style="display: block; max-width: 200px; max-height: 100px; margin: auto">
    <label for="{{ link }}" class="matrix-text {{ className }}"></label>`,
};

const records: TemplateRecord[] = Object.entries(markup).map(([name, template]) => ({
  name,
  namespace: 'CUSTOM',
  template,
}));

// Templates that are already there stay, since remove is false.
templates.set(records as any, { add: true, merge: true, remove: false });
// Both names refer to the one collection.
QV.Resources.Templates = templates;
QV.templates = templates;
