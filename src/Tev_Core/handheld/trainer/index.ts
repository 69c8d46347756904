import './Tev_TrainerData_HH';
