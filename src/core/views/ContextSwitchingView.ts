import { LoginView } from './LoginView';
import { registerView } from './registerView';
import { router } from './router';

/** Handing the device to another user without signing out first: the way back leads to the dashboard. */
export class ContextSwitchingView extends LoginView {
  static {
    Object.assign(this.prototype, {
      id: 'context-switching-view',
      viewTriggerName: 'CONTEXTSWITCHING',
      hasBackArrow: true,
    });
  }

  override back(): Promise<void> {
    return router.navigate('dashboard');
  }
}

registerView(ContextSwitchingView);
