export { default } from './getCountryCode';
