/*
 * Turns the id in the address into one of several screens. An id that can't be a room's ends at
 * once, a couple's room is sent on to its own place, and a room that can't be looked up yet is
 * awaited. Whatever remains gets the chat, loaded lazily under Suspense.
 */
import { Redirect, useLocalSearchParams } from 'expo-router';
import { Suspense, useState } from 'react';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { ChatAwaited } from '@/couples/lock/ChatAwaited';
import { KeyboardLift } from '@/design/scroll/KeyboardLift';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { isRealRoom } from '@/rooms/realRoom';
import { useRooms } from '@/rooms/RoomsContext';
import { NotHere, Waiting } from '@/ui/routeStates';
import { RoomThread } from './lazyRoomThread';
import { AskedCall, type CallKind } from './screen/askedCall';
import { OpeningChat } from './screen/OpeningChat';

/** The chat that an address names, opened at one of its messages if the address names that too. */
export function ThreadScreen() {
  const { page } = useDev2();
  const { bottom } = useSafeAreaInsets();
  const { id, at } = useLocalSearchParams<{ id: string; at?: string }>();
  const { roomOf, loaded, failed } = useRooms();
  const room = roomOf(id);
  // Stays above the early returns, as hooks must run in the same order on every render. The whole
  // pair goes down, so that what is below can both read and set it.
  const askedCall = useState<CallKind | null>(null);
  if (!isRealRoom(id)) return <NotHere title="Chat" />;
  if (room?.kind === 'couple') return <Redirect href="/couples?place=chat" />;
  // Once the rooms have loaded without failure, a missing one no longer waits here: the chat
  // itself opens and deals with it.
  if (!room && (!loaded || failed)) return <ChatAwaited title="Chat" />;
  return (
    <KeyboardLift clearance={bottom} style={{ backgroundColor: page }}>
      <AskedCall value={askedCall}>
        <Suspense fallback={room ? <OpeningChat room={room} /> : <Waiting title="Chat" label="Loading chat" />}>
          <RoomThread roomId={id} focusMessage={isRealRoom(at) ? at : undefined} />
        </Suspense>
      </AskedCall>
    </KeyboardLift>
  );
}
