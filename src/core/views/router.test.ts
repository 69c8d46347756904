/*
 * Checks the router with two small pages registered in place of the real login and dashboard. Each
 * page shows its class name as its text, which tells the tests what is on screen. They cover the
 * order of trigger and drawing, data handed over once, overlapping requests and a retry after a
 * failure.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { COOL } from '../registry';
import { Ruvex } from '../rules';
import { PageView } from './PageView';
import { router } from './router';

/**
 * How many of the next drawings fail. With 1 the first throws and the second succeeds; the count
 * then runs below 0, which does no harm until beforeEach sets it back.
 */
let failures = 0;

class Page extends PageView {
  constructor(readonly options: { subject?: string } = {}) {
    super();
  }
  override markup(): string {
    if (failures-- > 0) throw new Error('no storage');
    return this.constructor.name;
  }
}
class Login extends Page {}
class Dashboard extends Page {}

const shown = () => document.querySelector('#application')?.textContent;

beforeEach(() => {
  vi.spyOn(window, 'scrollTo').mockReturnValue(undefined);
  failures = 0;
  // The names must be those in the router's table of screens, since it creates its views by them.
  COOL.add('LoginView', Login);
  COOL.add('DashboardView', Dashboard);
});
afterEach(() => {
  Ruvex.rules.remove('slow');
  vi.restoreAllMocks();
});

it('fires the trigger of the route first, hands over data once, and goes on though a rule fails', async () => {
  const before = vi.fn(() => {
    throw new Error('no country code');
  });
  Ruvex.rules.add({ id: 'slow', trigger: 'NAVIGATE:application/login', resolve: [{ action: before }] });
  await router.flash({ subject: 'S' }).navigate('login', { trigger: true });
  expect(before).toHaveBeenCalledOnce();
  expect(shown()).toBe('Login');
  expect((router.view() as Page).options).toEqual({ subject: 'S' });
  expect(router.controllers.application.view).toBe(router.view());
  await router.navigate('dashboard');
  // The first navigate used up the data, so the second screen starts with empty options.
  expect((router.view() as Page).options).toEqual({});
});

it('shows the screen that was asked for last, also when an earlier one is slower', async () => {
  let go = () => {};
  const wait = new Promise<void>((resolve) => {
    go = resolve;
  });
  Ruvex.rules.add({ id: 'slow', trigger: 'NAVIGATE:application/login', resolve: [{ action: () => wait }] });
  // Not awaited: the rule holds this request back while the dashboard takes a newer turn. Once
  // released, the login finds that its turn has passed and isn't displayed.
  const slow = router.navigate('login');
  await router.navigate('dashboard');
  go();
  await slow;
  expect(shown()).toBe('Dashboard');
});

it('offers to try again when a screen cannot be drawn, and hides the busy indicator', async () => {
  failures = 1;
  await router.flash({ subject: 'S' }).navigate('dashboard');
  expect(document.querySelector('#spinner')).toBeNull();
  document.querySelector<HTMLElement>('#retry')?.click();
  await vi.waitFor(() => expect(shown()).toBe('Dashboard'));
  // The failed attempt had already taken the data, so the retry must hand it over again.
  expect((router.view() as Page).options).toEqual({ subject: 'S' });
});
