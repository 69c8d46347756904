import { Logger } from '@/core/log/Logger';
import type { Mixin } from '@/core/registry';
import { Ruvex } from '@/core/rules';
import { attachLanguageDropDown } from './languageDropDown';

const logger = new Logger('Tev_userLoginSetup_Mixin');

/** Completes a sign-in screen, and tells the study's rules before anybody can use it. */
export const Tev_userLoginSetup_Mixin: Mixin = (Base) =>
  class Tev_userLoginSetup_Mix extends Base {
    async userLoginSetup(): Promise<this> {
      try {
        await this.setUpLanguageChoice();
        await this.renderUsers();
        this.showArrows();
        await this.drawInUserLanguage();
      } catch (error) {
        logger.error('render Exception', error);
      }
      this.delegateEvents();
      this.buildSelectors();
      // Last, since a browser may have filled in a password while the screen was being drawn.
      this.validate();
      logger.trace('Finished rendering LoginView');
      return this;
    }

    /** Administrators may read the screen in any language that the study offers here. */
    private async setUpLanguageChoice(): Promise<void> {
      const items = await this.createLanguageSelectionData();
      if (this.user?.get('userType') !== 'Admin') return;
      this.$forgotPassword.prop('hidden', true);
      this.$('#admin-language-selection').prop('hidden', false);
      attachLanguageDropDown(this.$language[0], items, this.getTemplate(this.languageSelectionTemplate));
    }

    private showArrows(): void {
      const { hasBackArrow, hasForwardArrow } = this;
      if (hasBackArrow && !hasForwardArrow) this.$next.prop('hidden', true);
      if (hasForwardArrow && !hasBackArrow) this.$back.prop('hidden', true);
      if (hasBackArrow || hasForwardArrow) this.$footer.prop('hidden', false);
    }

    /** Another drawing fires the trigger itself. */
    private async drawInUserLanguage(): Promise<void> {
      if (await this.translateToUserLanguage()) {
        this.undelegateEvents();
        await this.render();
      } else {
        await Ruvex.trigger(`${this.viewTriggerName}:Rendered`, { subject: this.subject }, this);
      }
    }
  };
