type FieldType =
  StringConstructor | NumberConstructor | BooleanConstructor | ObjectConstructor | ArrayConstructor;

interface FieldSchema {
  type?: FieldType;
  /** The record can't be saved without it. */
  required?: boolean;
  /** Stored encrypted. */
  encrypt?: boolean;
}

export type Schema = Record<string, FieldSchema>;

const REFUSED = Symbol('refused');

/** What a type makes of a value. Text forms of numbers and truth values are taken, since records come as XML too. */
const conversions = new Map<FieldType, (value: any) => unknown>([
  [String, (value) => (typeof value === 'object' ? REFUSED : String(value))],
  [Number, toNumber],
  [Boolean, (value) => ({ true: true, false: false })[String(value)] ?? REFUSED],
  [Object, (value) => (typeof value === 'object' ? value : REFUSED)],
  [Array, (value) => (Array.isArray(value) ? value : REFUSED)],
]);

function toNumber(value: unknown): unknown {
  const isNumeric = typeof value === 'number' || (typeof value === 'string' && value.trim() !== '');
  return isNumeric && Number.isFinite(Number(value)) ? Number(value) : REFUSED;
}

function fitValue(field: FieldSchema | undefined, value: unknown): unknown {
  if (value === undefined || value === null || !field?.type) return value;
  return conversions.get(field.type)!(value);
}

/** Parts values into those that the schema takes, in their field's type, and the names of those that it refuses. */
export function fitToSchema(
  schema: Schema,
  values: Record<string, unknown>,
): { accepted: Record<string, unknown>; refused: string[] } {
  const fitted = Object.entries(values).map(
    ([name, value]) => [name, fitValue(schema[name], value)] as const,
  );
  return {
    accepted: Object.fromEntries(fitted.filter(([, value]) => value !== REFUSED)),
    refused: fitted.filter(([, value]) => value === REFUSED).map(([name]) => name),
  };
}

export function missingFields(schema: Schema, values: Record<string, unknown>): string[] {
  return Object.keys(schema).filter((name) => schema[name].required && (values[name] ?? '') === '');
}

/** A field that no schema describes may hold anything, so it is encrypted too. */
export function isEncrypted(schema: Schema, name: string): boolean {
  if (name === 'id') return false;
  return name in schema ? schema[name].encrypt === true : true;
}
