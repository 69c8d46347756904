import { MessageHelpers } from './MessageHelpers';
import type { MessageRecord, ShowMessage } from './types';

type Messages = Record<string, ShowMessage | undefined>;

/** The messages that the core and the study can show, by their key. */
export const MessageRepo = {
  Dialog: Object.create(null) as Messages,
  Banner: Object.create(null) as Messages,

  /** A known key gets its newest message. */
  add(...records: MessageRecord[]): void {
    for (const { type, key, message } of records) this[type][key] = message;
  },

  /** Shows an entry of one of the tables; its promise is that of the message. */
  async display(message: ShowMessage | undefined, options?: unknown): Promise<unknown> {
    if (!message) throw new Error('No such message is registered');
    return message(options);
  },
};

MessageRepo.add({
  type: 'Banner',
  key: 'CONNECTION_REQUIRED',
  message: MessageHelpers.bannerCreator({ message: 'CONNECTION_REQUIRED', type: 'error' }),
});
