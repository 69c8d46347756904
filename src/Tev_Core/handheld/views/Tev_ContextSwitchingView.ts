/*
 * Mixes language selection and login set-up into the registered context-switching view, then
 * publishes the result under the same name in `COOL` and `QV.View`.
 */
import { QV } from '@/application';
import { COOL, mix } from '@/core/registry';
import { ContextSwitchingView } from '@/core/views/ContextSwitchingView';
import { Tev_createLanguageSelection_Mixin } from '@/Tev_Core/common/mixins/Tev_createLanguageSelection_Mixin';
import { Tev_userLoginSetup_Mixin } from '@/Tev_Core/common/mixins/Tev_userLoginSetup_Mixin';

/**
 * Looked up before the `add` below takes over this name.
 */
const Base = COOL.getClass('ContextSwitchingView', ContextSwitchingView);

export class Tev_ContextSwitchingView extends mix(Base).with(
  Tev_createLanguageSelection_Mixin,
  Tev_userLoginSetup_Mixin,
) {}

COOL.add('ContextSwitchingView', Tev_ContextSwitchingView);
QV.View.ContextSwitchingView = Tev_ContextSwitchingView;
