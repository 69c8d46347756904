/*
 * Checks how stored forms and log entries reach the service, mostly against a real one that is
 * started for these tests and told by `control` which faults to play. A form is stored,
 * `transmitAll` or a single `execute` runs the queue, and the tests then compare what the service
 * has received with what is left on the device. The service, the stored token and `QV` are shared
 * by the tests, so the service and the queue are emptied before each one. Where timing or another
 * window matters, stubs stand in for the clock, `fetch` or the browser's locks.
 */
import { afterAll, afterEach, beforeAll, beforeEach, describe, expect, it, vi } from 'vitest';
import { QV } from '@/application';
import { firstTry } from '../../../server/Study';
import { startService } from '../../../server/testService';
import { saveForm } from '../storage/forms';
import { Answer, Answers } from '../storage/models/Answer';
import { Dashboard, Dashboards } from '../storage/models/Dashboard';
import { Log, Logs } from '../storage/models/Log';
import { Transmission, Transmissions } from '../storage/models/Transmission';
import { collectionOf } from '../storage/stores';
import {
  credentials,
  isStudyOnline,
  keepSending,
  ServiceError,
  transmitAll,
  transmitLogs,
  WebService,
} from '.';

let service: Awaited<ReturnType<typeof startService>>;

// The order matters: `buildUri` throws without an environment, and the token from `activate` must
// be stored before the other requests, which send it as their Authorization header. The address
// ends in a slash on purpose, since `buildUri` has to cut it before it adds a path.
beforeAll(async () => {
  service = await startService();
  QV.StudyDesign = {} as any;
  QV.environment = { id: 'dev', url: `${service.url}/`, secret: 'bottle-mint', label: '', modes: [] };
  credentials.store((await new WebService().activate(firstTry.setupCode, 'test')).token);
});
afterAll(() => service.stop());
beforeEach(async () => {
  await service.control({ reset: true, away: false });
  await Promise.all([new Transmissions().clear(), new Dashboards().clear(), new Answers().clear()]);
});
// Takes back the stubs of `navigator` and `fetch` even when a test fails halfway.
afterEach(() => vi.unstubAllGlobals());

/**
 * Storing a form also puts its transmission into the queue, which is why the tests can call
 * `transmitAll` right afterwards. The `sigId` is what the service gets as `formId`.
 */
const storeForm = (sigId: string, response = '5') =>
  saveForm({
    dashboard: new Dashboard({ sig_id: sigId, questionnaire_id: 'DIARY', started: '2024-03-05T10:00:00Z' }),
    answers: [new Answer({ question_id: 'Q1', response })],
  });

const received = async () => (await service.received()).forms.map(({ formId }: any) => formId);
const waiting = async () => (await Transmissions.fetchCollection()).length;

