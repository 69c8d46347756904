/*
 * Applies the mixin to the LanguageSelectWidget class obtained from the registry and registers the
 * result under that same name, so questions of this type get the extended widget.
 */
import { COOL, mix } from '@/core/registry';
import { LanguageSelectWidget } from '@/core/widgets/LanguageSelectWidget';
import { registerWidget } from '@/core/widgets/WidgetBase';
import { Tev_LanguageSelectWidget_Mixin } from '../mixins/Tev_LanguageSelectWidget_Mixin';

const Base: typeof LanguageSelectWidget = mix(
  COOL.getClass('LanguageSelectWidget', LanguageSelectWidget),
).with(Tev_LanguageSelectWidget_Mixin);

export class Tev_LanguageSelectWidget extends Base {}

registerWidget('LanguageSelectWidget', Tev_LanguageSelectWidget);
