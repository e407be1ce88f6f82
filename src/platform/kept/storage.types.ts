/**
 * Texts by key, kept until they are removed. A write that the phone has no room for rejects. Whoever leaves the phone
 * takes them all along, but for those that `account/accountData` names; what an account keeps goes through
 * `backend/data/accountStorage`.
 */
export type KeyValueStorage = {
  read(key: string): Promise<string | null>;
  /** The stored texts in the order of the keys, null where there is none. */
  readMany(keys: readonly string[]): Promise<(string | null)[]>;
  write(key: string, text: string): Promise<void>;
  /** Every stored key that begins with the prefix, in no particular order. */
  keys(prefix: string): Promise<string[]>;
  /** Keys that hold nothing are no error. */
  remove(...keys: string[]): Promise<void>;
};
