import { QV } from '@/application';

/**
 * A request that the service did not carry out, as far as the device can tell. `code` is a number for what
 * happened to the request (0 for a time-out) and a text for what the service itself answered.
 */
export class ServiceError extends Error {
  constructor(
    readonly code: string | number,
    detail = '',
  ) {
    super(`Service error ${JSON.stringify(code)} ${detail}`.trim());
    this.name = 'ServiceError';
  }

  is(name: string): boolean {
    return this.code === QV.ServiceErr[name];
  }
}
