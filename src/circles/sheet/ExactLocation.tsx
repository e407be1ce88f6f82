/*
 * Joins two live sources to LiveLocation: a store that holds the movement alerts, and local state
 * for travel times. The alerts are read from the backend on mount and changed by the switch;
 * travel times are fetched only when onAsk is called. Both put a failure in a `problem` text to
 * show and do not throw it to the caller.
 */
import { useEffect, useState } from 'react';
import { isWatching, setWatching } from '@/presence/beacon/movementWatches';
import { type TravelLeg, travelProblem, travelTimes } from '@/presence/beacon/travelTimes';
import type { ExactFix } from '@/rooms/ledger/exactFix';
import { LiveLocation } from '@/presence/sharing/LiveLocation';
import { useStore } from '@/store';
import { createMovementAlerts } from './movementAlerts';

type Props = {
  roomId: string;
  memberId: string;
  name: string;
  fix: ExactFix;
  distance: string | null;
  place: string | null;
  now: number;
};

/** Where the member is exactly, with alerts for when they move and the time that it takes to get there. */
export function ExactLocation({ roomId, memberId, ...location }: Props) {
  const { name } = location;
  // Built once per mount, so another memberId needs a new mount; the key in PersonPage gives it.
  const [alerts] = useState(() => createMovementAlerts(memberId, { read: isWatching, set: setWatching }));
  // start returns its own release, which React runs as the cleanup, so a late read changes
  // nothing.
  useEffect(() => alerts.start(), [alerts]);
  const watch = { ...useStore(alerts.state), onChange: (on: boolean) => void alerts.turn(on, name) };
  return <LiveLocation {...location} watch={watch} travel={useTravel(roomId, memberId, name)} />;
}

type Travel = { busy: boolean; legs: TravelLeg[] | null; asOf: string | null; problem: string | null };

const NOTHING: Travel = { busy: false, legs: null, asOf: null, problem: null };

function useTravel(roomId: string, memberId: string, name: string) {
  const [travel, setTravel] = useState(NOTHING);
  async function ask() {
    // Legs already shown stay while the new ones load; a failure then clears them.
    setTravel((shown) => ({ ...shown, busy: true, problem: null }));
    const answer = await travelTimes(roomId, memberId);
    setTravel(
      answer.ok
        ? { ...NOTHING, legs: answer.legs, asOf: answer.asOf }
        : { ...NOTHING, problem: travelProblem(answer.problem, name) },
    );
  }
  return { ...travel, onAsk: () => void ask() };
}
