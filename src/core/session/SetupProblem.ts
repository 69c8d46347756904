import { isOnline } from '../transmit/connection';
import { ServiceError } from '../transmit/ServiceError';

/** Why a device can't be set up, as the key of the text that tells the user. */
export class SetupProblem extends Error {
  constructor(
    readonly textKey: string,
    override readonly cause?: unknown,
  ) {
    super(`Set-up ended with ${textKey}`);
    this.name = 'SetupProblem';
  }
}

const textKeys = {
  SUBJECT_NOT_FOUND: 'INVALID_CODE',
  SERVER_ERROR: 'DEVICEID_MISSING',
  HTTP_UNAUTHORIZED: 'CUSTOM_ENVIRONMENT_USAGE_ERROR',
  HTTP_FORBIDDEN: 'CUSTOM_ENVIRONMENT_USAGE_ERROR',
  HTTP_TIMEOUT: 'CONNECTION_TIMEOUT',
};

/** Explains a failed request of the set-up. */
export async function explain(failure: unknown): Promise<SetupProblem> {
  if (!(await isOnline())) return new SetupProblem('CONNECTION_REQUIRED', failure);
  const known = Object.entries(textKeys).find(
    ([name]) => failure instanceof ServiceError && failure.is(name),
  );
  return new SetupProblem(known?.[1] ?? 'CODE_ENTRY_NO_SERVER', failure);
}
