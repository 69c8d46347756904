import { QV } from '@/application';
import type { Mixin } from '@/core/registry';
import { CurrentContext } from '@/core/session';
import { isScreenshotMode } from '../utilities/deviceStatusUtils';

/** Pictures of a diary show the affidavit of those who fill it in, whoever takes them. */
export const Tev_ConfigureAffidavitForScreenshots_Mixin: Mixin = (Base) =>
  class extends Base {
    configureAffidavit(): void {
      const [accessRole] = this.model.get('accessRoles') ?? [];
      const context = CurrentContext();
      const { role } = context;
      if (isScreenshotMode() && accessRole) context.role = QV.StudyDesign.roles.get(accessRole) as any;
      try {
        super.configureAffidavit();
      } finally {
        context.role = role;
      }
    }
  };
