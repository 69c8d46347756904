const TAKEN_WHOLE = Symbol('taken whole by a merge');

function markWhole<T extends object>(value: T): T {
  Object.defineProperty(value, TAKEN_WHOLE, { value: true });
  return value;
}

/** A list that a merge takes as one value in place of joining it. It is the list itself, with a hidden mark. */
export function ArrayRef<T>(list: T[]): T[] {
  return markWhole(list);
}

/** A record that a merge takes as one value in place of merging its fields. */
export function ObjectRef<T extends object>(record: T): T {
  return markWhole(record);
}

const isWhole = (value: unknown): boolean => TAKEN_WHOLE in (value as object);

function isPlainRecord(value: unknown): value is Record<string, unknown> {
  if (typeof value !== 'object' || value === null) return false;
  const prototype = Object.getPrototypeOf(value);
  return prototype === Object.prototype || prototype === null;
}

/** A copy of the lists and records that a later merge could change; everything else is shared. */
function detached(value: unknown): unknown {
  if (Array.isArray(value)) return isWhole(value) ? value : [...value];
  if (isPlainRecord(value)) return isWhole(value) ? value : mergeObjects(value);
  return value;
}

function merged(earlier: unknown, later: unknown): unknown {
  if (Array.isArray(earlier) && Array.isArray(later) && !isWhole(earlier) && !isWhole(later)) {
    return [...earlier, ...later];
  }
  if (isPlainRecord(earlier) && isPlainRecord(later) && !isWhole(earlier) && !isWhole(later)) {
    return mergeObjects(earlier, later);
  }
  return detached(later);
}

/**
 * Joins configuration fragments: records field by field, plain lists end to end, and of any other value the
 * later one. The sources stay as they are.
 */
export function mergeObjects<T = any>(...sources: object[]): T {
  const result: Record<string, unknown> = {};
  for (const source of sources) {
    for (const [key, value] of Object.entries(source)) {
      const joined = Object.hasOwn(result, key) ? merged(result[key], value) : detached(value);
      Object.defineProperty(result, key, {
        value: joined,
        writable: true,
        enumerable: true,
        configurable: true,
      });
    }
  }
  return result as T;
}
