/*
 * Runs dialogs, banners and the wait notice against a real document, through the same exports that
 * the app uses. Before each test the page gets an application element with one focused button,
 * plus a few English texts, so a test can check where the focus returns and which words appear.
 * Showing a dialog or notice is asynchronous because its texts are looked up first, so tests wait
 * for the element before they press or click. Two banner tests load their modules anew, because
 * Banner keeps state between calls.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { QV } from '@/application';
import { Ruvex } from '../rules';
import { strings } from '../text';
import {
  Banner,
  dismissDialog,
  displayMessage,
  MessageHelpers,
  MessageRepo,
  NotifyView,
  removeMessage,
} from '.';

/**
 * The cast hides that a missing element comes back as null, which the `toBeNull` checks rely on.
 */
const find = <E extends HTMLElement>(selector: string) => document.querySelector(selector) as E;
/**
 * Keys go to whatever has the focus and bubble up from there, so a dialog hears them only if it
 * has taken the focus.
 */
const press = (key: string) =>
  document.activeElement?.dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true }));

beforeEach(() => {
  QV.Preferred = { language: 'en', locale: 'US' };
  const resources = { OK: 'OK', MODAL_OK_TEXT: 'Fine', CANCEL: 'Cancel', ASK: 'Sure?', WAIT: 'Wait' };
  strings.addLanguageResources({ namespace: 'CORE', language: 'en', locale: 'US', resources });
  document.body.innerHTML = '<div id="application"><button id="opener">x</button></div>';
  // Dialogs and banners are expected to hand the focus back to this button.
  find('#opener').focus();
});
afterEach(() => {
  Banner.closeAll();
  document.body.innerHTML = '';
});

describe('a dialog', () => {
  const ask = MessageHelpers.confirmDialogCreator({ message: 'ASK' });

  it('resolves on OK and gives the focus back, after every listener has seen the closing click', async () => {
    const order: string[] = [];
    const answer = ask().then(() => order.push('answered'));
    // Waiting for the focus, not just for the element, makes sure that the dialog has finished
    // opening.
    await vi.waitFor(() => expect(document.activeElement).toBe(find('div#modal #ok')));
    expect(find('#application').hasAttribute('inert')).toBe(true);
    // The entry is held back by one microtask, so an answer given directly in the click would get
    // in first and turn the order round.
    document.body.addEventListener('click', async () => {
      await Promise.resolve();
      order.push('heard');
    });
    find('#ok').click();
    await answer;
    expect(order).toEqual(['heard', 'answered']);
    expect(document.activeElement).toBe(find('#opener'));
    expect(find('#application').hasAttribute('inert')).toBe(false);
  });

  it('takes the Escape key as a no', async () => {
    const answer = ask();
    await vi.waitFor(() => expect(find('#modal')).toBeTruthy());
    press('Escape');
    await expect(answer).rejects.toMatchObject({ name: 'Cancelled' });
  });

  it('is named by its message when its header is blank', async () => {
    const closed = new NotifyView().show({ header: ' ', body: 'Too high', ok: 'OK' });
    await vi.waitFor(() => expect(find('#modal')).toBeTruthy());
    expect(find('[aria-modal]').getAttribute('aria-labelledby')).toBe('modal-body');
    find('#ok').click();
    await closed;
  });

  it('scrolls a long text by keyboard, with the focus on its buttons', async () => {
    const closed = new NotifyView().show({ body: 'Long', ok: 'OK' });
    await vi.waitFor(() => expect(find('#modal')).toBeTruthy());
    const body = find('#modal-body');
    // `clientHeight` is read-only and is 0 without layout, so an own property shadows it. PageDown
    // comes first to leave ArrowUp room to scroll back; if the two arrows cancel out, the 90 is
    // PageDown's share of 100.
    Object.defineProperty(body, 'clientHeight', { value: 100 });
    for (const key of ['PageDown', 'ArrowDown', 'ArrowUp']) press(key);
    expect(body.scrollTop).toBe(90);
    expect(document.activeElement).toBe(find('#ok'));
    find('#ok').click();
    await closed;
  });

  it('answers no for a person who has left', async () => {
    const answer = ask();
    await vi.waitFor(() => expect(find('#modal')).toBeTruthy());
    dismissDialog();
    await expect(answer).rejects.toThrow();
    // With no dialog left open, a second call must do nothing and not throw.
    dismissDialog();
    expect(find('#modal')).toBeNull();
  });

  it('waits for the one before, whatever became of it', async () => {
    // Both are asked for at once. The catch lets the first button be a yes or a no without failing
    // the test.
    const answers = [ask().catch(() => {}), new NotifyView().show({ body: 'second', ok: 'Go' })];
    for (const _answer of answers) {
      await vi.waitFor(() => expect(document.querySelectorAll('#modal')).toHaveLength(1));
      find('#modal button').click();
    }
    await Promise.all(answers);
    expect(find('#modal')).toBeNull();
  });
});

