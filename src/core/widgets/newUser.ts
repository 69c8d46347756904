import { roleOf } from './RoleSelectWidget';
import type { AnsweredQuestionnaire, WidgetBase } from './WidgetBase';

/** The fields of a user record that widgets can fill. */
export interface NewUser {
  username: string;
  role: string;
  language: string;
  password: string;
  confirm: string;
  salt: string;
}

/** What an open diary has gathered about the user whom it adds. */
export function readNewUser(questionnaire: AnsweredQuestionnaire): Partial<NewUser> {
  const widgets: WidgetBase[] = questionnaire.questionViews.flatMap(({ widget }: any) => widget ?? []);
  const answers = widgets
    .filter((widget) => widget.model.get('field'))
    .map((widget) => [widget.model.get('field'), widget.answer?.get('response')]);
  const user = Object.fromEntries(answers);
  return { ...user, role: roleOf(user.role) };
}
