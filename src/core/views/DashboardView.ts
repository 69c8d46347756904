import type Backbone from 'backbone';
import { QV } from '@/application';
import { Logger } from '../log/Logger';
import { Banner } from '../messages/Banner';
import { isConfirmed } from '../messages/isConfirmed';
import { MessageHelpers } from '../messages/MessageHelpers';
import { whileBusy } from '../messages/Spinner';
import { openQuestionnaire } from '../questionnaire/openQuestionnaire';
import { fireTrigger } from '../rules';
import { callAt, nextAvailabilityChange, schedule } from '../schedule';
import { CurrentContext, findRole, security } from '../session';
import { escapeHtml, getText } from '../text';
import { queueEvents } from '../transmit';
import { withinTime } from '../withinTime';
import { PageView, type Texts } from './PageView';
import { icon, iconOf, listLink, pageMarkup } from './pageMarkup';
import { registerView } from './registerView';
import { router } from './router';
import { countUnsent, sendForms } from './sendForms';

const logger = new Logger('DashboardView');

/** seconds for which the list of diaries waits for the rules of the opening */
const LONGEST_OPENING = 1;

const confirmLogout = MessageHelpers.confirmDialogCreator({ message: 'LOGOUT_CONFIRM', ok: 'LOGOUT' });

/** The signed-in person's home: what is due now, and the ways to send, to set up and to leave. */
export class DashboardView extends PageView {
  /** The language in which the screen stands, once it is opened. */
  private drawnIn?: string;
  /** Drawing the list waits for rules, which may ask for it again: only the newest drawing goes on. */
  private drawing = 0;
  private stopAwaiting?: () => void;
  private readonly refresh = () => {
    if (document.visibilityState !== 'visible' || !this.el.isConnected) return;
    this.drawList().catch((error) => logger.error("The list can't be drawn anew", error));
  };

  static {
    Object.assign(this.prototype, {
      id: 'dashboard-view',
      templateStrings: {
        title: 'APPLICATION_HEADER',
        settings: 'SETTINGS',
        logout: 'LOGOUT',
        transmit: 'TRANSMIT_REPORTS',
        stored: 'STORED_REPORTS',
        noneTitle: 'NO_DIARIES_TITLE',
      },
      events: {
        'click #questionnairesList .list-link': 'openDiary',
        'click #application-toolbox': 'openToolbox',
        'click #transmit': 'transmit',
        'click #logout': 'logout',
      },
    });
  }

  override async markup(texts: Texts): Promise<string> {
    return pageMarkup({
      title: texts.title,
      after: `<button type="button" id="application-toolbox" class="btn btn-link" aria-label="${escapeHtml(texts.settings)}">
          ${await iconOf('GEAR')}</button>
        <div id="timeTravel" class="ignore-rtl"><span class="ui-title"></span></div>`,
      content: `<div id="questionnairesList" class="link-list"></div>
        <div id="no-diaries" class="empty-state" role="status" hidden>
          ${icon('check')}<h2>${texts.noneTitle}</h2><p></p>
        </div>
        <p id="stored-reports" class="notice" hidden>${texts.stored} <strong></strong></p>`,
      footer: `<button type="button" id="logout" class="btn">${await iconOf('LOGOUT')}${texts.logout}</button>
        <button type="button" id="transmit" class="btn">${icon('sync')}${texts.transmit}</button>`,
    });
  }

  /** Draws the screen the first time and in another language, else its list of diaries alone. */
  override async render(): Promise<this> {
    const isOpening = !this.drawnIn;
    if (isOpening && security.isDeactivated()) {
      await this.signOutDeactivated();
      return this;
    }
    QV.Data.Questionnaire = this;
    const { langLoc } = CurrentContext();
    if (this.drawnIn !== langLoc) {
      this.drawnIn = langLoc;
      await this.draw({ title: await this.title() });
    }
    if (isOpening) {
      await this.runOpeningRules();
      document.addEventListener('visibilitychange', this.refresh);
      this.listenTo(queueEvents, 'left', this.showUnsent);
    }
    await this.drawList();
    return this;
  }

