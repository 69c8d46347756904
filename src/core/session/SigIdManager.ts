import { COOL } from '../registry';
import { randomId } from './digests';

/** Names each form for good: the back end knows a form that it gets twice by this id. */
export class SigIdManager {
  static async generateSigId(date: Date): Promise<string> {
    return `SA.${date.getTime().toString(16)}${randomId()}`;
  }

  generateSigId(date: Date): Promise<string> {
    return SigIdManager.generateSigId(date);
  }
}

COOL.add('SigIdManager', SigIdManager);
