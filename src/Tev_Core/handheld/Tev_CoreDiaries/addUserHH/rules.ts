import { QV } from '@/application';
import { MessageRepo, whileBusy } from '@/core/messages';
import type { BaseQuestionnaireView } from '@/core/questionnaire/BaseQuestionnaireView';
import { COOL } from '@/core/registry';
import type { StudyDesignFragment } from '@/core/StudyDesign';
import { Users } from '@/core/storage/models/User';
import { Utilities } from '@/core/Utilities';
import { roleOf } from '@/core/widgets/RoleSelectWidget';
import { LONGEST_WAIT, withinTime } from '@/core/withinTime';

const PASSWORD_WIDGETS = ['ConfirmationTextBox', 'TempPasswordTextBox'];

/** The password fields wait for a role, since it decides what a password may look like. */
function drawPasswordFields(this: BaseQuestionnaireView): void {
  for (const { widget, $el } of this.questionViews) {
    if (!widget || !PASSWORD_WIDGETS.includes(widget.model.get('type'))) continue;
    void widget.render().then(() => {
      const role = roleOf(this.queryAnswersByID('ADD_USER_ROLE')[0]?.get('response'));
      if (role) $el.find('input').removeAttr('disabled readonly');
    });
  }
}

/**
 * The new user is compared with those of the site's other devices, too. Without a connection, the users on this
 * device have to do.
 */
const syncUsers = (): Promise<void> =>
  whileBusy(() => withinTime(LONGEST_WAIT, new Users().syncUsers())).catch(() => {});

function needsConnection(
  this: BaseQuestionnaireView,
  { direction }: { direction: string },
  resume: (holds: boolean) => void,
): void {
  if (direction === 'previous') {
    resume(false);
    return;
  }
  const role: any = QV.StudyDesign.roles.get(this.data.newUserRole);
  COOL.getClass('Utilities', Utilities).isOnline((isOnline) => resume(!isOnline && !role?.canAddOffline()));
}

function refuse(banner: string) {
  void MessageRepo.display(MessageRepo.Banner[banner]);
  return { preventDefault: true };
}

export default {
  rules: [
    {
      id: 'New_User_RoleChange',
      trigger: [
        'QUESTIONNAIRE:Answered/New_User/ADD_USER_ROLE',
        'QUESTIONNAIRE:Displayed/New_User/ADD_USER_S_1',
      ],
      resolve: [{ action: drawPasswordFields }],
    },
    {
      // The form holds a password, so nothing after this rule may store or send it.
      id: 'NewUserSave',
      trigger: 'QUESTIONNAIRE:Completed/New_User',
      salience: 100,
      resolve: [{ action: 'newUserSave' }, { action: 'updateCurrentContext' }, { action: 'preventAll' }],
    },
    {
      id: 'OpenNewUserSync',
      trigger: 'QUESTIONNAIRE:Open/New_User',
      resolve: [{ action: syncUsers }],
    },
    {
      id: 'AddNewUserOnlineCheck',
      trigger: 'QUESTIONNAIRE:Navigate/New_User/AFFIDAVIT',
      salience: 100,
      evaluate: needsConnection,
      resolve: [{ action: 'removeMessage' }, { action: refuse, data: 'CONNECTION_REQUIRED' }],
      reject: [{ action: 'defaultAction' }],
    },
  ],
} satisfies StudyDesignFragment;
