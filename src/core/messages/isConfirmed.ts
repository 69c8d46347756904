/** Whether the person said yes: the promise of a question rejects when not. */
export const isConfirmed = (question: Promise<unknown>): Promise<boolean> =>
  question.then(
    () => true,
    () => false,
  );
