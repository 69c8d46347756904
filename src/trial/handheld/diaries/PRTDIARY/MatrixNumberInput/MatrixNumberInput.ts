/*
 * Draws a grid in which each cell is a question of its own with a small numeric box. The
 * constructor keeps the configured rows and cells; render turns them into question records on the
 * model before the base class draws. renderQuestions then places the cell views, moving cells
 * without text into the row before, and finally names the inputs for screen readers. Records,
 * views and names rely on one order: row by row, and by column within a row.
 */
import type { QuestionRecord } from '@/core/questionnaire/types';
import { Matrix } from '@/core/widgets/Matrix';
import { registerWidget, type WidgetOptions } from '@/core/widgets/WidgetBase';
import './MatrixNumberInput.css';

interface Row {
  /** Shown in the row's first cell. */
  text: string;
  /**
   * Applies to each cell of the row, and counts as false when left out.
   */
  localOnly?: boolean;
}

interface Cell {
  /**
   * Also serves as the id of the cell's question and the stem of its widget's id, so it must be
   * unique on the screen.
   */
  IT: string;
  /**
   * Handed on to the cell's widget as it is, without being called here.
   */
  min: number | (() => Promise<number>);
  max: number | (() => Promise<number>);
  step: number;
  maxLength: number;
  allowedKeyRegex: string | RegExp;
}

interface TemplateNames {
  questionTemplate: string;
  container: string;
  wrapper: string;
}

/** A number that is entered in parts: each cell of the grid is a small text box with an answer of its own. */
export class MatrixNumberInput extends Matrix {
  readonly matrixHeaders: Array<{ text: string }>;
  readonly questions: Row[];
  readonly matrixAnswers: Cell[][];
  readonly templates: TemplateNames;

  static {
    // Put on the prototype so that it is there while the base constructor runs; a class field
    // would be set only after super returns.
    Object.assign(this.prototype, { className: 'matrix-number' });
  }

  get questionTemplate(): string {
    return 'DEFAULT:MatrixQuestion';
  }

  get rowContainer(): string {
    return 'CUSTOM:MatrixRowContainer';
  }

  get wrapper(): string {
    return 'CUSTOM:FormGroup';
  }

  get questionLabel(): string {
    return 'CUSTOM:NumberInput';
  }

  constructor(options: WidgetOptions) {
    super(options);
    this.matrixHeaders = this.model.get('matrixHeaders');
    // Kept here because render overwrites the model's questions with one record per cell.
    this.questions = this.model.get('questions');
    this.matrixAnswers = this.model.get('matrixAnswers');
    this.templates = this.setTemplates();
  }

  setTemplates(): TemplateNames {
    const templates = this.model.get('templates') ?? {};
    // An empty name is replaced like a missing one. If the model has a templates object, the
    // defaults are written into that same object.
    templates.questionTemplate ||= this.questionTemplate;
    templates.container ||= this.rowContainer;
    templates.wrapper ||= this.wrapper;
    return templates;
  }

  override render(): Promise<this> {
    // Built anew from the kept rows, so that a repeated draw does not take the records of the last
    // one for rows.
    this.model.set('questions', this.buildModels());
    return super.render();
  }

  buildModels(): QuestionRecord[] {
    // Each row needs its own list in matrixAnswers, or map fails. Two rows of two cells give the
    // order (0,0), (0,1), (1,0), (1,1).
    return this.questions.flatMap((question, row) =>
      this.matrixAnswers[row].map((answer, column) => this.buildConfig(question, answer, row, column)),
    );
  }

  /** One after another, since a cell without text goes into the row before it. */
  override async renderQuestions(): Promise<void> {
    const classes = this.model.get('className').trim().split(/\s+/);
    // The container must carry all the classes at once: 'TEMPERATURE grid' is looked up as
    // .TEMPERATURE.grid.container-fluid.
    const container = this.$([...classes, 'container-fluid'].map((name) => `.${name}`).join(''));
    let previous = container;
    for (const view of this.questionViews) {
      await view.render(container[0]);
      const row = this.$(`#${view.id}`);
      const text = row.find('.matrix-question');
      if (text.length) {
        text.first().addClass('col0');
      } else {
        row.css({ 'background-color': previous.css('background-color'), 'border-bottom': 'none' });
        // Prepending puts the cell in front of the text and input already there: with the tenths
        // first and the whole degrees second, the line reads whole, comma, tenths.
        previous.prepend(row);
      }
      // The row just placed becomes the target even when it is nested itself, so a third cell
      // without text would go inside the second and show before it.
      previous = row;
    }
    await this.nameCells();
  }

  /** The headers don't show, but tell a reader which part of the number a cell takes. */
  private async nameCells(): Promise<void> {
    const names = await Promise.all(this.matrixHeaders.map(({ text }) => this.text(text)));
    // Repeats the order of buildModels: two rows of two cells give [0, 1, 0, 1], so the third view
    // takes the first header again.
    const columns = this.matrixAnswers.flatMap((row) => row.map((_, column) => column));
    this.questionViews.forEach((view, position) => {
      const name = names[columns[position]];
      // aria-labelledby would win over aria-label, so it has to go first. A cell without a header
      // keeps the label it had.
      if (name) view.$('input').removeAttr('aria-labelledby').attr('aria-label', name);
    });
  }

  /**
   * Only the first column gets the row's text. renderQuestions tells by the absent text element
   * which cells to move, so giving text to a later column would put that cell on a row of its own.
   */
  buildConfig(question: Row, answer: Cell, row: number, col: number): QuestionRecord {
    const { IT, min, max, step, allowedKeyRegex, maxLength } = answer;
    const { questionTemplate, container, wrapper } = this.templates;
    return {
      id: IT,
      IT,
      IG: this.getQuestion().model.get('IG'),
      text: col === 0 ? question.text : [],
      className: `row${row} column${col} table-row`,
      templates: { question: questionTemplate },
      mandatory: false,
      localOnly: question.localOnly ?? false,
      widget: {
        id: `${IT}_WIDGET`,
        type: 'WeightDiary_NumericTextBox',
        min,
        max,
        step,
        allowedKeyRegex,
        maxLength,
        templates: { container, wrapper },
      },
    };
  }
}

registerWidget('MatrixNumberInput', MatrixNumberInput);
