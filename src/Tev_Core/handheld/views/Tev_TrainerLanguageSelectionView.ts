/*
 * Gives the trainer's language screen a drop-down built from the study's language mixin. `render`
 * draws the page, waits for the language data and then attaches the list to the select element.
 */
import { QV } from '@/application';
import { COOL, mix } from '@/core/registry';
import type { LanguageItem } from '@/core/views/languages';
import { TrainerLanguageSelectionView } from '@/core/views/TrainerLanguageSelectionView';
import { attachLanguageDropDown } from '@/Tev_Core/common/mixins/languageDropDown';
import { Tev_createLanguageSelection_Mixin } from '@/Tev_Core/common/mixins/Tev_createLanguageSelection_Mixin';

const Base = COOL.getClass('TrainerLanguageSelectionView', TrainerLanguageSelectionView);

/** In training every active language can be tried. */
export class Tev_TrainerLanguageSelectionView extends mix(Base).with(Tev_createLanguageSelection_Mixin) {
  async render(): Promise<this> {
    // The page has to exist first: `$language` below is an element of it.
    await this.buildHTML({}, true);
    const items = await this.createLanguageSelectionData();
    this.delegateEvents();
    attachLanguageDropDown(this.$language[0], items, this.getTemplate(this.languageSelectionTemplate));
    return this;
  }

  /**
   * Takes no arguments, so the call in `render` lands here and reaches the mixin with both flags
   * set.
   */
  createLanguageSelectionData(): Promise<LanguageItem[]> {
    return super.createLanguageSelectionData(true, true);
  }
}

COOL.add('TrainerLanguageSelectionView', Tev_TrainerLanguageSelectionView);
QV.View.TrainerLanguageSelectionView = Tev_TrainerLanguageSelectionView;
