import { QV } from '@/application';
import { buildOrbantaFormat } from '@/core/dates';
import { Logger } from '@/core/log/Logger';
import { BaseQuestionnaireView } from '@/core/questionnaire/BaseQuestionnaireView';
import type { AnswerItem } from '@/core/questionnaire/types';
import { Ruvex } from '@/core/rules';
import { getCollection } from '../utilities/CollectionModelUtils';
import { visitForms } from '../visitForms';

const logger = new Logger('Tev.action:addAttributeFlagStatus');

/** Names an amendment, and where set the time of its enabling. */
function flagsOf(amendment: any, index: number, questionnaire_id: string): AnswerItem[] {
  const item = (IT: string, response: string): AnswerItem => ({
    question_id: IT,
    questionnaire_id,
    response,
    IG: 'AFS',
    IGR: index + 1,
    IT,
  });
  const { ID, enableDT } = amendment.attributes;
  const enabled = enableDT ? [item('AMNDDT1S', buildOrbantaFormat(new Date(enableDT)))] : [];
  return [item('AMNDDC1L', ID), ...enabled];
}

/** Visit forms are complete without ever being open, so their answers are stored directly. */
async function store(answers: AnswerItem[], subject: any, dashboardId: number): Promise<void> {
  await Promise.all(
    answers.map(({ question_id, questionnaire_id, response, IG, IGR }) =>
      new QV.Model.Answer().save({
        subject_id: subject.get('subject_id'),
        question_id,
        questionnaire_id,
        response,
        OQ_Alias: [IG, IGR, question_id].join('.'),
        dashboardId,
      }),
    ),
  );
}

async function addFlags({ questionnaire, subject, dashboardId }: any, view: any): Promise<void> {
  const formId = questionnaire ?? view?.id;
  const amendments = await getCollection('Amendments');
  const answers: AnswerItem[] = amendments.models.flatMap((amendment: any, index: number) =>
    flagsOf(amendment, index, formId),
  );
  if (visitForms.includes(formId)) {
    await store(answers, subject, dashboardId);
  } else if (view instanceof BaseQuestionnaireView) {
    for (const answer of answers) view.addIT(answer);
  } else {
    logger.error('current view is not an instance of BaseQuestionnaireView', view);
  }
}

Ruvex.action('addAttributeFlagStatus', async function (input) {
  await addFlags(input, this).catch((error) => logger.error('Failed to add attribute Flag Status', error));
});
