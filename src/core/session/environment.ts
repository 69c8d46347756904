import { QV } from '@/application';
import { fireTrigger } from '../rules';
import { lStorage } from '../storage/lStorage';
import type { EnvironmentConfig } from '../transmit/types';
import { CurrentContext } from './Context';
import { isTrainer } from './modes';
import { refreshSite } from './storedSite';

export const environmentsFor = (mode: 'depot' | 'provision'): EnvironmentConfig[] =>
  QV.StudyDesign.environments.filter(({ modes }) => modes.includes(mode));

export function findEnvironment(id: string | null): EnvironmentConfig | undefined {
  return QV.StudyDesign.environments.find((environment) => environment.id === id);
}

/**
 * Has the study bind what depends on the environment. Its last steps finish a little after the trigger has
 * settled, hence the pause.
 */
export async function bindEnvironment(): Promise<void> {
  const environment = isTrainer() ? {} : QV.environment;
  await fireTrigger('APPLICATION:ResolveStudyDependencies', { environment });
  await new Promise((resolve) => setTimeout(resolve));
}

/** The device has its participant, though the last step of the set-up may still be due. */
export const isActivated = (): boolean => Boolean(localStorage.getItem('krpt'));

/** The back end to which the device belongs; nothing more is needed to send what waits. */
export function takeUpEnvironment(): void {
  if (isActivated()) {
    QV.environment = isTrainer() ? undefined : findEnvironment(lStorage.getItem('environment'));
  }
}

/** At a start of the app, has the study bind the device's environment. False before the device is set up. */
export async function resumeEnvironment(): Promise<boolean> {
  if (!isActivated()) return false;
  takeUpEnvironment();
  await Promise.all([CurrentContext().refresh(), refreshSite()]);
  await bindEnvironment();
  return true;
}
