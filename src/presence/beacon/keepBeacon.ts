import { battery } from '@/platform/device/battery';
import { markLedgerStale } from '@/rooms/ledger/staleLedgers';
import type { Room } from '@/rooms/room';
import { whileInFront } from '@/rooms/whileInFront';
import type { Store } from '@/store';
import { startBeaconTask } from './beaconTask';
import { captureBeacon } from './capture';
import { taskShouldStop } from './writePolicy';

const EVERY_MS = 300_000;

/** Tells the others about this phone now, and sees to it that it goes on telling where it is. Never fails. */
export async function tellBeacon(force: boolean, isOver = () => false): Promise<void> {
  const outcome = await captureBeacon({ force });
  if (outcome === 'written') markLedgerStale();
  // The capture has found out how often the phone is to tell its place from now on.
  if (!isOver() && !taskShouldStop(outcome)) await startBeaconTask();
}

/** Keeps what the others see of this phone current, and tells each new room at once, until the returned function is called. */
export function keepBeacon(rooms: Store<readonly Pick<Room, 'id'>[]>): () => void {
  let isOver = false;
  const tell = (force = false) => void tellBeacon(force, () => isOver);
  const idsNow = () => new Set(rooms.get().map(({ id }) => id));
  let told = idsNow();
  function tellNew() {
    const ids = idsNow();
    if ([...ids].some((id) => !told.has(id))) tell(true);
    told = ids;
  }
  tell(true);
  const releases = [rooms.subscribe(tellNew), whileInFront(EVERY_MS, tell), battery.onLevel(() => tell())];
  return () => {
    isOver = true;
    for (const release of releases) release();
  };
}
