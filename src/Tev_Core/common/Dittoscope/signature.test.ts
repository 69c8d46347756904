/*
 * Records a signature, saves it and plays it back on a second box, which must end up with the same
 * strokes and count as completed. It covers the whole way from the canvas event through the stored
 * script to playback.
 */
import { expect, it, vi } from 'vitest';
import { QV } from '@/application';
import type { SignatureBox } from '@/core/widgets/SignatureBox';
import { ask, fakeCanvas, openQuestionnaire } from '@/core/widgets/testing';
import { startTool } from './testing';

fakeCanvas();

const strokes = [{ points: [{ x: 1, y: 2, time: 3, pressure: 0.5 }] }] as any;
const sign = () => ask<SignatureBox>({ type: 'SignatureBox' }, { questionnaire: openQuestionnaire() });

it('signs again as the tester did', async () => {
  const tool = await startTool();
  vi.spyOn(QV.router, 'view').mockReturnValue({ el: document.body } as any);
  const recorded = await sign();
  tool.startRecording();
  // The first change comes before any strokes are set and the next two with strokes, yet the steps
  // must tell of the signature once.
  recorded.$('canvas').trigger('change');
  for (let stroke = 0; stroke < 2; stroke += 1) {
    recorded.strokes = strokes;
    recorded.$('canvas').trigger('change');
  }
  expect(tool.hrOutput).toEqual(['Sign the Affidavit']);
  tool.stopRecording(true);
  await tool.saveScript('signed');
  recorded.remove();

  // A fresh box, so its strokes can only have come from the script.
  const played = await sign();
  localStorage.setItem('playback_start_date', new Date().toISOString());
  await tool.startPlayback('signed');
  // Playback may still be running when `startPlayback` resolves, so the flag is what tells its
  // end.
  await vi.waitFor(() => expect(tool.playingScript).toBe(false));
  expect([played.strokes, played.completed]).toEqual([strokes, true]);
});
