/*
 * Prepares a study for the tool's tests and gives them the means to start the tool, compose
 * scripts and answer its messages. `prepareTool` fills the shared registries of texts, messages
 * and templates; `startTool` builds on that, puts a sign-in screen in the page and initialises a
 * controller. The script helpers only produce data, whose metadata repeats the values of the
 * prepared study.
 */
import { readFileSync } from 'node:fs';
import { vi } from 'vitest';
import { QV } from '@/application';
import { MessageRepo } from '@/core/messages';
import { dynamicText, strings, templates } from '@/core/text';
import '@/core/views/router';
import { prepareStudy } from '@/core/views/testing';
import { Tev } from '../Tev';
import type { AutomationController } from './AutomationController';
import { automationDynamicText } from './dynamicText';
import { automationLateBinding_Common, automationLateBinding_HH } from './lateBinding';
import type { Script, ScriptMetaData } from './types';
import '@/wrapperjs';
import './slot';

/**
 * Relative to the working directory, so the tests have to be started from the project's root.
 */
const bundle = 'src/Tev_Core/common/Dittoscope/nls/en-US/automationStrings.doNotTranslate.en_US.json';

/** A study in the development environment with all that late binding brings, but without the tool running. */
export async function prepareTool(): Promise<void> {
  await prepareStudy();
  // Merged into the existing design, whose other fields stay. The version, client and protocol
  // reappear in `metaData` as '1.0' and 'Client P1'; change them together.
  Object.assign(QV.StudyDesign, {
    studyVersion: '1.0',
    clientName: 'Client',
    studyProtocol: { defaultProtocol: 1, protocolList: { 1: 'P1' } },
    dittoscopeConfig: { enabledIn: { dev: true }, accessCode: '3917', forceRecStartView: true },
  });
  // The id has to be a key of `enabledIn` above.
  QV.environment = { id: 'dev' } as any;
  strings.addLanguageResources(JSON.parse(readFileSync(bundle, 'utf8')));
  const dates = { monthsOfYearShort: 'Jan Feb Mar Apr May Jun Jul Aug Sep Oct Nov Dec'.split(' ') };
  const english = { language: 'en', locale: 'US' };
  strings.addLanguageResources({
    ...english,
    namespace: 'CORE',
    dates: { ...dates, meridiem: ['AM', 'PM'] },
  });
  const dateConfigs = { dateFormat: '%d-%b-%Y', timeOutput: '%k:%M' };
  strings.addLanguageResources({ ...english, namespace: 'STUDY', dateConfigs });
  MessageRepo.add(...automationLateBinding_Common[0].messages!);
  for (const { templates: added } of [automationLateBinding_Common[0], automationLateBinding_HH[0]]) {
    templates.set(added!, { remove: false });
  }
  dynamicText.add(automationDynamicText.dynamicText);
  // The spy shows nothing but still records its calls, so a test can check them.
  vi.spyOn(window, 'alert').mockImplementation(() => {});
}

/** The running tool on a sign-in screen. */
export async function startTool(): Promise<AutomationController> {
  await prepareTool();
  document.body.innerHTML = '<div id="application"><div id="login-view"></div></div>';
  // Loaded here, after the setup; the import at the top brings in only the type.
  const { AutomationController } = await import('./AutomationController');
  const tool = new AutomationController();
  // Set before `init`, because some code, such as flashIndicator, reads the controller from this
  // global.
  Tev.Automation = tool;
  await tool.init();
  return tool;
}

export const metaData = (tool: AutomationController): ScriptMetaData => ({
  nativeDate: Date.now(),
  startDate: Date.now(),
  studyVersion: '1.0',
  clinicalTrial: 'Client P1',
  modality: QV.appName,
  autoVersion: 27,
  browser: tool.getBrowser(),
  roleStart: 'subject',
  startingView: 'LoginView',
});

export const command = (event: string, selector: string | null, data: unknown = null, wait = 0) => ({
  wait,
  event,
  selector,
  data,
});

/**
 * The metadata takes index 0, so the first command passed is at index 1.
 */
export const script = (
  tool: AutomationController,
  ...commands: Array<ReturnType<typeof command>>
): Script => [metaData(tool), ...commands];

/** Answers the message that shows next. */
export async function answer(button: 'ok' | 'cancel'): Promise<string> {
  // waitFor tries again only when its callback throws or rejects. A plain null would count as
  // success, hence the rejection.
  await vi.waitFor(() => document.querySelector('#modal #ok') ?? Promise.reject(new Error('No message')));
  // Read before the click, which may take the message away.
  const text = document.querySelector('#modal-body')!.textContent!;
  document.querySelector<HTMLElement>(`#modal #${button}`)!.click();
  return text;
}