describe('sending forms', () => {
  it('hands over the form with its answers and then forgets it', async () => {
    await storeForm('SA.1', 'schön & gut');
    expect(await transmitAll()).toBe(0);
    const [form] = (await service.received()).forms;
    expect(form).toMatchObject({ formId: 'SA.1', form: { questionnaire_id: 'DIARY' } });
    expect(form.answers).toMatchObject([{ question_id: 'Q1', response: 'schön & gut' }]);
    expect((await Dashboards.fetchCollection()).length + (await Answers.fetchCollection()).length).toBe(0);
  });

  // The second column is what the service holds after the first attempt. With "cutAfter" the form
  // has arrived and only the confirmation is lost, so the device sends it again; the list still
  // shows SA.1 once because the `formId` is the same.
  it.each([
    [{ mode: 'status', status: 500 }, []],
    [{ mode: 'nonsense' }, []],
    [{ mode: 'cutBefore' }, []],
    [{ mode: 'cutAfter' }, ['SA.1']],
  ])('keeps a form that was not confirmed after %j, and it arrives once', async (fault, arrived) => {
    await storeForm('SA.1');
    // The path keeps the fault away from the status request by which `transmitAll` asks, after a
    // failure, whether the service is there. With `times: 1` the second run goes through.
    await service.control({ fault: { ...fault, times: 1, path: '/api/forms' } });
    expect(await transmitAll()).toBe(1);
    expect(await received()).toEqual(arrived);
    expect(await transmitAll()).toBe(0);
    expect(await received()).toEqual(['SA.1']);
  });

  it('keeps the whole form when it has arrived but can only be removed in part', async () => {
    await storeForm('SA.1');
    // Only the first deletion throws. Form and answer must both still be there afterwards, because
    // a form without its answers could not be sent again in full.
    const remove = vi.spyOn(IDBObjectStore.prototype, 'delete').mockImplementationOnce(() => {
      throw new Error('closed');
    });
    expect(await transmitAll()).toBe(1);
    remove.mockRestore();
    expect((await Dashboards.fetchCollection()).length + (await Answers.fetchCollection()).length).toBe(2);
    expect(await transmitAll()).toBe(0);
    expect(await received()).toEqual(['SA.1']);
  });

  it('goes on after a record that fails and leaves one whose method nobody knows', async () => {
    await new Transmission({ method: 'unheardOf', params: '{}' }).save();
    await storeForm('SA.1');
    await storeForm('SA.2');
    await service.control({ fault: { mode: 'status', times: 1, path: '/api/forms' } });
    // The single fault hits SA.1, the first form sent. The service still answers the status
    // request, so the run goes on to SA.2. Two records remain: SA.1 and the one with the unknown
    // method.
    expect(await transmitAll()).toBe(2);
    expect(await received()).toEqual(['SA.2']);
  });

  it("sends the other forms when a record can't be read, as after the loss of the device's key", async () => {
    // Written straight to the collection, past the model's encoding, so that reading `params`
    // fails. The record is then marked as failed and no longer counts as waiting, hence the 0
    // below although it is still stored.
    await collectionOf(Transmission).save({ method: 'transmitQuestionnaire', params: 'sealed otherwise' });
    await storeForm('SA.1');
    expect(await transmitAll()).toBe(0);
    expect(await received()).toEqual(['SA.1']);
    const { records } = await collectionOf(Transmission).all();
    expect(records).toMatchObject([{ params: 'sealed otherwise', status: 'failed' }]);
  });

  it('runs one record once, however many ask, in this window or another', async () => {
    await storeForm('SA.1');
    const send = vi.spyOn(WebService.prototype, 'sendForm');
    // Both copies of the queue are read before anything is sent. The three calls below share one
    // promise through `underWay`; `earlier` comes when that has ended and finds the record gone
    // from the store.
    const queue = await Transmissions.fetchCollection();
    const earlier = await Transmissions.fetchCollection();
    await Promise.all([transmitAll(), transmitAll(), queue.execute(0)]);
    // As another window would that had read the queue before.
    await earlier.execute(0);
    expect(send).toHaveBeenCalledTimes(1);

    // A lock of null means that another window holds it. The step is skipped without an error, so
    // the form stays queued and the count of calls stays at 1.
    await storeForm('SA.2');
    vi.stubGlobal('navigator', {
      onLine: true,
      locks: { request: async (_name: string, _options: object, step: any) => step(null) },
    });
    expect(await transmitAll()).toBe(1);
    expect(send).toHaveBeenCalledTimes(1);
    send.mockRestore();
  });

  it('sends by itself when the connection comes back', async () => {
    await storeForm('SA.1');
    await service.control({ away: true });
    const stop = keepSending();
    await vi.waitFor(async () => expect(await isStudyOnline()).toBe(false));
    expect(await waiting()).toBe(1);
    await service.control({ away: false });
    // The interval of a minute is too long to explain an arrival within `waitFor`'s patience, so
    // it is this event that sends the form.
    window.dispatchEvent(new Event('online'));
    await vi.waitFor(async () => expect(await received()).toEqual(['SA.1']));
    stop();
  });
});

