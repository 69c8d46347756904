export { default } from './patientNumberInput';
