import './HHTrainingModule_Branching';
