import type { ReactNode } from 'react';
import { View } from 'react-native';
import { AuthContext, type AuthContextValue } from '@/account/AuthContext';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { DText } from '@/design/type/DText';
import { RoomsContext, type RoomsContextValue } from '@/rooms/RoomsContext';
import { Send } from './SendSheet';

const circles = [
  { id: 'home', name: 'Home', kind: 'family' },
  { id: 'walkers', name: 'The people who walk on Sunday mornings', kind: 'friends' },
];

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

function Signed({ rooms, children }: { rooms: object[]; children: ReactNode }) {
  const { page } = useDev2();
  const auth = { session: null, profile: null } as AuthContextValue;
  return (
    <AuthContext value={auth}>
      <RoomsContext value={{ allRooms: rooms } as RoomsContextValue}>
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
