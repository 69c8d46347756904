import _ from 'underscore';
import { QV } from './application';
import { takeAssets } from './core/assets';
import './core';
import './dataaccess/DataExtractor';
import { Logger } from './core/log/Logger';
import { whileBusy } from './core/messages';
import { fireTrigger, Ruvex } from './core/rules';
import { rescheduleAlarms } from './core/schedule';
import {
  CurrentContext,
  CurrentSubject,
  finishActivation,
  isActivated,
  isTimeZoneDue,
  resumeEnvironment,
  takeUpEnvironment,
} from './core/session';
import { dataAccess } from './core/storage';
import { defaultPair, pairId, strings } from './core/text';
import { keepSending } from './core/transmit';
import { router } from './core/views';
import { withinTime } from './core/withinTime';
import { TimeTravel } from './TimeTravel';
import { assets } from './trial/handheld';

const logger = new Logger('main');

/** seconds for which a start waits for a participant and users whom the device lacks */
const LONGEST_SEARCH = 5;

/** Everything that can fail for want of storage or of the device's own parts; done again when it did. */
async function open(): Promise<void> {
  QV.Wrapper.detectWrapper();
  if (!TimeTravel.isInitialized()) TimeTravel.init();
  await QV.Wrapper.initialize();
  await dataAccess.open();
  await fireTrigger('APPLICATION:Loaded');
  if (!(await resumeEnvironment())) return;
  await finishActivation();
  const subject = await CurrentSubject.getSubject();
  if (subject && CurrentContext().users.length > 0) return;
  // Nobody would get as far as the dashboard, which makes up for syncs. The sign-in screen has a "Sync" of its own.
  await withinTime(LONGEST_SEARCH, fireTrigger('APPLICATION:PeopleMissing')).catch((reason) =>
    logger.warn('Participant and users are still missing', reason),
  );
}

/** The testers' clock is there before the list of diaries, which it would push down later. */
Ruvex.rules.add({
  id: 'ShowTestersClock',
  trigger: 'DASHBOARD:Open',
  salience: 1000,
  resolve: [{ action: () => void TimeTravel.updateTimeTravelClock(0) }],
});

/** What waits is sent also while the app can't start. */
const beginSending = _.once(keepSending);

async function start(): Promise<void> {
  takeUpEnvironment();
  try {
    await whileBusy(open);
  } catch (error) {
    logger.error('The app could not start', error);
    beginSending();
    await router.fail(start, 'LOCAL_STORAGE_FAILURE');
    return;
  }
  TimeTravel.displayTimeTravel(QV.environment?.timeTravel ?? false);
  beginSending();
  await router.navigate(isActivated() && !isTimeZoneDue() ? 'login' : 'setup');
  if (isActivated()) {
    await rescheduleAlarms().catch((error) => logger.error('The alarms could not be set', error));
  }
}

/** In a browser the app keeps a copy of itself; a phone's shell brings its own. */
async function keepCopy(): Promise<void> {
  if (import.meta.hot || QV.Wrapper.isWrapped) return;
  const registration = await navigator.serviceWorker?.register('/serviceWorker.js', { type: 'module' });
  const worker = registration?.installing;
  if (!worker) return;
  // The first change ends the installation; later ones come when a newer worker takes over.
  await new Promise((resolve) => worker.addEventListener('statechange', resolve, { once: true }));
  if (worker.state === 'redundant') throw new Error('The installation failed');
}

takeAssets(assets);
await CurrentContext().setContextLanguage(pairId(defaultPair()));
await start();
strings.fetchTexts?.().catch((error) => logger.warn('Some languages have no texts yet', error));
keepCopy().catch((error) =>
  logger.warn('This version was not stored for starts without a connection', error),
);
