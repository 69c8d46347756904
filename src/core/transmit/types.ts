export type Backend = 'tessivo' | 'colmira' | 'trainerMode';

/** A back end that a device can be set up against. */
export interface EnvironmentConfig {
  id: string;
  label: string;
  modes: Array<'depot' | 'provision'>;
  url: string;
  backend?: Backend;
  studyDbName?: string;
  studyId?: string;
  state?: string;
  apiVersion?: string;
  secret?: string;
  publicAccess?: boolean;
  endOfAccess?: string;
  timeTravel?: boolean;
  /** Absent means true. */
  checkForTimeSlip?: boolean;
  web?: { serverUrl: string; studyDir: string };
}

/** A request that waits in the queue until the back end has taken it. */
export interface TransmissionRecord {
  id: number;
  /** A name in `QV.Transmit`. */
  method: string;
  /** JSON text */
  params: string;
  /** milliseconds */
  created: number;
  hideCount?: number;
  status?: string;
}
