/*
 * Lists what is to be bound late for each backend. For tessivo that is a set of sync rules plus
 * extensions to the web service and the transmissions, while colmira only logs an error. The
 * automation entries are appended at the end.
 */
import { Logger } from '@/core/log/Logger';
import type { LateBindingConfig } from '../classes/TevLateBindingManager';
import { automationLateBinding_Common } from '../Dittoscope';
import { extendTransmitTessivoTev } from '../tessivo/extendTransmitTessivoTev';
import { extendWebServiceTessivoTev } from '../tessivo/extendWebServiceTessivoTev';
import { Tev_SyncRulesTessivo_Common } from '../tessivo/syncRules';

const logger = new Logger('Tev:LateBinding_Common');

const lateBinding: LateBindingConfig[] = [
  {
    env: { backend: 'colmira' },
    salience: 999,
    execute() {
      logger.error('Varonel is not yet ready for a colmira backend, your environment is misconfigured!');
    },
  },
  {
    env: { backend: 'tessivo' },
    salience: 50,
    rules: Tev_SyncRulesTessivo_Common,
    // The extensions are applied when this entry is executed, not when the module is imported.
    execute() {
      extendWebServiceTessivoTev();
      extendTransmitTessivoTev();
    },
  },
  ...automationLateBinding_Common,
];

export default { lateBinding };
