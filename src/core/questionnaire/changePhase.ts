import { Ruvex } from '../rules';
import type { Subject } from '../storage/models/Subject';
import type { BaseQuestionnaireView } from './BaseQuestionnaireView';

interface Phase {
  phase: number;
  phaseStartDateTZOffset: string;
}

interface PhaseChange extends Phase {
  change: boolean;
}

/** Moves the subject of a completed form to another phase, which takes effect when the form is stored. */
Ruvex.action('changePhase', function (this: BaseQuestionnaireView, data: PhaseChange) {
  const { change, phase, phaseStartDateTZOffset } = data;
  if (change) this.data.newPhase = { phase, phaseStartDateTZOffset };
});

/** The subject's record as it is stored with a form, which may still fail: the subject itself stays as it is. */
export const inPhase = (subject: Subject, phase: Phase): Subject => subject.clone().set(phase) as Subject;
