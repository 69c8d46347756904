import './actions';

export { Banner } from './Banner';
export { ConfirmView } from './ConfirmView';
export { dismissDialog } from './DialogView';
export { isConfirmed } from './isConfirmed';
export { MessageHelpers } from './MessageHelpers';
export { MessageRepo } from './MessageRepo';
export { NotifyView } from './NotifyView';
export { Spinner, SpinnerView, whileBusy } from './Spinner';
export type * from './types';
export { displayMessage, removeMessage } from './waitNotice';
