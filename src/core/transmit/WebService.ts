import { QV } from '@/application';
import { COOL } from '../registry';
import { setting } from '../setting';
import { ServiceError } from './ServiceError';

interface RequestOptions {
  type: 'GET' | 'POST';
  uri: string;
  /** The Authorization header; the device's own credentials when absent or null. */
  auth?: string | null;
  /** seconds */
  timeout?: number;
}

interface FormPackage {
  /** Stays the same however often the form is sent, so that the service keeps it once. */
  formId: string;
  form: object;
  answers: object[];
}

export interface ActivationAnswer {
  deviceId: string;
  token: string;
  site: { krdom: string; [field: string]: unknown };
  subject: { krpt: string; [field: string]: unknown };
  users: Array<{ userKey: string; [field: string]: unknown }>;
}

const TOKEN_KEY = 'Pellomar_token';

/** Somebody stands by and waits, and may ask again at any time. */
const SECONDS_TO_ACTIVATE = 30;

/** Others wait for these requests to end. What was sent in vain is sent again. */
const SECONDS_TO_TAKE = 60;

/** What the device shows the service once it has been activated. */
export const credentials = {
  store: (token: string) => localStorage.setItem(TOKEN_KEY, token),
  header: () => `Bearer ${localStorage.getItem(TOKEN_KEY) ?? ''}`,
};

/** The requests that the core makes of the study's service. The study side derives its own class from it. */
export class WebService {
  /** The full address of a path at the chosen environment. */
  buildUri(path: string): string {
    if (!QV.environment?.url)
      throw new ServiceError(QV.ServiceErr.HTTP_NOT_FOUND, 'no environment is chosen');
    return QV.environment.url.replace(/\/+$/, '') + path;
  }

  /** Resolves with the service's answer, a record or a text, and rejects with a ServiceError. */
  async transmit({ type, uri, auth, timeout }: RequestOptions, body?: unknown): Promise<{ res: any }> {
    const seconds = timeout ?? setting('transmissionTimeout');
    const abort = new AbortController();
    const timer = setTimeout(() => abort.abort(), seconds * 1000);
    try {
      const response = await fetch(uri, {
        method: type,
        headers: { Authorization: auth ?? credentials.header(), 'Content-Type': 'application/json' },
        body: body === undefined ? undefined : JSON.stringify(body),
        signal: abort.signal,
      });
      return { res: readAnswer(response, await response.text()) };
    } catch (failure) {
      if (failure instanceof ServiceError) throw failure;
      const { HTTP_TIMEOUT, HTTP_NOT_FOUND } = QV.ServiceErr;
      throw new ServiceError(abort.signal.aborted ? HTTP_TIMEOUT : HTTP_NOT_FOUND, String(failure));
    } finally {
      clearTimeout(timer);
    }
  }

  /** The service's time, which also shows that it is there. */
  async getTime(timeout?: number): Promise<Date> {
    const answer = await this.request('GET', '/status', undefined, { timeout });
    const time = new Date(answer.time);
    return expect(time, !Number.isNaN(time.getTime()));
  }

  /** The device's site, with its key. */
  async getkrDom(_params: object = {}): Promise<{ res: { krdom: string } }> {
    const answer = await this.request('GET', '/site');
    return { res: expect(answer, typeof answer.krdom === 'string') };
  }

  /** The same installation gets the same device each time it asks. */
  async activate(setupCode: string, installation: string): Promise<ActivationAnswer> {
    const { studyDbName = '', secret = '' } = QV.environment ?? {};
    const options = { auth: `Basic ${btoa(`${studyDbName}:${secret}`)}`, timeout: SECONDS_TO_ACTIVATE };
    const answer = await this.request('POST', '/activations', { setupCode, installation }, options);
    const { deviceId, token, site, subject, users } = answer;
    const mayEnter = Array.isArray(users) && users.some((user) => user?.active && user.password);
    return expect(answer, deviceId && token && site?.krdom && subject?.krpt && mayEnter);
  }

  /** Hands over the users changed here and gives all that the service knows. */
  async syncUsers(changed: object[]): Promise<ActivationAnswer['users']> {
    const { users } = await this.request('POST', '/users', { users: changed }, { timeout: SECONDS_TO_TAKE });
    return expect(users, Array.isArray(users));
  }

  /** Resolves only when the service has confirmed this very form. */
  async sendForm(form: FormPackage): Promise<void> {
    const { formId } = await this.request('POST', '/forms', form, { timeout: SECONDS_TO_TAKE });
    expect(formId, formId === form.formId);
  }

  async sendLogs(logs: object[]): Promise<void> {
    const { taken } = await this.request('POST', '/logs', { logs });
    expect(taken, taken === logs.length);
  }

  /** A request to the app's own part of the service, which answers with a record. */
  protected async request(
    type: RequestOptions['type'],
    path: string,
    body?: object,
    options: Pick<RequestOptions, 'auth' | 'timeout'> = {},
  ): Promise<any> {
    const uri = this.buildUri(QV.apiBase + path);
    const { res } = await this.transmit({ ...options, type, uri }, body);
    return expect(res, typeof res === 'object' && res !== null);
  }
}

/** An answer without what it should hold comes from something else than the service. */
function expect<T>(answer: T, holds: unknown): T {
  if (!holds) throw new ServiceError(QV.ServiceErr.SERVER_ERROR, 'the answer makes no sense');
  return answer;
}

function readAnswer(response: Response, text: string): unknown {
  const isRecord = response.headers.get('Content-Type')?.includes('json');
  const answer = isRecord ? parse(text) : text;
  if (!response.ok) throw new ServiceError(answer?.errorCode || response.status);
  // A network's own sign-in page answers any request with success.
  return expect(answer, isRecord ? answer !== undefined : !/^\s*<(!doctype\s+)?html/i.test(text));
}

function parse(text: string): any {
  try {
    return JSON.parse(text);
  } catch {
    return undefined;
  }
}

COOL.add('WebService', WebService);

/** The service in the class that is registered now: the study side replaces it. */
export const webService = (): WebService => COOL.new('WebService');
