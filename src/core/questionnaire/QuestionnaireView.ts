import { QV } from '@/application';
import { Logger } from '../log/Logger';
import { Banner } from '../messages/Banner';
import { Cancelled } from '../messages/DialogView';
import { COOL } from '../registry';
import { fireTrigger } from '../rules';
import { getText } from '../text';
import { iconOf, pageMarkup } from '../views/pageMarkup';
import { router } from '../views/router';
import { AFFIDAVIT } from './affidavit';
import { BaseQuestionnaireView, type QuestionnaireOptions } from './BaseQuestionnaireView';
import { CompletionView } from './CompletionView';
import { startForm } from './formRecord';
import './backOutRule';
import './changePhase';

const logger = new Logger('QuestionnaireView');

/** Set by a branch that has left the diary for the dashboard by itself. */
const LEFT = 'questionnaireToDashboard';

/** A diary on the handheld: one screen at a time between its title and the buttons Back and Next. */
export class QuestionnaireView extends BaseQuestionnaireView {
  declare showCancel: boolean;
  /** From the confirmation until the form is stored: the view stays whole though another one is shown. */
  completing = false;
  /** On the way from one screen to the next: a tap is dropped. */
  moving = false;
  private readonly guard = (event: BeforeUnloadEvent) => {
    if (this.completing || this.answers.length) event.preventDefault();
  };

  static {
    Object.assign(this.prototype, {
      className: 'page questionnaire-page',
      showCancel: true,
      events: { 'click #nextItem': 'next', 'click #prevItem': 'back', 'click #cancelItem': 'cancel' },
    });
  }

  constructor(options: QuestionnaireOptions) {
    super(options);
    this.data.dashboard = startForm(this);
    localStorage.removeItem(LEFT);
    window.addEventListener('beforeunload', this.guard);
  }

  /** Draws the diary and shows its first screen, or the one with the given id. */
  override async render(id?: string): Promise<void> {
    await this.drawFrame();
    const first = await this.firstScreen();
    await this.displayScreen(id ?? first);
    if (id === undefined) this.screenStack.push(first);
    this.delegateEvents();
  }

  /** The id of the screen with which the diary begins. */
  protected async firstScreen(): Promise<string> {
    return this.data.screens[0].id;
  }

  /** Draws what stands around the screens. */
  protected async drawFrame(): Promise<void> {
    this.templateStrings = {
      header: { namespace: this.id, key: this.model.get('displayName') },
      back: 'BACK',
      next: 'NEXT',
      cancel: this.showCancel ? 'CANCEL' : '',
    };
    this.writeToLog();
    await this.buildHTML({ className: this.model.get('className') });
    this.page();
    this.disableButton('#nextItem');
    this.disableButton('#prevItem');
    if (!this.showCancel) this.hideCancelButton();
  }

  override async markup({ header, back, next, cancel, className }: Record<string, string>): Promise<string> {
    return pageMarkup({
      title: header,
      after: `<button type="button" id="cancelItem" class="btn btn-link">${cancel}</button>`,
      content: `<div class="screens ${className ?? ''}"></div>`,
      footer: `<button type="button" id="prevItem" class="btn">${await iconOf('BACK')}${back}</button>
        <button type="button" id="nextItem" class="btn btn-primary">${next}${await iconOf('NEXT')}</button>`,
    });
  }

  writeToLog(): void {
    logger.operational(`Diary "${this.id}" is open`);
  }

  hideCancelButton(): void {
    this.hideElement('#cancelItem');
  }

  protected override screenHolder(): Element {
    return this.el.querySelector('.screens') ?? this.el;
  }

  protected override refreshButtons(): void {
    this.$('#nextItem').prop('disabled', !this.shown?.isComplete());
    this.$('#prevItem').prop('disabled', Boolean(this.currentScreen?.disableBack));
  }

