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

  /**
   * Whoever holds the record sees what a sync has stored in its place. Without anything there, the record stays: a form
   * must name its participant.
   */
  async refresh(): Promise<void> {
    const stored = (await Subjects.fetchCollection()).at(0) as Subject | undefined;
    if (stored) this.subject?.clear().set(stored.attributes);
  },

  /** The next reader gets what is stored. */
  clearSubject(): void {
    this.subject = undefined;
  },
};
