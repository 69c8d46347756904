import './Tev_HHQuestionnaireView';
import './Tev_LoginView';
import './Tev_TrainerLanguageSelectionView';
import './Tev_ContextSwitchingView';
import './Tev_ToolboxView';
