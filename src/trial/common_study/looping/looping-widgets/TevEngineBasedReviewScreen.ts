/*
 * Draws the entries of one loop as a table and leads the user on to add, edit or delete one. The
 * constructor checks the configuration, fetches the loop's engine and hands it the limit and the
 * fields; each render then rebuilds the markup from the engine's lists. A tap on a row stores that
 * instance's index in `selected`, which decides which buttons are enabled and which instance
 * editing and deleting work on. The entries themselves live in the engine. Before leaving, the
 * button handlers set the engine's current loop number and, for the loop as a whole, the mode in
 * the shared `looping_config`.
 */
import $ from 'jquery';
import { Logger } from '@/core/log/Logger';
import { escapeHtml } from '@/core/text';
import { registerWidget, WidgetBase, type WidgetOptions } from '@/core/widgets/WidgetBase';
import { navigateToScreen } from '@/Tev_Core/common/branching/branchingHelpers';
import { BaseTevEngine } from '@/Tev_Core/common/engines/BaseTevEngine';
import type { LoopingStorageEngine } from '@/Tev_Core/common/engines/LoopingStorageEngine';
import type { LoopInstance } from '@/Tev_Core/common/engines/loopInstance';
import { isScreenshotMode } from '@/Tev_Core/common/utilities/deviceStatusUtils';
import { looping_config } from '../looping-configs/looping_config';
import { checkReviewRecord, type ReviewButton, type ReviewField, type ReviewRecord } from './reviewRecord';
import { compareBy, sortRecord } from './sorting';
import './TevEngineBasedReviewScreen.css';

const logger = new Logger('TevEngineBasedReviewScreen');

const ROW = 'genericDataRowClass';
const SELECTED = 'loopingDataRowSelected';
const DISABLED = 'loopingButtonDisableClass';

/** Puts markup at the end of the one element that a template gives. */
function fill(element: string, content: string): string {
  // The last closing tag belongs to the outermost element, provided that the template has a single
  // root. With '<p><b>x</b></p>' and 'y' the result is '<p><b>x</b>y</p>'.
  const end = element.lastIndexOf('</');
  return element.slice(0, end) + content + element.slice(end);
}

/** Lists the instances of a loop, and leads to the screens on which they are added, edited and deleted. */
export class TevEngineBasedReviewScreen extends WidgetBase {
  /**
   * These template names are fallbacks: a record that names its own template for a part takes
   * precedence.
   */
  static readonly defaultContentTemplate = 'Looping:EngineBasedReviewScreenContent';
  static readonly defaultReviewScreenTemplate = 'Looping:EngineBasedReviewScreen';
  static readonly defaultHistoricalDataRowTemplate = 'Looping:EngineBasedReviewScreenHistorialDataRow';
  static readonly defaultDataRowTextEntryTemplate = 'Looping:EngineBasedReviewScreenTextEntryRow';
  static readonly defaultDataRowTemplate = 'Looping:EngineBasedReviewScreenDataRow';
  static readonly defaultButtonRowTemplate = 'Looping:EnginerBasedButtonTemplate';

  private readonly config: ReviewRecord;
  private readonly engine: LoopingStorageEngine;
  private readonly columns: ReviewField[];
  private titles: string[] = [];
  private entryText = '';
  /** The position of the selected instance in the engine's list. */
  private selected: number | null = null;
  /**
   * True from the start of a navigation until it has succeeded or failed; `press` ignores taps
   * meanwhile.
   */
  private isLeaving = false;

