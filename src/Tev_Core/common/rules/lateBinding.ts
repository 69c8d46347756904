/*
 * Starts the late binding of the study's configuration when the application resolves its
 * dependencies. The manager class is looked up by name in COOL, and the action returns without
 * waiting for the processing to end.
 */
import { QV } from '@/application';
import { COOL } from '@/core/registry';
import type { StudyDesignFragment } from '@/core/StudyDesign';
import type { TevLateBindingManager } from '../classes/TevLateBindingManager';

export default {
  rules: [
    {
      id: 'resolveLateBoundTevDependencies',
      trigger: 'APPLICATION:ResolveStudyDependencies',
      salience: 10,
      resolve: [
        {
          action({ environment }) {
            COOL.getClass<typeof TevLateBindingManager>('TevLateBindingManager')
              .processLateBindingConfigs(environment, QV.StudyDesign.lateBinding)
              // The manager has logged why.
              .catch(() => {});
          },
        },
      ],
    },
  ],
} satisfies StudyDesignFragment;
