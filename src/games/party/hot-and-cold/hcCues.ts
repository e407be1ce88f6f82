import type { HcSignal, HcState } from './hotColdRules';

type Cue = { kind: 'pinged'; by: string | null } | { kind: 'burning' | 'warmer' };

/** Hears what a new answer of the server tells: a ping to whoever hides, a change of heat to the others. */
export function createHcCues(isHider: boolean) {
  let pings: number | null = null;
  let signal: HcSignal | null = null;
  return (state: Pick<HcState, 'pings' | 'signal'>): Cue | null => {
    if (isHider) {
      if (!state.pings) return null;
      const { count, lastFrom } = state.pings;
      const isNew = pings !== null && count > pings; // the first count is what came before the screen opened
      pings = count;
      return isNew ? { kind: 'pinged', by: lastFrom } : null;
    }
    if (state.signal === null || state.signal === signal) return null;
    signal = state.signal;
    return signal === 'burning' || signal === 'warmer' ? { kind: signal } : null;
  };
}
