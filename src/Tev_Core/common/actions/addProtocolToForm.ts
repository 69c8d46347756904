import { Logger } from '@/core/log/Logger';
import { BaseQuestionnaireView } from '@/core/questionnaire/BaseQuestionnaireView';
import { Ruvex } from '@/core/rules';

const logger = new Logger('Tev.action:addProtocolToForm');

async function addProtocol(view: any): Promise<void> {
  if (!(view instanceof BaseQuestionnaireView)) {
    logger.error('current view is not an instance of BaseQuestionnaireView', view);
    return;
  }
  const { id, subject } = view;
  if (!subject) {
    logger.error('unable to find subject context for this form');
    return;
  }
  const response = subject.get('custom10');
  if (!response) {
    logger.error('unable to find protocol information (custom10) for this Subject', subject);
    return;
  }
  view.addIT({
    question_id: 'PROTOCOL',
    questionnaire_id: id,
    response,
    IG: 'Protocol',
    IGR: 0,
    IT: 'Protocol',
  });
}

/** A form without its protocol is still a form: no failure here holds it up. */
Ruvex.action('addProtocolToForm', async function () {
  await addProtocol(this).catch((error) => logger.error('Unexpected error occured', error));
});
