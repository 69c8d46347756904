import { templates } from '../text';

/** What stands above a question's widget: a heading that labels the question and takes the focus when it is new. */
const text = (content: string) =>
  `<div class="question-text" id="{{ id }}-text" role="heading" aria-level="2" tabindex="-1">${content}</div>`;

templates.add([
  { namespace: 'DEFAULT', name: 'Question', template: text('{{ text }}') },
  {
    namespace: 'DEFAULT',
    name: 'AffidavitText',
    template: text(
      '{[ texts.forEach(function (part) { ]}<div class="affidavit-text">{{ part }}</div>{[ }); ]}',
    ),
  },
]);
