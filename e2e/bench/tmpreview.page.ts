/*
 * Measures in the browser how long a review screen with 200 looping entries takes to render and to
 * react to a click on a row. It sets language, texts and an empty study design first, then fills
 * the storage engine and builds the widget on top of it. The engine is looked up by the same class
 * name and loop id that the model carries, so both work on the same entries.
 */
import '@/application';
import '@/coreSettings';
import '@/Errors';
import '@/pageSettings';
import '@/styles/index.css';
import { QV } from '@/application';
import { mergeObjects } from '@/core/registry';
import { templates } from '@/core/text';
import '@/core/questionnaire';
import looping from '@/trial/common_study/looping';
import '@/Tev_Core/common/engines';
import { BaseTevEngine } from '@/Tev_Core/common/engines/BaseTevEngine';
void mergeObjects;
templates.set(looping.templates as any, { add: true, merge: true, remove: false });
QV.Preferred = { language: 'en', locale: 'US' };
QV.StudyDesign = {} as any;
const f = (q: string, dataType: string) => ({ questionID: q, questionIT: q, localOnly: true, dataType, consideredForReviewScreen: true, text: q });
const model = { id: 'W', type: 'TevEngineBasedReviewScreen', uniqueLoopIG: 'L', engineClass: 'LoopingStorageEngine', numMaxLoops: 500, addNextScreen: 'A', editNextScreen: 'A',
 fields: [f('D', 'dateTime'), f('V', 'value')], buttons: [{ id: 'Add', text: 'ADD', makeAlwaysVisible: true, clickEventHandler: 'addButtonFunc' }],
 sortObjArr: [{ questionID: 'D', dataType: 'date', order: 'desc' }, { questionID: 'V', dataType: 'number', order: 'desc' }] };
Object.assign(globalThis, { bench: async () => {
  const engine: any = BaseTevEngine.getInstance('LoopingStorageEngine', 'L');
  const answers = { where: () => [], on() {}, off() {} } as any;
  const Backbone = (QV.StudyDesign as any, await import('backbone')).default;
  const questionnaire: any = { id: 'Q', answers: new Backbone.Collection(), queryAnswersByID: () => [], getCurrentIGR: () => 0 };
  const make = () => new QV.Widget.TevEngineBasedReviewScreen({ model, parent: document.body, question: { id: 'q', model: new Backbone.Model() }, questionnaire });
  make();
  // Multiplying by 37 scatters the times, so that sorting has work to do: entry 27 falls on minute
  // 999 (16:39), entry 28 on minute 36 (00:36).
  for (let i = 0; i < 200; i++) { engine.addNewStorageObject(); const d = new Date(2026, 0, 1, 0, i * 37 % 1000).ISOLocalTZStamp(); engine.updateValue('D', d, i); engine.updateValue('V', String(i), i);
    engine.loopingValuesObj[i].questionObjs[0].displayValue = d; engine.loopingValuesObj[i].questionObjs[1].displayValue = String(i); }
  const times = [];
  let w: any;
  // Removing the old widget and making the new one stay outside the measured time. Reading
  // offsetHeight forces the layout, which the browser would otherwise put off until after the
  // clock is read.
  for (let r = 0; r < 8; r++) { w?.remove(); w = make(); const t = performance.now(); await w.render(); document.body.offsetHeight; times.push(performance.now() - t); }
  const t = performance.now(); (document.querySelectorAll('.genericDataRowClass')[5] as any).click(); times.push(['click', performance.now() - t] as any);
  // The row count and the selected row's text show that the rows were drawn and the click took
  // effect.
  return [times, document.querySelectorAll('.genericDataRowClass').length, document.querySelector('.loopingDataRowSelected')?.textContent];
} });
void 0;
