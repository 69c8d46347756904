/** Runs in the page: fills in daily diaries as fast as the app lets it and times each step forward. */

const find = <T extends HTMLElement>(selector: string): T | null => document.querySelector<T>(selector);

/** Resolves once a selector matches, within the same task as the change that made it match. */
function appears(selector: string): Promise<HTMLElement> {
  const there = find(selector);
  if (there) return Promise.resolve(there);
  return new Promise((resolve) => {
    const observer = new MutationObserver(() => {
      const found = find(selector);
      if (!found) return;
      observer.disconnect();
      resolve(found);
    });
    observer.observe(document.body, { childList: true, subtree: true, attributes: true });
  });
}

/** After the next frame has been put on the screen. */
const drawn = (): Promise<void> =>
  new Promise((resolve) => {
    requestAnimationFrame(() => {
      const { port1, port2 } = new MessageChannel();
      port1.onmessage = () => resolve();
      port2.postMessage(null);
    });
  });

function enter(selector: string, value: string): void {
  const input = find<HTMLInputElement>(selector);
  if (!input) return;
  input.value = value;
  for (const type of ['input', 'change']) input.dispatchEvent(new Event(type, { bubbles: true }));
}

function answer(screen: string): void {
  const radios = document.querySelectorAll<HTMLInputElement>('section.screen input[type=radio]');
  radios[screen === 'PRTDIARY170' || screen === 'PRTDIARY180' ? 1 : 0]?.click();
  if (screen === 'PRTDIARY150') enter('#TEMPRT1N_left_WIDGET_input', '98');
  if (screen === 'PRTDIARY160') enter('section.screen input[type=tel]', '98');
  if (screen === 'AFFIDAVIT') find('section.screen input[type=checkbox]')?.click();
}

/** One diary from the dashboard back to it. Gives the time from each press of Next to the next screen drawn. */
async function fillIn(): Promise<number[]> {
  const times: number[] = [];
  (await appears('#questionnairesList #PRTDIARY')).click();
  let screen = (await appears('#PRTDIARY section.screen')).classList[1];
  while (screen !== 'AFFIDAVIT') {
    answer(screen);
    const next = await appears('#nextItem:not([disabled])');
    const start = performance.now();
    next.click();
    const shown = await appears(`section.screen:not(.${screen})`);
    await drawn();
    times.push(performance.now() - start);
    screen = shown.classList[1];
  }
  answer(screen);
  (await appears('#nextItem:not([disabled])')).click();
  await appears('#dashboard-view');
  return times;
}

export async function fillInDiaries(count: number): Promise<number[]> {
  const times: number[] = [];
  for (let i = 0; i < count; i++) times.push(...(await fillIn()));
  return times;
}

Object.assign(globalThis, { fillInDiaries });
