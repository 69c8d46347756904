import './Tev_HHQuestionnaireView';
