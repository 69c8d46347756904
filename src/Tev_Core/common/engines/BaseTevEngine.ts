import { Tev } from '../Tev';

const engines = new Map<string, BaseTevEngine>();

/**
 * An object that several modules reach by its key, while a questionnaire is open. A subclass declares its fields
 * and sets them in `initializeValues`: a field with an initial value would reset an engine that is already held.
 */
export class BaseTevEngine {
  declare key: string;
  declare engineInstance: Map<string, BaseTevEngine>;

  /** Gives the engine that is held under the key, if there is one. */
  constructor(key = '') {
    const held = engines.get(key);
    // biome-ignore lint/correctness/noConstructorReturn: one engine a key, however it is asked for
    if (held) return held;
    this.initializeValues();
    if (!key) return;
    this.key = key;
    this.engineInstance = engines;
    engines.set(key, this);
  }

  /** The engine under a key, made now if there is none; nothing without a class name or key. */
  static getInstance<T extends BaseTevEngine>(className?: string, key?: string): T | null {
    if (!className || !key) return null;
    return (engines.get(key) ?? new Tev.engineClasses[className](key)) as T;
  }

  initializeValues(): void {}

  /** Forgets the engine under a key, with all that it holds. */
  static deleteInstance(key?: string): boolean {
    if (!key) return false;
    engines.delete(key);
    return true;
  }
}