  constructor(options: WidgetOptions) {
    super(options);
    this.config = this.model.attributes as ReviewRecord;
    // Must come before the engine is touched, so that a faulty record throws before any shared
    // state has changed.
    checkReviewRecord(this.config);
    const { uniqueLoopIG, engineClass, numMaxLoops, fields } = this.config;
    looping_config.UNIQUE_ID = uniqueLoopIG;
    this.engine = BaseTevEngine.getInstance<LoopingStorageEngine>(engineClass, uniqueLoopIG)!;
    this.engine.setNumMaxLoops(numMaxLoops);
    this.engine.setFields(fields);
    // The position in this list links a column to its title in `titles`, so both must keep the
    // same order.
    this.columns = fields.filter(({ consideredForReviewScreen }) => consideredForReviewScreen === true);
    this.attachClickEventHandlerToReviewScreenButtons();
  }

  override async render(): Promise<this> {
    this.$el.empty();
    this.setCompleted();
    // The order matters: the frame supplies the elements that the later steps fill, and the header
    // sets `titles`, which counter cells in the rows read.
    await this.buildReviewHTML();
    await this.buildHeaderHTML();
    await this.sortItems();
    await this.buildButtonsRow();
    this.place();
    this.$el.trigger('create');
    this.delegateEvents();
    return this;
  }

  async buildReviewHTML(): Promise<void> {
    const { reviewTemplate = TevEngineBasedReviewScreen.defaultReviewScreenTemplate } = this.config;
    this.$el.append(this.renderTemplate(reviewTemplate));
  }

  async buildHeaderHTML(): Promise<void> {
    // The check in the constructor has made sure that a field shown here has a string as its text.
    this.titles = await this.translate(this.columns.map(({ text }) => text!));
    this.$('.headerRow').html(this.titles.map((title) => this.cell(title)).join(''));
  }

  /** All columns are equally wide, in twelfths of the row. */
  calculateReviewScreenHeaderWidth(): number | undefined {
    // Three columns get 4 twelfths each, and five get 2.4. Beyond twelve there is no width to
    // share out, and `cell` falls back to 1.
    return this.columns.length > 12 ? undefined : 12 / this.columns.length;
  }

  private cell(content: string): string {
    const { contentTemplate = TevEngineBasedReviewScreen.defaultContentTemplate } = this.config;
    return this.renderTemplate(contentTemplate, {
      colWidth: this.calculateReviewScreenHeaderWidth() ?? 1,
      content,
    });
  }

  private async translate(keys: string[]): Promise<string[]> {
    return (await this.i18n({ translatedTextStrings: keys })).translatedTextStrings;
  }

  /** Draws the rows in their order, in one go, and the line of text below them. */
  async sortItems(): Promise<void> {
    // Samples come first, and the sort is stable, so a sample stays ahead of an entry with equal
    // sort values.
    const instances = [...this.engine.getHistoricalData(), ...this.engine.getLoopingObjArr()];
    const { sortObjArr, dataRowTextEntryTemplate } = this.config;
    // Sort records carry just an id and values, so this map leads back to the instance. Ids must
    // be unique across samples and entries; of two equal ones the later would be drawn twice.
    const byId = new Map(instances.map((instance) => [instance.uniqueIDForView, instance]));
    const sorted = instances
      .map((instance) => sortRecord(instance, sortObjArr))
      .sort(this.compareForSorting(sortObjArr))
      .map(({ id }) => byId.get(id)!);
    this.$('.dataContent').html(
      sorted.map((instance, position) => this.row(instance, position + 1)).join(''),
    );
    // Samples from the historical data get no handler, which is why they can't be selected.
    for (const { uniqueIDForView } of this.engine.getLoopingObjArr()) {
      this.attachClickEventHandlerToDataRows(uniqueIDForView);
    }
    const template = dataRowTextEntryTemplate ?? TevEngineBasedReviewScreen.defaultDataRowTextEntryTemplate;
    // This appends rather than replaces, so it counts on the fresh frame that `buildReviewHTML`
    // has drawn.
    this.$('.reviewScreen_Items').append(
      this.renderTemplate(template, { content: await this.guidance(instances.length) }),
    );
  }

  compareForSorting(keys: ReviewRecord['sortObjArr']) {
    return compareBy(keys);
  }

