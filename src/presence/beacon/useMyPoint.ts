import { useEffect, useState } from 'react';
import { location } from '@/platform/place/location';
import { permissions } from '@/platform/device/permissions';
import { onLedgerStale } from '@/rooms/ledger/staleLedgers';
import { whileInFront } from '@/rooms/whileInFront';
import type { Point } from '@/rooms/ledger/motion';

const RENEW_MS = 30_000;
const FRESH_MS = 300_000;

/** Where this phone last knew it was, while that is news. Never asks for the permission, and never starts to measure. */
export function useMyPoint(enabled = true): Point | null {
  const [point, setPoint] = useState<Point | null>(null);
  useEffect(() => (enabled ? followMyPoint(setPoint) : undefined), [enabled]);
  return point;
}

/** Tells the point again and again, until the returned function is called. */
function followMyPoint(tell: (point: Point) => void): () => void {
  let isOver = false;
  async function look() {
    const { granted } = await permissions.read('location');
    const fix = granted ? await location.lastKnown(FRESH_MS) : null;
    if (fix && !isOver) tell({ lat: fix.latitude, lng: fix.longitude });
  }
  const tryToLook = () => void look().catch(() => {}); // the next time may be luckier
  tryToLook();
  // When the phone has just told the others where it is, it knows that itself.
  const releases = [whileInFront(RENEW_MS, tryToLook), onLedgerStale(tryToLook)];
  return () => {
    isOver = true;
    for (const release of releases) release();
  };
}
