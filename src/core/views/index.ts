import './AboutView';
import './ChangeSecretQuestionView';
import './ContextSwitchingView';
import './DashboardView';
import './ForgotPasswordView';
import './NewPasswordView';
import './ScreenshotViews';
import './SetAlarmView';
import './SetTimeZoneView';
import './SetupView';
import './SupportView';
import './ToolboxView';
import './TrainerLanguageSelectionView';

export { LoginView } from './LoginView';
export { PageView } from './PageView';
export { router } from './router';
export { View } from './View';
