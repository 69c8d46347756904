/*
 * Mixes language selection and login set-up into the registered login view and publishes the
 * result for lookups through either `COOL` or `QV.View`.
 */
import { QV } from '@/application';
import { COOL, mix } from '@/core/registry';
import { LoginView } from '@/core/views/LoginView';
import { Tev_createLanguageSelection_Mixin } from '@/Tev_Core/common/mixins/Tev_createLanguageSelection_Mixin';
import { Tev_userLoginSetup_Mixin } from '@/Tev_Core/common/mixins/Tev_userLoginSetup_Mixin';

/**
 * Taken before the registration below replaces the entry.
 */
const Base = COOL.getClass('LoginView', LoginView);

export class Tev_LoginView extends mix(Base).with(
  Tev_createLanguageSelection_Mixin,
  Tev_userLoginSetup_Mixin,
) {}

COOL.add('LoginView', Tev_LoginView);
QV.View.LoginView = Tev_LoginView;
