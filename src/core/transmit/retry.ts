import { Logger } from '../log/Logger';
import { isOnline } from './connection';
import { transmitAll } from './queue';

const logger = new Logger('retry');

/** The service may come back without the device's own connection having been away. */
const INTERVAL = 60_000;

/** Sends what waits in the queue, if there is a connection. What can't be sent goes on waiting. */
export async function sendWaiting(): Promise<void> {
  try {
    if (await isOnline()) await transmitAll();
  } catch (failure) {
    logger.error("The queue can't be read", failure);
  }
}

/** From now on, whatever waits in the queue is sent as soon as it can be. Gives a function that ends this. */
export function keepSending(): () => void {
  void sendWaiting();
  window.addEventListener('online', sendWaiting);
  const timer = setInterval(sendWaiting, INTERVAL);
  return () => {
    window.removeEventListener('online', sendWaiting);
    clearInterval(timer);
  };
}
