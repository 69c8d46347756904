import './HHTrainingModule_DynamicText';