  private async guidance(count: number): Promise<string> {
    const { noEntryText, entryText } = this.config;
    const [none, some] = await Promise.all([this.text(noEntryText), this.text(entryText)]);
    // Kept for the row handler, which puts this text back when a selection is undone.
    this.entryText = some;
    if (isScreenshotMode()) return `${some}<br><br>${none}`;
    // The count includes samples. With two samples and no entry of the user's own, neither text
    // fits and the line holds just a space.
    if (count === 0) return none;
    return this.engine.getNumLoopingItems() ? some : '&nbsp;';
  }

  private row(instance: LoopInstance, number: number): string {
    const {
      historicalDataRowTemplate = TevEngineBasedReviewScreen.defaultHistoricalDataRowTemplate,
      dataRowTemplate = TevEngineBasedReviewScreen.defaultDataRowTemplate,
    } = this.config;
    const { historical, uniqueIDForView } = instance;
    const contents = historical ? historicalContents(instance) : this.contents(instance, number);
    const template = historical ? historicalDataRowTemplate : dataRowTemplate;
    // The row template knows nothing of the columns; the cells are added inside its root element.
    return fill(
      this.renderTemplate(template, { uniqueID: uniqueIDForView }),
      contents.map((content) => this.cell(content)).join(''),
    );
  }

  private contents({ uniqueIDForView }: LoopInstance, number: number): string[] {
    return this.columns.map(({ questionID, dataType, configFunc, autoCounter }, position) => {
      // The number is the row's place after sorting, samples included, so it can change when
      // entries are added or deleted.
      if (autoCounter) return `${this.titles[position]} ${number}`;
      const value = this.engine.getDisplayValueByUniqueIDForView(questionID, uniqueIDForView);
      // The function's result goes into the page as markup, so a function that shows typed text
      // has to escape it itself.
      if (configFunc) return configFunc(value);
      return dataType === 'value' ? escapeHtml(value) : (value ?? '');
    });
  }

  async buildButtonsRow(): Promise<void> {
    const { buttons, buttonRowTemplate = TevEngineBasedReviewScreen.defaultButtonRowTemplate } = this.config;
    const texts = await this.translate(buttons.map(({ text }) => text));
    const markup = buttons.map(({ id, nextScreen = '', makeAlwaysVisible }, position) =>
      this.renderTemplate(buttonRowTemplate, {
        buttonID: id,
        buttonText: texts[position],
        nextScreen,
        buttonActionClass: makeAlwaysVisible ? '' : DISABLED,
      }),
    );
    this.$('.buttonsRow').html(markup.join(''));
    // The class came with the markup, but it takes the property to stop a button from reacting to
    // clicks.
    this.$(`.${DISABLED}`).prop('disabled', true);
  }

  /** Lets a tap on an instance's row select it, or the selected one be selected no more. */
  attachClickEventHandlerToDataRows(id: string): void {
    // Removing the namespaced handler first keeps a repeated call from binding two, which would
    // select and at once deselect the row.
    this.$(`.dataRow_${id}`)
      .off('click.reviewRow')
      .on('click.reviewRow', ({ currentTarget }) => {
        // Has to be read before the classes are cleared, or a second tap could never undo the
        // selection.
        const isSelected = $(currentTarget).hasClass(SELECTED);
        this.removeSelectedClassFromAllDataRows();
        if (!isSelected) $(currentTarget).addClass(SELECTED).attr('aria-pressed', 'true');
        // Looked up by id, since the row's place in the sorted table is not the index in the
        // engine's list.
        this.selected = isSelected ? null : this.engine.findLoopIndexByUniqueIDForView(id);
        this.$('.loopingDataRowTextEntry').html(isSelected ? this.entryText : '');
        this.evaluateButtonDisability();
      });
  }

  removeSelectedClassFromAllDataRows(): void {
    // Searches the whole document, not just this widget's element.
    $(`.${ROW}.${SELECTED}`).removeClass(SELECTED).attr('aria-pressed', 'false');
  }

