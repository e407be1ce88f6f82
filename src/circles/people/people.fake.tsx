/*
 * Sets up the contexts that the people pages read, filled from props, so a page can be rendered
 * without the real account, calls or backend. The stage fills the room stores once and wraps its
 * children in the signed-in user, the journey, the rooms and the calls. The newcomer goes inside
 * it, as it builds on the journey already there.
 */
import { type ComponentProps, type ReactNode, use, useState } from 'react';
import { JourneyContext, type JourneyContextValue } from '@/account/JourneyContext';
import { CallContext, type Calls } from '@/calls/CallContext';
import { fakeCalls } from '@/calls/calls.fake';
import { SignedIn } from '@/testing/signedIn';
import { RoomsContext } from '@/rooms/RoomsContext';
import { createRooms } from '@/rooms/roomsStore';
import type { Connection } from '@/rooms/people/connection';

/** Somebody connected with the user, unless told otherwise. */
export const connectionWith = (name: string, fields: Partial<Connection> = {}): Connection => ({
  id: `connection ${name}`,
  userId: `user ${name}`,
  name,
  tone: 'sage',
  status: 'accepted',
  incoming: false,
  roomId: `room ${name}`,
  memberId: null,
  ...fields,
});

type Props = Omit<ComponentProps<typeof SignedIn>, 'children'> & {
  connections?: readonly Connection[];
  /** How far the rooms and connections have come. */
  lists?: 'loading' | 'failed' | 'loaded';
  calls?: Partial<Calls>;
  clearInvite?: () => void;
  children: ReactNode;
};

/** Somebody signed in with their connections, and a backend that answers what it is told to. */
export function PeopleStage({ connections = [], lists = 'loaded', calls, clearInvite, children, ...stage }: Props) {
  // Built once, so a new render keeps whatever the page has written to the stores. For the same
  // reason, connections or lists that change later have no effect. A failed list counts as loaded
  // too: loading gives false and false, failed gives true and true, loaded gives true and false.
  const [held] = useState(() => {
    const rooms = createRooms();
    rooms.allRooms.set([...(stage.rooms ?? [])]);
    rooms.connections.set([...connections]);
    rooms.loaded.set(lists !== 'loading');
    rooms.failed.set(lists === 'failed');
    return { rooms, calls: fakeCalls(calls) };
  });
  // Has only the two fields set here, which the cast hides from the type checker. Reading another
  // one, such as advance, gives undefined.
  const journey = { journey: { kind: 'ready', invite: null }, clearInvite: clearInvite ?? (() => {}) };
  return (
    <SignedIn {...stage}>
      <JourneyContext value={journey as unknown as JourneyContextValue}>
        <RoomsContext value={held.rooms}>
          <CallContext value={held.calls}>{children}</CallContext>
        </RoomsContext>
      </JourneyContext>
    </SignedIn>
  );
}

/** Somebody who has just signed up. */
export function Newcomer({ advance, children }: { advance: JourneyContextValue['advance']; children: ReactNode }) {
  // Without a journey around it, nothing is rendered. Otherwise the journey and advance are
  // replaced and the rest is kept.
  const journey = use(JourneyContext);
  const onboarding = { kind: 'onboarding', step: 'circle', invite: null } as const;
  return journey && <JourneyContext value={{ ...journey, journey: onboarding, advance }}>{children}</JourneyContext>;
}
