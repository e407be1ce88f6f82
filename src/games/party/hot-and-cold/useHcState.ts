import { useEffect, useEffectEvent, useState } from 'react';
import { createSideLists } from '@/games/party/rounds/sideLists';
import { useStore } from '@/store';
import { hcState } from './hotColdData';
import type { HcState } from './hotColdRules';

const POLL_MS = 3_000;

/**
 * What the server tells the user of a game, asked again every few seconds, one answer after the other. `onNews` gets
 * each answer.
 */
export function useHcState(gameId: string, isOn: boolean, onNews: (state: HcState) => void) {
  const [side] = useState(() => createSideLists<HcState | null>(null, 'hotcold.state'));
  const tell = useEffectEvent(onNews);
  useEffect(() => {
    if (!isOn) return;
    const release = side.shown.subscribe(() => {
      const { lists } = side.shown.get();
      if (lists) tell(lists);
    });
    void side.follow(gameId, () => hcState(gameId));
    const beat = setInterval(side.load, POLL_MS);
    return () => {
      release();
      clearInterval(beat);
      side.stop();
    };
  }, [side, gameId, isOn]);
  return { state: useStore(side.shown).lists, reload: side.load };
}
