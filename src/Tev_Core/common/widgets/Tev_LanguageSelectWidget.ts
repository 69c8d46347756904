import { QV } from '@/application';
import { COOL, mix } from '@/core/registry';
import { LanguageSelectWidget } from '@/core/widgets/LanguageSelectWidget';
import { Tev_LanguageSelectWidget_Mixin } from '../mixins/Tev_LanguageSelectWidget_Mixin';

const Base = COOL.getClass('LanguageSelectWidget', LanguageSelectWidget);

export class Tev_LanguageSelectWidget extends mix(Base).with(Tev_LanguageSelectWidget_Mixin) {}

QV.Widget.LanguageSelectWidget = Tev_LanguageSelectWidget;
COOL.add('LanguageSelectWidget', Tev_LanguageSelectWidget);
