/** A record as it travels; the server stores what the device sends and looks into few of its fields. */
export type Fields = Record<string, unknown>;

export interface UserFields extends Fields {
  userKey: string;
  /** milliseconds; of two versions of a user the later one stays */
  updated: number;
  /** `updated` of the version that was changed */
  synced?: number;
}

export type Misbehaviour =
  /** answers with `status` and does nothing */
  | 'status'
  /** answers after `delay` milliseconds */
  | 'slow'
  /** breaks the connection before, or only after, doing what was asked */
  | 'cutBefore'
  | 'cutAfter'
  /** answers like the sign-in page of a hotel's network */
  | 'nonsense';

export interface Fault {
  mode: Misbehaviour;
  /** How many requests it hits; all until the next reset when absent. */
  times?: number;
  status?: number;
  delay?: number;
  /** Only requests whose path begins so. */
  path?: string;
}
