import { useFocusEffect } from 'expo-router';
import { useCallback, useState } from 'react';
import { report } from '@/backend/client/report';
import { createSettledSwitch } from '@/presence/sharing/settledSwitch';
import { readReceiptsOn, setReadReceipts } from '@/rooms/receipts';
import { createStore, useStore } from '@/store';

function createReceipts() {
  /** Null while the backend has never said. */
  const choice = createSettledSwitch<boolean | null>(null, async () => {
    const isOn = await readReceiptsOn();
    if (isOn === null) throw new Error('The backend did not say.');
    return isOn;
  });
  const problem = createStore<string | null>(null);
  return {
    isOn: choice.shown,
    problem,
    read: () => void choice.refresh().catch(() => {}), // it is reported where it failed, and what was known stays
    async set(on: boolean) {
      let answer = on;
      problem.set(null);
      try {
        await choice.change(
          'receipts',
          () => answer,
          async () => {
            answer = await setReadReceipts(on);
          },
        );
      } catch (error) {
        report(error, 'you.readReceipts');
        problem.set('That was not changed. Try again.');
      }
    },
  };
}

/** Whether others see what the user has read, and the user what they have. */
export function useReadReceipts() {
  const [{ isOn, problem, read, set }] = useState(createReceipts);
  useFocusEffect(useCallback(() => read(), [read]));
  return { isOn: useStore(isOn), problem: useStore(problem), set };
}
