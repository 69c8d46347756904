import { type Subject, Subjects } from '../storage/models/Subject';

/** The participant whose diary this device is. Everybody gets the same record, so that a change shows at once. */
export const CurrentSubject = {
  /** The record, once somebody has asked for it. */
  subject: undefined as Subject | undefined,

  async getSubject(): Promise<Subject | undefined> {
    if (this.subject) return this.subject;
    const stored = (await Subjects.fetchCollection()).at(0) as Subject | undefined;
    this.subject ??= stored;
    return this.subject;
  },

  /** The next reader gets what is stored. */
  clearSubject(): void {
    this.subject = undefined;
  },
};
