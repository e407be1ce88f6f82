import { fieldsIn, fieldsOf, textOf } from '@/backend/models/fields';
import { readMark } from '@/backend/data/owner';
import { storage } from '@/platform/kept/storage';
import type { Profile } from './AuthContext';
import type { Account } from './authState';
import { setupOf, setupStep } from './signInRules';

/** What the backend last told of the signed-in user. It lets the app open offline, and is wiped with the rest. */
const KEPT = 'velmora.account.kept';

export async function keepAccount(userId: string, account: Account): Promise<void> {
  if ((await readMark()) !== userId) return; // signed out meanwhile, perhaps in another window
  await storage.write(KEPT, JSON.stringify(account)).catch(() => {});
}

/**
 * Null when nothing is kept of this user that can be read. An unfinished account doesn't count either: where it stands may
 * have changed on another phone, and the wrong step would mail a code.
 */
export async function keptAccount(userId: string): Promise<Account | null> {
  const fields = fieldsIn(await storage.read(KEPT).catch(() => null));
  const profile = profileOf(fields.profile);
  const setup = setupOf(fields.setup);
  return profile?.id === userId && setup && !setupStep(setup) ? { profile, setup } : null;
}

function profileOf(value: unknown): Profile | null {
  const fields = fieldsOf(value);
  const id = textOf(fields.id);
  const display_name = textOf(fields.display_name);
  const hex_tone = textOf(fields.hex_tone);
  if (!id || !display_name || !hex_tone || fields.photo_path === undefined) return null;
  return { id, display_name, hex_tone, photo_path: textOf(fields.photo_path) };
}
