export type AnyClass = new (...args: any[]) => any;

/**
 * The class registry. Whoever wants to extend a class takes the one that is registered now, derives from it
 * and registers the result under the same name, so the last registration is the class in use.
 */
class ClassRegistry {
  private readonly classes = new Map<string, AnyClass>();
  readonly services = new Map<string, unknown>();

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

  /** Publishes a table of functions under a name. */
  service(name: string, table: unknown): void {
    this.services.set(name, table);
  }
}

export const COOL = new ClassRegistry();
