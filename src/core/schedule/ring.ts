import { Logger } from '../log/Logger';
import { Banner } from '../messages/Banner';
import { toPlainText } from '../text';
import type { AlarmVolume } from './AlarmManager';

const logger = new Logger('Alarm');

interface Ringing {
  title: string;
  message: string;
  scheduleId?: string;
  volume?: AlarmVolume;
}

let asking = false;

/** Browsers let a page ask for notifications only while the user does something, so it asks at her next tap. */
export function askForNotifications(): void {
  if (asking || typeof Notification === 'undefined' || Notification.permission !== 'default') return;
  asking = true;
  const ask = () => Notification.requestPermission().catch((error) => logger.warn('No notifications', error));
  document.addEventListener('click', ask, { once: true });
}

/** A notification where the browser has them, else a banner in the page; with sound and vibration. */
export function ring({ title, message, scheduleId, volume }: Ringing): void {
  const text = toPlainText(message);
  if (!notify(toPlainText(title), text, scheduleId)) Banner.show({ text, type: 'warning' });
  if (volume?.vibrate) navigator.vibrate?.([400, 200, 400]);
  if (volume?.alarmVolume) sound(volume.alarmVolume / 100);
}

function notify(title: string, body: string, tag?: string): boolean {
  if (typeof Notification === 'undefined' || Notification.permission !== 'granted') return false;
  try {
    // A reminder takes the place of the one before, and must be heard all the same.
    const options = { body, tag, renotify: Boolean(tag), requireInteraction: true };
    const notification = new Notification(title, options);
    notification.onclick = () => window.focus();
    return true;
  } catch {
    // Some phones offer notifications to installed apps only.
    return false;
  }
}

/** Two soft tones; a page that nobody has touched yet stays silent. */
function sound(volume: number): void {
  if (typeof AudioContext === 'undefined') return;
  const audio = new AudioContext();
  const gain = audio.createGain();
  gain.gain.value = volume * 0.4;
  gain.connect(audio.destination);
  for (const [frequency, start] of [
    [660, 0],
    [880, 0.35],
  ]) {
    const tone = audio.createOscillator();
    tone.frequency.value = frequency;
    tone.connect(gain);
    tone.start(audio.currentTime + start);
    tone.stop(audio.currentTime + start + 0.3);
  }
  setTimeout(() => audio.close(), 1000);
}
