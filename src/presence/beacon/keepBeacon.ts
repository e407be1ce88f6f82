import { battery } from '@/platform/battery';
import { markLedgerStale } from '@/rooms/ledger/staleLedgers';
import { whileInFront } from '@/rooms/whileInFront';
import { startBeaconTask } from './beaconTask';
import { captureBeacon } from './capture';
import { taskShouldStop } from './writePolicy';

const EVERY_MS = 300_000;

/** Keeps what the others see of this phone current, until the returned function is called. */
export function keepBeacon(): () => void {
  let isOver = false;

  async function tell(force = false) {
    const outcome = await captureBeacon({ force });
    if (outcome === 'written') markLedgerStale();
    // The capture has found out how often the phone is to tell its place from now on.
    if (!isOver && !taskShouldStop(outcome)) await startBeaconTask();
  }

  void tell(true);
  const releases = [whileInFront(EVERY_MS, () => void tell()), battery.onLevel(() => void tell())];
  return () => {
    isOver = true;
    for (const release of releases) release();
  };
}
