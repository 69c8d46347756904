type Action = () => Promise<unknown>;

/** Runs one action at a time, in the order of adding. On an idle queue an action starts at once. */
export class ActionQueue {
  private readonly waiting: Action[] = [];
  private running = false;

  run<T>(action: () => Promise<T>): Promise<T> {
    return new Promise((resolve, reject) => {
      this.waiting.push(() => action().then(resolve, reject));
      if (!this.running) this.next();
    });
  }

  private readonly next = (): void => {
    const action = this.waiting.shift();
    this.running = action !== undefined;
    action?.().then(this.next);
  };
}
