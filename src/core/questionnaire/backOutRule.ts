import { QV } from '@/application';
import { Ruvex } from '../rules';

/** Asks before a form's answers are given up. A study's rule that asks by itself comes first and stops this one. */
Ruvex.rules.add({
  id: 'ConfirmBackOut',
  trigger: 'QUESTIONNAIRE:BackOut',
  salience: 0,
  evaluate: async () => {
    await QV.Actions.confirm({ key: 'BACK_OUT_CONFIRM' });
  },
  reject: [{ action: () => ({ preventDefault: true, stopRules: true }) }],
});
