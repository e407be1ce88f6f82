/*
 * Pictures of the Send sheet, one without any room and one with two. Both stand on Signed, which
 * fills a rooms store, hands it down with an auth value through the two contexts, and draws a
 * heading behind the sheet.
 */
import { type ReactNode, useState } from 'react';
import { View } from 'react-native';
import { AuthContext, type AuthContextValue } from '@/account/AuthContext';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { DText } from '@/design/type/DText';
import type { Room } from '@/rooms/room';
import { RoomsContext } from '@/rooms/RoomsContext';
import { createRooms } from '@/rooms/roomsStore';
import { Send } from './SendSheet';

const circles = [
  { id: 'home', name: 'Home', kind: 'family' },
  { id: 'walkers', name: 'The people who walk on Sunday mornings', kind: 'friends' },
] as Room[];

export const NoCircle = () => (
  <Signed rooms={[]}>
    <Send />
  </Signed>
);
export const Circles = () => (
  <Signed rooms={circles}>
    <Send />
  </Signed>
);

function Signed({ rooms, children }: { rooms: Room[]; children: ReactNode }) {
  const { page } = useDev2();
  // Made in the state's initialiser, so redraws keep the same stores. Rooms given on a later draw
  // would not reach them.
  const [held] = useState(() => {
    const stores = createRooms();
    stores.allRooms.set(rooms);
    return stores;
  });
  // The cast hides that whatever else is read from this context is undefined.
  const auth = { session: null, profile: null } as AuthContextValue;
  return (
    <AuthContext value={auth}>
      <RoomsContext value={held}>
        <View style={{ flex: 1, backgroundColor: page }}>
          <View style={{ position: 'absolute', padding: 22 }}>
            <DText s="display.lg">The screen beneath</DText>
          </View>
          {children}
        </View>
      </RoomsContext>
    </AuthContext>
  );
}
