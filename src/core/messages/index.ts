import './actions';

export { Banner, type BannerOptions } from './Banner';
export { ConfirmView } from './ConfirmView';
export { Cancelled, type DialogContent, DialogView, dismissDialog } from './DialogView';
export { MessageHelpers } from './MessageHelpers';
export { MessageRepo } from './MessageRepo';
export { NotifyView } from './NotifyView';
export { Spinner, SpinnerView, whileBusy } from './Spinner';
export type * from './types';
export { displayMessage, removeMessage } from './waitNotice';
