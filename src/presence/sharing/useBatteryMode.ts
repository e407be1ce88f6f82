import { useEffect, useState } from 'react';
import { useAuth } from '@/account/AuthContext';
import { eachTimeOnline } from '@/backend/client/online';
import { useFailure } from '@/backend/client/useFailure';
import { humanError } from '@/backend/client/humanError';
import { report, reported } from '@/backend/client/report';
import { readBatteryMode, setBatteryMode } from '@/rooms/sharing';
import { useStore } from '@/store';
import { tellBeacon } from '../beacon/keepBeacon';
import type { BatteryMode } from '@/rooms/ledger/presence';
import { createSettledSwitch } from './settledSwitch';

/** When the user's circles see their battery: null while that is not known, and when it differs between them. */
export function useBatteryMode() {
  const isReady = useAuth().status === 'ready';
  const [mode] = useState(() => createSettledSwitch<BatteryMode | null>(null, readBatteryMode));
  const [problem, setProblem] = useFailure();
  useEffect(() => {
    if (isReady) return eachTimeOnline(() => mode.refresh().catch(reported('battery.read')));
  }, [isReady, mode]);

  async function choose(next: BatteryMode) {
    setProblem(null);
    if (!isReady) return;
    try {
      await mode.change(
        'mode',
        () => next,
        () => setBatteryMode(next),
      );
      setProblem(null); // of an earlier choice that did not arrive
      if (next !== 'never') void tellBeacon(true); // the backend keeps no level that nobody may see
    } catch (error) {
      report(error, 'battery.save');
      setProblem(humanError(error, "Your battery setting didn't save. Nothing changed. Try again."));
    }
  }

  return { mode: useStore(mode.shown), problem, choose };
}
