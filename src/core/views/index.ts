import './DashboardView';
import './SupportView';
import './ToolboxView';

export { PageView } from './PageView';
export { router } from './router';
export { View } from './View';
