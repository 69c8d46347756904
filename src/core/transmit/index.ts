import './actions';
import './transmitQuestionnaire';

export { isOnline, isStudyOnline } from './connection';
export { queueEvents, transmitAll } from './queue';
export { keepSending, sendWaiting } from './retry';
export { ServiceError } from './ServiceError';
export { transmitLogs } from './transmitLogs';
export { credentials, WebService } from './WebService';
