import type { Access } from '@/platform/device/access.types';
import type { Fix, Location } from '@/platform/place/location.types';
import { placeLabelOf } from '@/presence/beacon/writePolicy';
import type { ExactFix } from '@/rooms/ledger/exactFix';
import { metresBetween } from '@/rooms/ledger/motion';
import { HC_FIX_EVERY_MS } from './hotColdRules';

/** Measured more often than sent: a place that came a moment too early would else leave a gap of two turns. */
const MEASURE_EVERY_MS = 1_000;
const WORST_ACCURACY_M = 5_000;
const FRESH_MS = 60_000;
/** Where a browser may know only about where the phone is, it doesn't say so: all its places are this far off. */
const ROUGH_M = 1_000;
/** How many such places in a row aren't the phone still looking for a better one. */
const ROUGH_FIXES = 3;

type Sending = {
  watch: Location['watch'];
  send: (gameId: string, fix: Pick<Fix, 'latitude' | 'longitude' | 'accuracy'>) => Promise<unknown>;
};

/**
 * Sends a game the phone's place every few seconds, until what it answers is called, and tells each time whether it gets
 * nothing but rough ones. Fails when it can't start.
 */
export const createFixSender =
  ({ watch, send }: Sending) =>
  async (
    gameId: string,
    onSent: (isRough: boolean) => void,
    onFailed: (error: unknown) => void,
  ): Promise<() => void> => {
    let isStopped = false;
    let sentAt = Number.NEGATIVE_INFINITY;
    let rough = 0;
    const release = await watch(MEASURE_EVERY_MS, ({ latitude, longitude, accuracy }) => {
      const now = Date.now();
      if (isStopped || now - sentAt < HC_FIX_EVERY_MS) return;
      sentAt = now;
      const told = accuracy !== null && Number.isFinite(accuracy) ? Math.min(accuracy, WORST_ACCURACY_M) : null;
      rough = told !== null && told >= ROUGH_M ? rough + 1 : 0;
      const isRough = rough >= ROUGH_FIXES;
      send(gameId, { latitude, longitude, accuracy: told }).then(() => onSent(isRough), onFailed);
    });
    return () => {
      isStopped = true;
      release();
    };
  };

/** Where the phone is, and how many of the room are near. */
export type HcHere = { label: string | null; inside: (radius: number) => number };

type Looking = Pick<Location, 'lastKnown' | 'current' | 'placeAt'> & {
  access: () => Promise<Access>;
  readExact: (roomId: string) => Promise<ReadonlyMap<string, Pick<ExactFix, 'lat' | 'lng'>>>;
};

/** Null when the app may not know where the phone is; it never asks for that. */
export const createHereNow =
  ({ access, lastKnown, current, placeAt, readExact }: Looking) =>
  async (roomId: string, myMemberId: string): Promise<HcHere | null> => {
    if (!(await access()).granted) return null;
    const fix = (await lastKnown(FRESH_MS)) ?? (await current('high'));
    const [label, members] = await Promise.all([
      placeAt(fix).then(placeLabelOf, () => null),
      readExact(roomId).catch(() => new Map<string, Pick<ExactFix, 'lat' | 'lng'>>()),
    ]);
    const here = { lat: fix.latitude, lng: fix.longitude };
    const distances = [...members].filter(([id]) => id !== myMemberId).map(([, at]) => metresBetween(here, at));
    return { label, inside: (radius) => distances.filter((metres) => metres <= radius).length };
  };
