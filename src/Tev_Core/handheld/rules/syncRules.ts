import type { Condition, Rule, Step } from '@/core/rules';

const online: Condition[] = ['!isTrainer', 'isOnline', 'isStudyOnline'];

const request = (webServiceFunction: string, options = {}): Step => ({
  action: 'customSyncDataRequest',
  data: { webServiceFunction, ...options },
});

/** Steps behind the wait notice. */
const waiting = (...steps: Step[]): Step[] => [
  { action: 'displayMessage', data: 'PLEASE_WAIT' },
  ...steps,
  { action: 'removeMessage' },
];

const ifDue = (webServiceFunction: string): Condition => ({
  expression: 'checkNeedToSync',
  input: webServiceFunction,
});

/** Asking the service takes time, in which a diary may have been opened: then the sync waits for the next occasion. */
const isStillShown: Condition = function (): boolean {
  return this?.el?.isConnected ?? true;
};

/** When the handheld fetches what the back end knows of its subject and its site. */
export const Tev_SyncRulesTessivo_HH: Rule[] = [
  {
    id: 'PostActivationFullSync',
    trigger: 'INSTALL:ModelsInstalled',
    evaluate: ['AND', '!isTrainer', 'doFullSync'],
    resolve: [request('getFullSyncData', { activation: true })],
  },
  {
    id: 'MissingPeopleFullSync',
    trigger: 'APPLICATION:PeopleMissing',
    evaluate: ['AND', '!isTrainer', 'doFullSync'],
    // The answer would undo what waiting forms are about to tell.
    resolve: [{ action: 'transmitAll' }, request('getFullSyncData')],
  },
  {
    id: 'ManualFullSync',
    trigger: 'TOOLBOX:Transmit',
    // The last item marks the sync as due, so it may only be asked when all others hold.
    evaluate: [
      'AND',
      '!isTrainer',
      'doFullSync',
      'isOnline',
      'isStudyOnline',
      { expression: 'setNeedToSyncIfPending', input: 'getFullSyncData' },
    ],
    resolve: waiting(request('getFullSyncData', { activation: false })),
  },
  {
    id: 'ManualPartialSync',
    trigger: ['LOGIN:Transmit', 'DASHBOARD:Transmit'],
    salience: 50,
    evaluate: ['AND', ...online, 'doPartialSync'],
    resolve: waiting(request('getPartialSyncData')),
  },
  {
    id: 'LoginPartialSync',
    trigger: 'LOGIN:Sync',
    salience: 50,
    evaluate: ['AND', 'doPartialSync', ...online],
    resolve: waiting(request('getPartialSyncData')),
  },
  {
    id: 'ForcedFullSync',
    trigger: 'DASHBOARD:Open',
    evaluate: ['AND', 'doFullSync', ...online, ifDue('getFullSyncData'), isStillShown],
    resolve: waiting(request('getFullSyncData')),
  },
  {
    id: 'ForcedPartialSync',
    trigger: 'DASHBOARD:Open',
    evaluate: ['AND', 'doPartialSync', ...online, ifDue('getPartialSyncData'), isStillShown],
    resolve: waiting(request('getPartialSyncData')),
  },
  {
    id: 'PostActivationSiteRolloutSync',
    trigger: 'INSTALL:ModelsInstalled',
    salience: -100,
    evaluate: ['AND', '!isTrainer', 'doSiteRollout'],
    resolve: waiting(request('getSiteRolloutSyncData', { activation: true })),
  },
  {
    id: 'ManualSiteRolloutSync',
    trigger: ['TOOLBOX:Transmit', 'LOGIN:Transmit', 'DASHBOARD:Transmit'],
    salience: -100,
    evaluate: ['AND', ...online, 'doSiteRollout'],
    resolve: waiting({ action: 'validateAmendments' }, request('getSiteRolloutSyncData')),
  },
  {
    id: 'AutomaticSiteRolloutSync',
    trigger: 'LOGIN:Sync',
    salience: -100,
    evaluate: ['AND', ...online, 'doSiteRollout'],
    resolve: waiting({ action: 'validateAmendments' }, request('getSiteRolloutSyncData')),
  },
  {
    id: 'SendDUASubject',
    trigger: ['LOGIN:Rendered', 'DASHBOARD:Open', 'TOOLBOX:Render', 'DASHBOARD:Rendered'],
    salience: -100,
    evaluate: ['AND', 'doSiteRollout', ...online, 'checkPendingDUAs', '!tevIsWeb', isStillShown],
    resolve: waiting({ action: 'sendPendingDUAs' }, { action: 'transmitAll' }, { action: 'transmitLogs' }),
  },
];