// Unlike `transmitAll`, `transmitLogs` passes the failure on. Entries are removed only after the
// service has reported as many taken as were sent.
it('keeps log entries until the service has taken them', async () => {
  await new Log({ level: 'INFO', message: 'hello' }).save();
  await service.control({ fault: { mode: 'status', times: 1 } });
  await expect(transmitLogs()).rejects.toThrow();
  expect((await Logs.fetchCollection()).length).toBe(1);
  await transmitLogs();
  expect((await Logs.fetchCollection()).length).toBe(0);
  expect((await service.received()).logs).toMatchObject([{ message: 'hello' }]);
});

describe('the web service', () => {
  // Calls `transmit` itself, since `request` would refuse an answer that is plain text. Without
  // `auth` the device's own token is sent.
  const ask = (StoredProc: string, auth?: string) => {
    const web = new WebService();
    const uri = web.buildUri('/OQAPI/GetDataClin');
    return web.transmit({ type: 'POST', uri, auth }, { StoredProc, Params: ['x', 1, null] });
  };

  it("gives a stored procedure's text as it is", async () => {
    await service.control({ procedures: { P: '<a><b c="1"/></a>' } });
    expect(await ask('P')).toEqual({ res: '<a><b c="1"/></a>' });
    expect((await service.received()).procedureCalls).toEqual([{ StoredProc: 'P', Params: ['x', 1, null] }]);
    expect((await new WebService().getkrDom({})).res.krdom).toBe('DOM.1001');
  });

  it('rejects with the code that tells what happened', async () => {
    const { HTTP_TIMEOUT, HTTP_UNAUTHORIZED, HTTP_NOT_FOUND, SERVER_ERROR } = QV.ServiceErr;
    await expect(ask('unknown')).rejects.toMatchObject({ code: HTTP_NOT_FOUND });
    await expect(ask('P', 'Bearer no.one')).rejects.toMatchObject({ code: HTTP_UNAUTHORIZED });
    await service.control({ fault: { mode: 'nonsense', times: 1 } });
    await expect(ask('P')).rejects.toMatchObject({ code: SERVER_ERROR });
    // 0.05 seconds make the request abort after 50 ms, before the slowed answer comes.
    QV.StudyDesign.transmissionTimeout = 0.05;
    await service.control({ procedures: { P: 'late' }, fault: { mode: 'slow', delay: 500, times: 1 } });
    await expect(ask('P')).rejects.toMatchObject({ code: HTTP_TIMEOUT });
  });
});

it.each([
  ['form', () => new WebService().sendForm({ formId: 'SA.1', form: {}, answers: [] })],
  ['users', () => new WebService().syncUsers([])],
])('gives up a request with %s that gets no answer, so that others have their turn', async (_kind, send) => {
  // With 300 seconds as the general limit, a time-out within the 61 seconds below proves that
  // these requests use their own limit of 60.
  QV.StudyDesign.transmissionTimeout = 300;
  // Must come before `send()`, or the request would set its timer on the real clock.
  vi.useFakeTimers();
  vi.stubGlobal(
    'fetch',
    (_uri: string, { signal }: RequestInit) =>
      new Promise((_resolve, reject) => signal!.addEventListener('abort', reject)),
  );
  const outcome = vi.fn();
  send().catch(outcome);
  await vi.advanceTimersByTimeAsync(61_000);
  vi.useRealTimers();
  expect(outcome).toHaveBeenCalledWith(expect.objectContaining({ code: QV.ServiceErr.HTTP_TIMEOUT }));
});

it('keeps nobody waiting for a silent service several times in a row', async () => {
  // Before the page was opened, so that the other tests notice nothing of it.
  const clock = vi.spyOn(performance, 'now').mockReturnValue(-5000);
  const silence = new ServiceError(QV.ServiceErr.HTTP_TIMEOUT);
  const asked = vi.spyOn(WebService.prototype, 'getTime').mockRejectedValue(silence);
  // The first call times out at -5000 and sets the silence to end at -3000; the second, still at
  // -5000, gives false without asking. The real clock is past -3000, so the last call asks again.
  expect([await isStudyOnline(), await isStudyOnline()]).toEqual([false, false]);
  expect(asked).toHaveBeenCalledOnce();
  clock.mockRestore();
  asked.mockRestore();
  expect(await isStudyOnline()).toBe(true);
});
