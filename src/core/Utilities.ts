import type Backbone from 'backbone';
import { QV } from '@/application';
import { COOL } from './registry';
import { Ruvex } from './rules';
import { isOnline } from './transmit/connection';

/** Answers about the device that the study side asks by class name, without an instance. */
export class Utilities {
  static isOnline(callback: (online: boolean) => void): void {
    isOnline().then(callback, () => callback(false));
  }

  /** A schedule may name the platforms that it is meant for. */
  static checkSchedulePlatform(schedule: Backbone.Model): boolean {
    const platforms: string[] | undefined = schedule.get('platforms');
    return !platforms || platforms.includes(QV.Wrapper.platform ?? 'web');
  }

  /** Starts the app anew on what is stored. An open diary ends first, or the browser would ask about its answers. */
  static restartApplication(): void {
    QV.router?.view()?.remove();
    window.location.reload();
  }
}

COOL.add('Utilities', Utilities);

/** The app runs in the device's own shell. */
Ruvex.expression('isWrapped', () => Boolean(QV.Wrapper.isWrapped));
