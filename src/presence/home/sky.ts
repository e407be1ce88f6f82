import type { LedgerEntry } from '@/rooms/ledger/ledgerEntry';
import type { Point } from '@/rooms/ledger/motion';
import { isDarkAt, isLowBattery, newestLight, skyIsStale } from '@/rooms/ledger/presence';
import type { Situation } from './captions';
import { distanceOf } from './kit/cardPerson';
import type { HomeDistance } from './kit/heroWords';

type Member = LedgerEntry & { distance: HomeDistance | null };

/** A circle as its home shows it at one moment. */
export type Sky = {
  now: number;
  situation: Situation;
  /** Nobody has been heard of for hours. That is so whatever else the situation is. */
  isStale: boolean;
  mine: LedgerEntry | undefined;
  others: Member[];
  /** Those of the others who have not paused. */
  sharing: Member[];
  /** Somebody whose phone is about to go off. */
  low: Member | undefined;
  /** When anybody else was last heard of. */
  newest: string | null;
};

type Viewer = {
  isPaused: boolean;
  isOffline: boolean;
  /** The backend has not answered yet: the members are those of last time, and say nothing of how long they are silent. */
  isReading: boolean;
  point: Point | null;
};

export function skyOf(entries: readonly LedgerEntry[], now: number, viewer: Viewer): Sky {
  const { isPaused, isOffline, isReading, point } = viewer;
  const others = entries
    .filter(({ isSelf }) => !isSelf)
    .map((entry) => ({ ...entry, distance: distanceOf(entry, now, point) }));
  const isStale = !isReading && skyIsStale(entries, now);
  return {
    now,
    situation: isPaused ? 'paused' : isOffline ? 'offline' : isStale ? 'stale' : 'fresh',
    isStale,
    mine: entries.find(({ isSelf }) => isSelf),
    others,
    sharing: others.filter(({ darkUntil }) => !isDarkAt(darkUntil, now)),
    low: isReading ? undefined : others.find((entry) => isLowBattery(entry, now)),
    newest: newestLight(entries, now),
  };
}
