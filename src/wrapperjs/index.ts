import './Wrapper';
import './DeviceUtils';

export { AlarmUtils } from './AlarmUtils';
