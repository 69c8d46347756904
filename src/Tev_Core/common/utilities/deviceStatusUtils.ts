/*
 * Offers the core's two mode checks on `Tev.DeviceStatusUtils` and as exports.
 */
import { isScreenshotMode, isTrainer } from '@/core/session/modes';
import { Tev } from '../Tev';

Object.assign(Tev.DeviceStatusUtils, { isTrainer, isScreenshotMode });

export { isScreenshotMode, isTrainer };
