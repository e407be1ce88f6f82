/*
 * Builds watch rooms that stand still, to be drawn in any state without a server. stillRoom makes
 * a real room and writes the given values straight into its stores; DrawnRoom puts RoomView around
 * it. Going past WatchRoom matters, because OpenRoom is what starts a room. More can be told to it
 * later through onRoom.
 */
import { type ReactNode, useEffect, useState } from 'react';
import { PeopleStage } from '@/circles/people/people.fake';
import type { Calls } from '@/calls/CallContext';
import { RoomScreen } from '@/couples/kit/RoomScreen';
import { RoomStage } from '@/couples/kit/RoomStage';
import { Dev2Scope } from '@/design/theme/Dev2Scope';
import { CouplesRoom } from '@/design/theme/stages';
import { idOf, ME } from '@/testing/signedIn';
import type { RoomMember } from '@/rooms/room';
import type { Store } from '@/store';
import type { WatchCalls } from '../room/core';
import { createWatchRoom } from '../room/createWatchRoom';
import type { WatchRoom, WatchRoomStores } from '../room/watchRoom';
import { RoomView } from './WatchRoom';

/**
 * Turns each store of the room into the plain value it holds, all of them optional, so a
 * Store<boolean> is given as true or false.
 */
type Parts = { [Part in keyof WatchRoomStores]?: WatchRoomStores[Part] extends Store<infer Value> ? Value : never };

const member = (n: number, name: string) => ({ userId: idOf(n), name, tone: 'sage' }) as RoomMember;

/** A room that nobody has started: it shows what it is told to, and asks nobody for anything. */
export function stillRoom(parts: Parts, circle: string | null): WatchRoom {
  // Only isInFront is supplied, and the cast hides that the rest is absent. A state that makes the
  // room use another of these calls needs it added here.
  const calls = { isInFront: () => true } as WatchCalls;
  const room = createWatchRoom({ roomId: 'room', me: ME, name: 'Ines', circle }, calls);
  const names = circle === null ? ['Ines', 'Noor'] : ['Ines', 'Noor', 'Sam'];
  // The given parts come last and so win over the default members.
  const shown: Parts = { members: names.map((name, i) => member(i + 1, name)), ...parts };
  // A room for two also gets a partner and a peer. The parts are spread once more, or "Noor" would
  // replace a partner that was asked for.
  if (circle === null) Object.assign(shown, { partner: 'Noor', peer: 'Noor', ...parts });
  // Each key has to name a store on the room. The cast gives up the check of value against store
  // here, which the type Parts has made for the caller.
  for (const [part, value] of Object.entries(shown)) (room[part as keyof Parts] as Store<unknown>).set(value);
  return room;
}

type Props = {
  parts?: Parts;
  /** Its name. */
  circle?: string;
  calls?: Partial<Calls>;
  /** Hands out the room, which can be told more. */
  onRoom?: (room: WatchRoom) => void;
};

/** A watch room as it stands at one moment: a couple's, unless it is told which circle's. */
export function DrawnRoom({ parts = {}, circle, calls, onRoom }: Props) {
  // Parts and circle count only at the first drawing; new props do not change the room afterwards.
  const [room] = useState(() => stillRoom(parts, circle ?? null));
  // Runs after the first drawing, so whatever the receiver sets shows as a change to a room
  // already drawn.
  useEffect(() => onRoom?.(room), [room]);
  const view = (
    <RoomScreen>
      <RoomView room={room} roomId="room" me={ME} myName="Ines" circle={circle ?? null} bottom={40} />
    </RoomScreen>
  );
  return <PeopleStage calls={calls}>{circle ? view : <Couple>{view}</Couple>}</PeopleStage>;
}

/**
 * Gives a couple's room the theme and the stage it stands in. A circle is drawn without them.
 */
const Couple = ({ children }: { children: ReactNode }) => (
  <Dev2Scope variant="room" shared="garnet">
    <RoomStage shared="garnet">
      <CouplesRoom shared="garnet" watch>
        {children}
      </CouplesRoom>
    </RoomStage>
  </Dev2Scope>
);