  evaluateButtonDisability(): void {
    for (const { id, makeAlwaysVisible } of this.config.buttons) {
      const isDisabled = this.selected === null && !makeAlwaysVisible;
      this.$(`#${id}`).toggleClass(DISABLED, isDisabled).prop('disabled', isDisabled);
    }
  }

  attachClickEventHandlerToReviewScreenButtons(): void {
    // The keys are selectors, so button ids must differ; with two equal ids the later button's
    // handler would win.
    this.events = Object.fromEntries(
      this.config.buttons.map((button) => [`click #${button.id}`, () => this.press(button)]),
    );
  }

  /** A second tap on the way to another screen would add or delete once more. */
  private press({ clickEventHandler: handler }: ReviewButton): void {
    if (this.isLeaving) return;
    // A name calls the method of that name here; a function runs with the widget as its `this`.
    if (typeof handler === 'string') this[handler]();
    else handler.call(this);
  }

  private leaveFor(screenId: string): void {
    // Set before the navigation begins, so that a tap in the same instant is already ignored. A
    // failed navigation is logged and the buttons work again.
    this.isLeaving = true;
    navigateToScreen(screenId)
      .catch((error) => logger.error(`Can't show the screen "${screenId}"`, error))
      .finally(() => {
        this.isLeaving = false;
      });
  }

  addButtonFunc(): void {
    const { maxLoopScreen, addNextScreen } = this.config;
    // At the limit nothing is added; without a `maxLoopScreen` the tap has no effect.
    if (this.engine.checkIfMaxLoopExceeded()) {
      if (maxLoopScreen) this.leaveFor(maxLoopScreen);
      return;
    }
    looping_config.IN_ADD_MODE = true;
    this.engine.clearAllLoopingScreensAnswersModel();
    this.engine.addNewStorageObject();
    // The last index is that of the new instance only once it has been added, so this can't move
    // above `addNewStorageObject`.
    this.engine.setCurrentLoopNumber(this.engine.getLastIndexInLooping());
    this.leaveFor(addNextScreen);
  }

  editButtonFunc(): void {
    if (this.selected === null) return;
    looping_config.IN_ADD_MODE = false;
    // The two engine calls that follow take no index, so the current loop number must be set
    // first.
    this.engine.setCurrentLoopNumber(this.selected);
    this.engine.updateAllLoopingScreensAnswersModelOnEdit();
    this.engine.updatePreviousValue();
    this.leaveFor(this.config.editNextScreen);
  }

  deleteButtonFunc(): void {
    if (this.selected === null) return;
    looping_config.IN_ADD_MODE = false;
    this.engine.setCurrentLoopNumber(this.selected);
    // With a screen for confirming, nothing is deleted here: the instance stays in the engine and
    // its number is passed on as the current one.
    if (this.config.deleteNextScreen) {
      this.leaveFor(this.config.deleteNextScreen);
      return;
    }
    // The id has to be looked up while the instance still exists, since after the deletion the
    // index no longer stands for it.
    $(`.dataRow_${this.engine.getUniqueIDForViewUsingLoopIndex(this.selected)}`).remove();
    this.engine.deleteALoopInstance(this.selected);
    this.selected = null;
    this.engine.clearAllLoopingScreensAnswersModel();
  }

  /** The user may always go on from here. */
  setCompleted(): void {
    this.completed = true;
  }
}

/**
 * Samples bring their own display values, so the engine isn't asked. Cells follow the order of the
 * instance's questions, which has to match that of the columns.
 */
const historicalContents = ({ questionObjs }: LoopInstance): string[] =>
  questionObjs
    .filter(({ consideredForReviewScreen }) => consideredForReviewScreen)
    .map(({ dataType, displayValue }) =>
      dataType === 'value' ? escapeHtml(displayValue) : (displayValue ?? ''),
    );

registerWidget('TevEngineBasedReviewScreen', TevEngineBasedReviewScreen);
