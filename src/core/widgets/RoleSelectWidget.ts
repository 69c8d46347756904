import { QV } from '@/application';
import { CurrentContext, findRole } from '../session';
import { getStrings } from '../text';
import { type SelectOption, SelectWidget } from './SelectWidget';
import { registerWidget } from './WidgetBase';

/** The role of a new user, among those that the signed-in user may add. */
export class RoleSelectWidget extends SelectWidget {
  static {
    Object.assign(this.prototype, { events: { 'change select': 'onRoleChange' } });
  }

  onRoleChange(event: JQuery.TriggeredEvent): Promise<void> {
    return this.respond(event);
  }

  protected async options(): Promise<SelectOption[]> {
    const roles = addableRoles();
    const names = await getStrings(roles.map((role) => role.get('displayName')));
    return roles.map(({ id }, position) => ({ value: String(id), text: names[position] }));
  }

  protected override showAnswer(): void {
    if (this.select) this.select.value = roleOf(this.answer?.get('response'));
  }

  protected override record(role: string | undefined): void {
    super.record(role && JSON.stringify({ role }));
  }
}

/** The role's id in a role answer; empty while none is chosen. */
export const roleOf = (response?: string): string => (response ? JSON.parse(response).role : '');

/** What the signed-in user's role allows to add; "ALL" stands for every role. */
export function addableRoles() {
  const allowed: string[] = findRole(CurrentContext().role)?.get('addPermissionsList') ?? [];
  return QV.StudyDesign.roles.filter(({ id }) => allowed.includes('ALL') || allowed.includes(String(id)));
}

registerWidget('RoleSelectWidget', RoleSelectWidget);
