/*
 * Draws the settings screen and carries out what is tapped there. The study's list is narrowed to
 * the entries that suit the role and name a method of the view. An entry's id becomes the id of
 * its button, which leads a tap back to the entry and so to its method. The fixed buttons below go
 * to another screen, send reports or end practice.
 */
import { QV } from '@/application';
import { isConfirmed } from '../messages/isConfirmed';
import { MessageHelpers } from '../messages/MessageHelpers';
import { COOL } from '../registry';
import { fireTrigger } from '../rules';
import { CurrentContext, isTrainer } from '../session';
import { getStrings } from '../text';
import { PageView, type Texts } from './PageView';
import { backButton, icon, listLink, pageMarkup } from './pageMarkup';
import { registerView } from './registerView';
import { router, type ScreenName } from './router';
import { sendForms } from './sendForms';

interface ToolboxItem {
  id: string;
  toolboxRole: string[];
  /** A method of this view. */
  itemFunction: string;
}

/** The titles of the items that the core has functions for. */
const titles: Record<string, string> = {
  showSetAlarm: 'SET_ALARMS',
  showChangePassword: 'CHANGE_PASSWORD',
  showChangeSecurityQuestion: 'CHANGE_SECRET_QUESTION',
  showSetTimeZone: 'SET_TIMEZONE',
};

const confirmExit = MessageHelpers.confirmDialogCreator({ message: 'TRAINER_EXIT_NOTIFICATION' });

/** What a person can set up: the study's list for the role, then help and information. */
export class ToolboxView extends PageView {
  static {
    // Backbone reads id and events while its constructor runs, before the fields of a subclass are
    // set. On the prototype they are there in time; as plain class fields they would come too
    // late.
    Object.assign(this.prototype, {
      id: 'toolbox-view',
      templateStrings: {
        title: 'SETTINGS',
        back: 'BACK',
        transmit: 'TRANSMIT_REPORTS',
        support: 'SUPPORT',
        about: 'ABOUT',
        exitTrainer: 'TRAINER_EXIT',
      },
      events: {
        'click #toolbox-list .toolbox-item': 'openItem',
        'click #support': 'openSupport',
        'click #about': 'openAbout',
        'click #exit-trainer': 'exitTrainer',
        'click #back': 'back',
        'click #transmit': 'transmit',
      },
    });
  }

  items(): ToolboxItem[] {
    const { role = '' } = CurrentContext();
    // The in operator finds inherited methods too, so a subclass that adds a method makes the
    // matching entry appear without a change here.
    return (QV.StudyDesign.toolboxConfig ?? []).filter(
      ({ toolboxRole, itemFunction }: ToolboxItem) => toolboxRole.includes(role) && itemFunction in this,
    );
  }

  override async markup(texts: Texts): Promise<string> {
    const { title, back, transmit, support, about, exitTrainer } = texts;
    const items = this.items();
    // The names are paired with the items by index in the next step, so the list must not be
    // filtered or sorted in between.
    const names = await getStrings(items.map(({ itemFunction }) => titles[itemFunction]));
    const links = items.map(({ id }, index) => listLink(id, names[index], '', 'toolbox-item'));
    return pageMarkup({
      title,
      content: `<div id="toolbox-list" class="link-list">${links.join('')}</div>
        <div class="link-list">
          ${listLink('support', support)}${listLink('about', about)}
          ${isTrainer() ? listLink('exit-trainer', exitTrainer) : ''}</div>`,
      footer: `${await backButton(back)}
        <button type="button" id="transmit" class="btn">${icon('sync')}${transmit}</button>`,
    });
  }

  override async render(): Promise<this> {
    await this.draw();
    // Fired after drawing, so that a rule finds the finished elements; render settles once the
    // trigger is done.
    await fireTrigger('TOOLBOX:Render', undefined, this);
    return this;
  }

  openItem(event: JQuery.ClickEvent): unknown {
    // currentTarget is the button even when its title or icon was tapped. The list is worked out
    // again, so an entry that no longer suits the role isn't found and the tap does nothing.
    const item = this.items().find(({ id }) => id === event.currentTarget.id);
    return item && (this as any)[item.itemFunction]();
  }

  showSetAlarm(): Promise<void> {
    return router.navigate('set_alarms');
  }

  showChangePassword(): Promise<void> {
    return router.navigate('change_password');
  }

  showChangeSecurityQuestion(): Promise<void> {
    return router.navigate('change_secret_question');
  }

  showSetTimeZone(): Promise<void> {
    return router.navigate('set_time_zone');
  }

  openSupport(): Promise<void> {
    // flash has to come first: navigate takes over the waiting data as soon as it is called.
    return router.flash({ back: 'toolbox' satisfies ScreenName }).navigate('support');
  }

  openAbout(): Promise<void> {
    return router.navigate('about');
  }

  /** Practice ends with an empty device, ready to be set up. */
  async exitTrainer(): Promise<void> {
    if (!(await isConfirmed(confirmExit()))) return;
    // The restart waits for the wipe; otherwise the app could start again on data that is still
    // there.
    await QV.dataAccess.wipe();
    COOL.getClass('Utilities').restartApplication();
  }

  back(): Promise<void> {
    return router.navigate('dashboard');
  }

  transmit(): Promise<void> {
    return sendForms('TOOLBOX:Transmit', this);
  }
}

registerView(ToolboxView);
