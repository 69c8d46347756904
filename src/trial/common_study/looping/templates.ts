/*
 * Keeps the HTML of the looping review screen, its rows and its buttons, and turns it into
 * template records under one namespace.
 */
import type { TemplateRecord } from '@/core/text/types';

/**
 * A key becomes the record's name as it stands, so renaming one renames the template. Double
 * braces mark values to fill in. The historical row is a plain div, while the current data row is
 * a button that starts with aria-pressed false.
 */
const markup: Record<string, string> = {
  EngineBasedReviewScreen: `<div class="reviewScreen">
    <div class="row headerRow"></div>
    <div class="reviewScreen_Items"><div class="row dataContent"></div></div>
    <hr>
    <div class="row buttonsRow"></div>
    <div class="edit-instructions"></div>
  </div>`,
  EngineBasedReviewScreenContent: '<span class="col-xs-{{ colWidth }}"><bdi>{{ content }}</bdi></span>',
  EngineBasedReviewScreenHistorialDataRow:
    '<div class="row genericDataRowClass loopingHistoricalBackground historicalDataRow_{{ uniqueID }}"></div>',
  EngineBasedReviewScreenDataRow:
    '<button type="button" class="row genericDataRowClass dataRow_{{ uniqueID }}" aria-pressed="false"></button>',
  EngineBasedReviewScreenTextEntryRow: '<div class="row loopingDataRowTextEntry">{{ content }}</div>',
  EnginerBasedButtonTemplate: `<div>
    <button type="button" id="{{ buttonID }}" nextScreen="{{ nextScreen }}"
      class="btn btn-primary loopingButtonRow {{ buttonActionClass }}">{{ buttonText }}</button>
  </div>`,
};

/**
 * Object.entries keeps the order of the markup above.
 */
const templates: TemplateRecord[] = Object.entries(markup).map(([name, template]) => ({
  name,
  namespace: 'Looping',
  template,
}));

export default { templates };
