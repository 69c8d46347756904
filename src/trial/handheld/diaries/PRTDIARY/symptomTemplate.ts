import { templates } from '@/core/text';

/** Ten questions differ in their last paragraph only, the symptom: that is what must catch the eye. */
templates.add([
  {
    namespace: 'PRTDIARY',
    name: 'SymptomQuestion',
    template: `{[ var end = Math.max(0, text.lastIndexOf('<br><br>')); ]}
      <div class="question-text" id="{{ id }}-text" role="heading" aria-level="2" tabindex="-1">
        <span class="symptom-lead">{{ text.slice(0, end) }}</span>
        <strong class="symptom">{{ text.slice(end).replace(/^(<br>)+/, '') }}</strong>
      </div>`,
  },
]);
