import type { TextKey } from '../text/types';

export type NoticeType = 'warning' | 'error' | 'success';

/** The texts of a dialog, looked up when it is shown. */
export interface DialogTexts {
  header?: TextKey;
  message: TextKey;
  ok?: TextKey;
  cancel?: TextKey;
  type?: NoticeType;
  safe?: 'ok' | 'cancel';
}

/** Shows one message; settles when it is closed. */
export type ShowMessage = (options?: any) => Promise<unknown>;

export interface MessageRecord {
  type: 'Dialog' | 'Banner';
  key: string;
  message: ShowMessage;
}
