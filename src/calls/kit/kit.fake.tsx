/*
 * Wraps children in a made-up running call, for drawing and testing call controls and sheets. The
 * room and the call's target share one id, which is how code that looks the target up among the
 * rooms finds its kind.
 */
import type { ReactNode } from 'react';
import { type Room, type RoomKind } from '@/rooms/room';
import { type Rooms, RoomsContext } from '@/rooms/RoomsContext';
import { createStore } from '@/store';
import { CallContext, type Calls } from '../CallContext';
import { fakeCallState, fakeCalls } from '../calls.fake';
import type { CallState } from '../session/callState';

export const ROOM_ID = '00000000-0000-4000-8000-000000000001';

/**
 * The index must stay a single digit: Sam, at 2, gets an id that starts with 00000002, still eight
 * characters long.
 */
const person = (name: string, index: number) => ({ userId: `0000000${index}-0000-4000-8000-000000000002`, name });
export const OTHERS = ['Ada', 'Maximiliana Fernandes da Silva e Albuquerque', 'Sam'].map(person);

type Props = {
  state?: Partial<CallState>;
  /** Of the call's room. */
  kind?: RoomKind;
  calls?: Partial<Calls>;
  children: ReactNode;
};

/** A running call in the room "Sunday people", with three more people to add. */
export function InCall({ state, kind = 'friends', calls, children }: Props) {
  const room = { id: ROOM_ID, name: 'Sunday people', kind } as Room;
  // Only `allRooms` exists behind this cast; whatever reads another member gets undefined.
  const rooms = { allRooms: createStore([room]) } as Partial<Rooms> as Rooms;
  // `calls` is spread last, so a caller can replace any part of the call, the state included.
  const value = fakeCalls({
    state: createStore<CallState | null>(fakeCallState(state)),
    target: createStore({ id: ROOM_ID, name: 'Noor' }) as Calls['target'],
    addCandidates: async () => ({ plan: 'upgrade', people: OTHERS, room: 5 }),
    ...calls,
  });
  return (
    <RoomsContext value={rooms}>
      <CallContext value={value}>{children}</CallContext>
    </RoomsContext>
  );
}