it('shows the newest message under a key, and refuses an unknown one', async () => {
  const shown: string[] = [];
  const message = (text: string) => async () => shown.push(text);
  MessageRepo.add();
  MessageRepo.add(
    { type: 'Dialog', key: 'TWICE', message: message('old') },
    { type: 'Dialog', key: 'TWICE', message: message('new') },
  );
  await MessageRepo.display(MessageRepo.Dialog.TWICE);
  expect(shown).toEqual(['new']);
  // Every plain object inherits `constructor`, so a careless lookup would find a function there.
  // The refusal has to be a rejected promise, as a direct throw would escape before `expect` is
  // called.
  await expect(QV.Actions.notify({ key: 'constructor' })).rejects.toThrow();
});

it('shows a banner text as it is typed, never as markup', () => {
  // Read as markup, the tag would become an element and vanish from `textContent`.
  Banner.show({ text: '<img src=x>\n\tnext', type: 'error' });
  expect(find('.notyf__message').textContent).toBe('<img src=x>\n\tnext');
});

it('keeps a banner that came with the new screen until the app is used there, and one of the lasting ones', async () => {
  // The page that the test before has filled is gone.
  vi.resetModules();
  // This hides the Banner imported at the top, which still belongs to the modules loaded before
  // the reset.
  const { Banner } = await import('./Banner');
  // A dismissed toast can stay in the page while it fades out, so those already disappearing don't
  // count.
  const shown = () =>
    [...document.querySelectorAll('.notyf__toast:not(.notyf__toast--disappear)')].map(
      (toast) => toast.textContent,
    );
  for (const text of ['Monday', 'Tuesday']) Banner.show({ text, stays: true });
  Banner.show({ text: 'Changed', type: 'success' });
  Banner.leaveScreen();
  expect(shown()).toEqual(['Tuesday', 'Changed']);
  // A key press counts as using the screen. "Changed" survived the first `leaveScreen` because
  // nothing had been pressed since it was shown; now it goes, and the lasting "Tuesday" stays.
  press('Tab');
  Banner.leaveScreen();
  expect(shown()).toEqual(['Tuesday']);
});

it('gives the focus back with a notice that goes, and leaves nothing of it for readers', async () => {
  vi.resetModules();
  const { Banner } = await import('./Banner');
  Banner.show({ text: "Don't" });
  expect(find('[role=alert]').textContent).toBe("Don't");
  find('.notyf__dismiss-btn').focus();
  find('.notyf__dismiss-btn').click();
  const toast = find('.notyf__toast');
  // The browser's own name for the event and the one that the library finds here.
  for (const name of ['animationend', 'webkitAnimationEnd']) toast.dispatchEvent(new Event(name));
  expect(document.activeElement).toBe(find('#opener'));
  // The whole body is searched after a pause, so a copy of the text kept outside the toast must be
  // gone too.
  await new Promise((done) => setTimeout(done, 150));
  expect(document.body.textContent).not.toContain("Don't");
});

it('never brings back a wait notice that was taken away before its text came', async () => {
  const shown = displayMessage('WAIT');
  // This runs while the text is still being looked up. If the counter stood at 0, the display took
  // 1 and this makes it 2, so the late text finds 1 !== 2 and is dropped.
  removeMessage();
  await shown;
  expect(find('#notice')).toBeNull();
  Ruvex.rules.add({
    id: 'wait',
    trigger: 'T',
    resolve: [{ action: 'displayMessage', data: 'WAIT' }],
  });
  await Ruvex.trigger('T');
  expect(find('#notice').textContent).toBe('Wait');
  removeMessage();
});
