import { templates } from '../text';

/** What stands above a question's widget. Its element labels the question, and takes the focus when it is new. */
const text = (content: string) =>
  `<div class="question-text" id="{{ id }}-text" tabindex="-1">${content}</div>`;

templates.add([
  { namespace: 'DEFAULT', name: 'Question', template: text('{{ text }}') },
  {
    namespace: 'DEFAULT',
    name: 'AffidavitText',
    template: text(
      '{[ texts.forEach(function (part) { ]}<div class="affidavit-text">{{ part }}</div>{[ }); ]}',
    ),
  },
] as any);