  /** Leaves the current screen forwards, if its answers and the study's rules let the user go on. */
  next(): Promise<void> {
    return this.move(async () => {
      if (!this.shown?.isComplete() || !(await this.shown.validate())) return;
      if (!(await this.mayLeaveScreen('next'))) return;
      const branch = await this.evaluateBranching(this.model.get('branches') ?? [], this.currentScreenId);
      if (this.hasLeft()) return;
      const target = branch?.branchTo ?? this.data.screens[this.screen + 1]?.id;
      if (!target || (target === AFFIDAVIT && !this.affidavit)) return this.complete();
      this.screenStack.push(target);
      await this.displayScreen(target);
    });
  }

  /** Goes back one screen; on the first one, asks whether to leave the diary. */
  back(): Promise<void> {
    return this.move(async () => {
      if (this.currentScreen?.disableBack) return;
      if (this.screenStack.length < 2) return this.backoutHandler();
      if (!(await this.mayLeaveScreen('previous'))) return;
      this.screenStack.pop();
      await this.displayScreen(this.screenStack.at(-1) as string);
    });
  }

  cancel(): Promise<void> {
    return this.move(() => this.backoutHandler());
  }

  /** One step at a time: a second tap is dropped. After a failure the user is back where the step began. */
  private async move(step: () => Promise<void>): Promise<void> {
    if (this.moving) return;
    this.moving = true;
    // What was said about the step before must not seem to be about this one.
    Banner.closeAll();
    const from = this.currentScreenId;
    const stack = [...this.screenStack];
    try {
      await step();
    } catch (error) {
      this.screenStack = stack;
      if (error instanceof Cancelled) return;
      logger.error(`Can't leave the screen "${from}"`, error);
      if (this.currentScreenId !== from) await this.displayScreen(from);
      Banner.show({ text: await getText('PLEASE_TRY_OR_CONTACT_SUPPORT'), type: 'error' });
    } finally {
      this.moving = false;
    }
  }

  private mayLeaveScreen(direction: 'next' | 'previous'): Promise<boolean> {
    const screenId = this.currentScreenId;
    return fireTrigger(`QUESTIONNAIRE:Navigate/${this.id}/${screenId}`, { direction, screenId }, this);
  }

  private hasLeft(): boolean {
    const left = localStorage.getItem(LEFT) === 'true' || router.view() !== this;
    localStorage.removeItem(LEFT);
    return left;
  }

  /** Asks whether to leave without the answers. Rejects when the user stays. */
  async backoutHandler(): Promise<void> {
    const leave = await fireTrigger(`QUESTIONNAIRE:BackOut/${this.id}`, {}, this);
    if (!leave) throw new Cancelled(`The user stays in diary "${this.id}"`);
    await this.goToDashboard();
  }

  private goToDashboard(): Promise<void> {
    return router.flash({ subject: this.subject, visit: this.visit }).navigate('dashboard');
  }

  private async complete(): Promise<void> {
    this.completing = true;
    QV.security.stopQuestionnaireTimeOut();
    const completion = new CompletionView({ questionnaire: this });
    await router.display(completion);
    await completion.finish();
  }

  /** Goes on with a form that could not be completed, at the screen where the user wanted to. */
  async resume(): Promise<void> {
    this.completing = false;
    this.$el.removeAttr('inert');
    this.startTimeOut();
    await router.display(this, undefined, () => this.render(this.currentScreenId));
  }

  /** The form is taken care of, and the diary is over. */
  async close(): Promise<void> {
    this.completing = false;
    this.remove();
    await this.goToDashboard();
  }

  startTimeOut(): void {
    if (!this.model.get('disableTimeout')) QV.security.startQuestionnaireTimeOut();
  }

  /** Takes the view off the page, and ends it unless its form is still to be stored. */
  override remove(): this {
    if (this.completing) {
      this.$el.detach();
      return this;
    }
    window.removeEventListener('beforeunload', this.guard);
    QV.security.stopQuestionnaireTimeOut();
    if (QV.Data.Questionnaire === this) delete QV.Data.Questionnaire;
    for (const question of this.questionViews) question.remove();
    return super.remove();
  }
}

COOL.add('QuestionnaireView', QuestionnaireView);
