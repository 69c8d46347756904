import type { StoredRecord } from '@/dataaccess';
import { fieldEncryption } from './fieldEncryption';
import { isEncrypted, type Schema } from './schema';

export interface ReadOptions {
  /** Keeps a value that can't be decrypted as it is stored; without it the read fails. */
  onExceptionKeepOriginal?: boolean;
}

/** The record is gone or was written under another key, so that reading it again soon is of no use. */
export class UnreadableRecord extends Error {}

const isEmpty = (value: unknown): boolean => value === undefined || value === null;

function mapFields(record: StoredRecord, change: (name: string, value: any) => unknown): StoredRecord {
  return Object.fromEntries(Object.entries(record).map(([name, value]) => [name, change(name, value)]));
}

/** The form in which a record is stored: plain JSON values, the sensitive ones encrypted. */
export function toStored(schema: Schema, attributes: StoredRecord): StoredRecord {
  const { id, ...fields } = JSON.parse(JSON.stringify(attributes));
  const record = mapFields(fields, (name, value) =>
    isEncrypted(schema, name) && !isEmpty(value) ? fieldEncryption.encrypt(value) : value,
  );
  return isEmpty(id) ? record : { ...record, id };
}

export function fromStored(
  schema: Schema,
  record: StoredRecord,
  { onExceptionKeepOriginal }: ReadOptions = {},
): StoredRecord {
  return mapFields(record, (name, value) => {
    if (!isEncrypted(schema, name) || isEmpty(value)) return value;
    try {
      return fieldEncryption.decrypt(value);
    } catch (error) {
      if (onExceptionKeepOriginal) return value;
      throw new UnreadableRecord(`The stored field ${name} can't be decrypted with this device's key`, {
        cause: error,
      });
    }
  });
}
