import type { StudyDesignFragment } from '@/core/StudyDesign';

export default {
  templates: [
    {
      name: 'PatientNumberInput',
      namespace: 'Tev',
      template: `<div class="form-group">
        <input type="tel" id="{{ id }}" placeholder="{{ placeholder }}" name="{{ name }}"
          maxlength="{{ maxLength }}" class="form-control {{ className }}">
      </div>`,
    },
  ],
} satisfies StudyDesignFragment;
