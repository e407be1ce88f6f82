import { currentStay } from '@/backend/data/owner';
import { idOf, listOf, oneOf } from '@/backend/models/fields';
import { toEntry } from './presence';
import { ledgerOf, readCachedList, saveCachedList } from '../cache/messageCache';
import type { LedgerEntry } from './ledgerEntry';

/*
 * How a room's members were when they were last heard of, for a start without connection. Exact places don't stay on the
 * phone, nor do the addresses of photos, which end.
 */

export type KeptLedger = {
  read(): Promise<LedgerEntry[]>;
  keep(entries: readonly LedgerEntry[]): void;
};

/** What the phone keeps of a room for whoever is signed in now. For anybody who comes later it does nothing. */
export function keptLedger(roomId: string): KeptLedger {
  const { userId, isHere } = currentStay();
  return {
    read: async () => (userId ? keptEntries(await readCachedList(userId, ledgerOf(roomId))) : []),
    keep(entries) {
      const kept = entries.map((entry) => ({ ...entry, exact: undefined, photoUri: undefined }));
      if (userId && isHere()) void saveCachedList(userId, ledgerOf(roomId), kept);
    },
  };
}

/** The entries of a stored list, which another version of the app may have written. */
export function keptEntries(list: unknown): LedgerEntry[] {
  const entries = listOf(list).map((stored): LedgerEntry => {
    const entry: { readonly [Field in keyof LedgerEntry]?: unknown } = Object(stored);
    const presence = toEntry(
      {
        member_id: entry.memberId,
        display_name: entry.displayName,
        hex_tone: entry.tone,
        glow: entry.glow,
        activity: entry.activity,
        place_label: entry.placeLabel,
        place_kind: entry.placeKind,
        geohash6: entry.geohash6,
        distance_m: entry.distanceMetres,
        battery_pct: entry.batteryPct,
        captured_at: entry.capturedAt,
        expires_at: entry.expiresAt,
        dark_until: entry.darkUntil,
      },
      null,
    );
    return {
      ...presence,
      userId: idOf(entry.userId),
      isSelf: entry.isSelf === true,
      shares: null,
      batteryMode: oneOf(['never', 'always', 'low'], entry.batteryMode) ?? 'never',
    };
  });
  return entries.filter(({ memberId }) => memberId);
}
