/*
 * Reads the new user's details from the questionnaire and lays them out as a list of labels and
 * values. The labels come from the model's text map, while role and language are stored as keys
 * and turned into display names first.
 */
import { findRole } from '../session';
import { escapeHtml, getStrings, strings, toPair } from '../text';
import { readNewUser } from './newUser';
import { registerWidget, WidgetBase } from './WidgetBase';

/** What the new user must be told: their name, role, language and temporary password. */
export class PasswordMessageWidget extends WidgetBase {
  protected override async buildHTML(): Promise<string> {
    const { username, role, language, password } = readNewUser(this.questionnaire);
    const labels = await getStrings(this.model.get('text') as Record<string, string>);
    const roleName = findRole(role)?.get('displayName');
    // Name and password are escaped because the rows are joined into markup as they are.
    const rows = [
      [labels.userName, escapeHtml(username)],
      [labels.role, roleName && (await getStrings(roleName as string))],
      [labels.language, languageName(language)],
      [labels.tempPassword, escapeHtml(password)],
    ];
    const list = rows.map(([label, value]) => `<div><dt>${label}</dt><dd><bdi>${value}</bdi></dd></div>`);
    return `<p>${labels.tempPasswordMessage}</p><dl class="facts new-user">${list.join('')}</dl>`;
  }
}

/** The language's name in that language. */
function languageName(pair = ''): string {
  const bundle = strings.findWhere({ namespace: 'CORE', ...toPair(pair), localized: {} });
  // Without a matching bundle the language pair itself is shown.
  return bundle?.get('localized') ?? pair;
}

registerWidget('PasswordMessageWidget', PasswordMessageWidget);