  /** Rules may ask the service. Where that takes long the list comes first, and is drawn anew after them. */
  private async runOpeningRules(): Promise<void> {
    const rules = fireTrigger('DASHBOARD:Open', undefined, this);
    await withinTime(LONGEST_OPENING, rules).catch(() => void rules.then(this.refresh));
  }

  private async title(): Promise<string> {
    const role = findRole(CurrentContext().role);
    return getText(role?.get('text')?.header ?? 'APPLICATION_HEADER');
  }

  /** Whoever has left the study is told so in place of an empty list. */
  private whyNone(): Promise<string> {
    const hasEnded = schedule.subject?.get('phase') === QV.StudyDesign.terminationPhase;
    const ended = findRole(CurrentContext().role)?.get('text')?.deactivated ?? 'DEACTIVATED_LABEL';
    return getText(hasEnded ? ended : 'SCHED_NO_DIARIES_AVAILABLE');
  }

  async drawList(): Promise<void> {
    const mine = ++this.drawing;
    const due = await schedule.availableDiaries();
    const reason = await this.whyNone();
    if (mine !== this.drawing) return;
    this.$('#questionnairesList').empty();
    this.$('#no-diaries p').html(reason);
    this.$('#no-diaries').prop('hidden', due.length > 0);
    for (const item of due) {
      await this.addDiary(item);
      if (mine !== this.drawing) return;
    }
    await this.showUnsent();
    if (mine !== this.drawing) return;
    this.awaitChange();
    await fireTrigger('DASHBOARD:Rendered', undefined, this);
  }

  /** A diary comes and goes by the clock, also while somebody looks at the list. */
  private awaitChange(): void {
    const next = nextAvailabilityChange([...schedule.changeTimes, '24:00']);
    this.stopAwaiting?.();
    if (next) this.stopAwaiting = callAt(Date.now() + next.getTime() - new Date().getTime(), this.refresh);
  }

  private async addDiary(item: Backbone.Model): Promise<void> {
    const { id } = item.get('target');
    const questionnaire = QV.StudyDesign.questionnaires.get(id);
    const name = await getText({ namespace: id, key: questionnaire?.get('displayName') });
    this.$('#questionnairesList').append(listLink(id, name, icon('form')));
    await fireTrigger('DASHBOARD:AddedToDashboard', undefined, this);
  }

  async showUnsent(): Promise<void> {
    const count = await countUnsent();
    this.$('#stored-reports')
      .prop('hidden', count === 0)
      .find('strong')
      .text(count);
  }

  /** A diary whose time has passed since the list was drawn is not opened any more. */
  async openDiary(event: JQuery.ClickEvent): Promise<void> {
    const { id } = event.currentTarget;
    await whileBusy(async () => {
      const item = (await schedule.availableDiaries()).find((due) => due.get('target').id === id);
      await (item ? openQuestionnaire(id, item) : this.drawList());
    }).catch(() => router.fail(() => router.navigate('dashboard')));
  }

  openToolbox(): Promise<void> {
    return router.navigate('toolbox');
  }

  async transmit(): Promise<void> {
    await sendForms('DASHBOARD:Transmit', this);
    await this.drawList();
  }

  async logout(): Promise<void> {
    if (!(await isConfirmed(confirmLogout()))) return;
    security.logout();
    await router.navigate('login');
  }

  private async signOutDeactivated(): Promise<void> {
    security.logout();
    await router.navigate('login');
    Banner.show({ text: await getText('DEACTIVATED_LABEL'), type: 'warning', stays: true });
  }

  override remove(): this {
    this.drawing++;
    this.stopAwaiting?.();
    document.removeEventListener('visibilitychange', this.refresh);
    if (QV.Data.Questionnaire === this) delete QV.Data.Questionnaire;
    return super.remove();
  }
}

registerView(DashboardView);
