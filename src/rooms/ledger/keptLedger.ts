import { currentOwner } from '@/backend/data/owner';
import { idOf, listOf, oneOf } from '@/backend/models/fields';
import { toEntry } from './presence';
import { ledgerOf, readCachedList, saveCachedList } from '../cache/messageCache';
import type { LedgerEntry } from './ledgerEntry';

/*
 * How a room's members were when they were last heard of, for a start without connection. Exact places don't stay on the
 * phone, nor do the addresses of photos, which end.
 */

export function keepLedger(roomId: string, entries: readonly LedgerEntry[]): void {
  const owner = currentOwner();
  const kept = entries.map((entry) => ({ ...entry, exact: undefined, photoUri: undefined }));
  if (owner) void saveCachedList(owner, ledgerOf(roomId), kept);
}

export async function readKeptLedger(roomId: string): Promise<LedgerEntry[]> {
  const owner = currentOwner();
  return owner ? keptEntries(await readCachedList(owner, ledgerOf(roomId))) : [];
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
