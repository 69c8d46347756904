import { QV } from '@/application';
import { passwordProblem } from '../../session';
import { readNewUser } from '../newUser';
import { isTaken } from '../newUserSave';
import { addableRoles, roleOf } from '../RoleSelectWidget';
import type { ValidationFunction, WidgetBase } from '../WidgetBase';

const INVALID = 'INVALID_ENTRY';
const responseOf = (widget?: WidgetBase): string => widget?.answer?.get('response') ?? '';

const checks: Record<string, ValidationFunction> = {
  checkUserNameField(widget, { minLength = 0, maxLength = Number.POSITIVE_INFINITY }) {
    const name = responseOf(widget);
    // As the input counts them: an emoji is one character.
    const { length } = [...name];
    if (length < minLength || length > maxLength) return INVALID;
    return isTaken(name) ? 'USER_ALREADY_EXISTS' : undefined;
  },

  /** Whether a user of the role needs a connection is asked later, when the diary is confirmed. */
  checkRoleFieldWidget(widget) {
    const role = roleOf(responseOf(widget));
    return addableRoles().some(({ id }) => id === role) ? undefined : INVALID;
  },

  checkLanguageFieldWidget: (widget) => (responseOf(widget) ? undefined : INVALID),

  checkPasswordFieldWidget(widget) {
    const { role = '' } = readNewUser(widget.questionnaire);
    return passwordProblem(responseOf(widget), role) ? INVALID : undefined;
  },

  /** The answer must repeat that of the widget named in `fieldToConfirm`. */
  confirmFieldValue(widget, { errorString }) {
    const id = widget.model.get('fieldToConfirm');
    const questions: Array<{ widget?: WidgetBase }> = widget.questionnaire.questionViews;
    const confirmed = questions.find((question) => question.widget?.model.id === id)?.widget;
    return responseOf(widget) === responseOf(confirmed) ? undefined : errorString;
  },
};

Object.assign(QV.Widget.ValidationFunctions, checks);
