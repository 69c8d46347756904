/*
 * Builds the markup of the tool's control bar, its dialogs and one toolbox item as template
 * records in the "Tev" namespace. Small helpers produce buttons, lists and inputs, and `dialog`
 * sets them in a shared frame of title, message, body and button row. All of it is put together
 * once, when the module loads; the `{{ }}` slots stay in the strings until a view renders and
 * fills them with its texts. The element ids are the contract with the views, which bind their
 * clicks and find their elements by them.
 */
import type { TemplateRecord } from '@/core/text/types';
import { icon } from '@/core/views/pageMarkup';

const template = (name: string, markup: string): TemplateRecord => ({
  name,
  namespace: 'Tev',
  template: markup,
});

/**
 * `type="button"` keeps a click from submitting a form that may surround the button. `content` is
 * placed as markup, so it can be an icon or a `{{ }}` slot.
 */
const button = (id: string, content: string, attributes = ''): string =>
  `<button type="button" id="${id}" class="btn" ${attributes}>${content}</button>`;

/** A button without words; the tool's own texts are in English only. */
const iconButton = (id: string, name: string, label: string): string =>
  button(id, icon(name), `aria-label="${label}" title="${label}"`);

/** A button whose text is the one of its own name. */
const textButton = (id: string, text = id): string => button(id, `{{ ${text} }}`);

/**
 * Adds the slot `{{ cancel }}`, so a view whose dialog uses this button has to supply a `cancel`
 * text.
 */
const cancel = textButton('cancel');

/**
 * `label` is the name of a slot, not the text itself: 'languageSelect' gives `{{ languageSelect
 * }}`. Views with a single list find it by its tag; the play dialog has two and needs their ids.
 */
const list = (id = 'items', label = 'message'): string =>
  `<select id="${id}" class="auto-select" size="10" aria-label="{{ ${label} }}"></select>`;

/**
 * Has no id, since NameDialogView looks for the first `input` in the dialog. The placeholder is
 * literal text and also serves as the accessible name.
 */
const nameInput = (placeholder: string): string =>
  `<input type="text" class="form-control" placeholder="${placeholder}" aria-label="${placeholder}" autocomplete="off">`;

const fileInput =
  '<input type="file" id="file" name="file" class="form-control" aria-label="{{ message }}" multiple>';

/**
 * Every dialog made here needs a `title` and a `message` among its view's texts. The buttons
 * appear in the order in which they are passed.
 */
const dialog = (name: string, body: string, ...buttons: string[]): TemplateRecord =>
  template(
    name,
    `<h2 class="auto-title">{{ title }}</h2>
    <p class="auto-message">{{ message }}</p>
    ${body}
    <div class="auto-dialog-buttons">${buttons.join('')}</div>`,
  );

/**
 * Holds the buttons of every mode at once; refreshControls in the bar's view then hides those that
 * don't fit. Renaming an id here means changing the event map and the selectors there too.
 */
const controls = `
  <input type="checkbox" id="auto-hide-toggle" class="auto-hide-controls__checkbox" aria-label="Collapse">
  <div id="auto-title">{{ titleText }}</div>
  <div id="auto-buttons">
    ${iconButton('play-pause', 'play', 'Play or pause')}
    ${iconButton('step-forward', 'step', 'Step forward')}
    ${iconButton('stop', 'stop', 'Stop')}
    ${iconButton('record', 'record', 'Record')}
    ${iconButton('import', 'import', 'Import')}
    ${iconButton('share', 'share', 'Share')}
    ${iconButton('save-to-file', 'export', 'Save to file')}
    ${iconButton('capture-screenshot', 'camera', 'Capture screenshot')}
    ${iconButton('state-action', 'disk', 'App state')}
    <div id="auto-state-indicator" class="icon"></div>
  </div>
  <div id="day-text"></div>
  <div id="auto-state"><span id="info-text" role="status"></span>${button('skip-step', 'Try Skip')}</div>
  <label for="auto-hide-toggle" class="auto-hide-controls__button" aria-hidden="true">
    <span class="auto-hide-controls__up">▲▲▲</span><span class="auto-hide-controls__down">▼▼▼</span>
  </label>`;

/**
 * These button sets are plain strings, so several dialogs can share them; each view renders its
 * own copy.
 */
const chooser = [textButton('script'), textButton('state'), cancel];
const deleteButton = iconButton('delete', 'trash', 'Delete');
/**
 * The id is `submit` while the slot is `{{ save }}`. Sharing uses the same id, so one event map in
 * the select dialog's base class serves both kinds of export.
 */
const download = [textButton('submit', 'save'), cancel];
const share = [iconButton('submit', 'share', 'Share'), cancel];
const importing = [textButton('load', 'importText'), cancel];

/**
 * Views ask for these by namespace and name, for example 'Tev:automationControlsTemplate', so a
 * name changed here must change in its view as well.
 */
export const automationTemplates_Common: TemplateRecord[] = [
  template('automationControlsTemplate', controls),
  dialog('automationSaveScriptTemplate', nameInput('Script name'), textButton('save'), textButton('discard')),
  dialog(
    'automationPlayScriptTemplate',
    `${list('scripts')}<p class="auto-message">{{ languageSelect }}</p>${list('languages', 'languageSelect')}`,
    iconButton('play', 'play', 'Play'),
    deleteButton,
    cancel,
  ),
  dialog('automationImportActionTemplate', '', ...chooser),
  dialog('automationImportScriptTemplate', fileInput, ...importing),
  dialog('automationImportStateTemplate', fileInput, ...importing),
  dialog('automationExportActionTemplate', '', ...chooser),
  dialog('automationExportScriptShareTemplate', list(), ...share),
  dialog('automationExportScriptDownloadTemplate', list(), ...download),
  dialog('automationExportStateShareTemplate', list(), ...share),
  dialog('automationExportStateDownloadTemplate', list(), ...download),
  dialog('automationStateActionTemplate', '', textButton('load'), textButton('save'), cancel),
  dialog('automationSaveStateTemplate', nameInput('State name'), textButton('save'), cancel),
  dialog('automationLoadStateTemplate', list(), iconButton('load', 'undo', 'Load'), deleteButton, cancel),
];

/** The toolbox's item that brings the control bar up. */
export const automationTemplates_HH: TemplateRecord[] = [
  template(
    'toolboxMenuToggleAutomationButton',
    `<button type="button" class="list-link" id="toggleAutomationControls">
      <span class="title">{{ toggleAutomation }}</span>${icon('chevron icon-mirrored')}</button>`,
  ),
];
