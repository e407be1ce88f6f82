/*
 * Keeps sign-in values in the phone's storage, one key per field, and treats storage as optional:
 * a failed read gives null and a failed write or removal is ignored, so callers need no catch.
 */
import { storage } from '@/platform/kept/storage';

/** What the sign-in screens fill in for whoever used the phone last. */
type Field = 'lastEmail' | 'givenName';

const FIELDS: readonly Field[] = ['lastEmail', 'givenName'];
const keyOf = (field: Field) => `velmora.remember.${field}`;

export const recall = (field: Field): Promise<string | null> => storage.read(keyOf(field)).catch(() => null);

export async function remember(field: Field, value: string): Promise<void> {
  // A value of nothing but spaces removes the key instead of storing empty text.
  const text = value.trim();
  await (text ? storage.write(keyOf(field), text) : storage.remove(keyOf(field))).catch(() => {});
}

export const forgetAll = (): Promise<void> => storage.remove(...FIELDS.map(keyOf)).catch(() => {});
