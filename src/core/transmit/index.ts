import { QV } from '@/application';
import { COOL } from '../registry';
import './actions';
import './transmitQuestionnaire';

export { isOnline, isStudyOnline } from './connection';
export { transmitAll } from './queue';
export { keepSending } from './retry';
export { ServiceError } from './ServiceError';
export { transmitLogs } from './transmitLogs';
export { credentials, WebService } from './WebService';

COOL.service('Transmit', QV.Transmit);
