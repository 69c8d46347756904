export type AnyClass = new (...args: any[]) => any;

/**
 * The class registry. Whoever wants to extend a class takes the one that is registered now, derives from it
 * and registers the result under the same name, so the last registration is the class in use.
 */
class ClassRegistry {
  private readonly classes = new Map<string, AnyClass>();

  add(name: string, registered: AnyClass): void {
    this.classes.set(name, registered);
  }

  getClass<T extends AnyClass = any>(name: string, fallback?: T): T {
    return (this.classes.get(name) ?? fallback) as T;
  }

  /** An instance of the class that is registered at this moment. */
  new(name: string, ...args: unknown[]): any {
    const Registered = this.classes.get(name);
    if (!Registered) throw new Error(`No class is registered as "${name}"`);
    return new Registered(...args);
  }

  /** Study code publishes its tables of functions here as well; the app itself reads them from `QV`. */
  service(_name: string, _table: unknown): void {}
}

export const COOL = new ClassRegistry();
