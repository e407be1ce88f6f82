/*
 * Opens the watch room for the id in the route, once the kind of that room is known. A couple is
 * sent on to the couples page, a group gets its room here under its own name, and all else gets a
 * note or a skeleton.
 */
import { Redirect, useLocalSearchParams } from 'expo-router';
import { View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { RoomNote, RoomSkeleton } from '@/couples/kit/feedback';
import { CentredHeader } from '@/couples/kit/headers';
import { RoomScreen } from '@/couples/kit/RoomScreen';
import { space } from '@/design/tokens/dev2Scales';
import { isCouple, isGroup } from '@/rooms/roomKinds';
import { useRooms } from '@/rooms/RoomsContext';
import { WatchRoom } from './WatchRoom';

/** Where a circle watches together. A couple does so in their own room. */
export function WatchPage() {
  const { id } = useLocalSearchParams<{ id: string }>();
  const { roomOf, loaded, failed } = useRooms();
  const { bottom } = useSafeAreaInsets();
  const room = roomOf(id);
  // Comes before anything is drawn, so a couple's watch room is not started here and then a second
  // time on the couples page.
  if (room && isCouple(room)) return <Redirect href={{ pathname: '/couples', params: { place: 'watch' } }} />;
  if (room && isGroup(room)) {
    return (
      <RoomScreen>
        <CentredHeader title={room.name} />
        <WatchRoom roomId={room.id} circle={room} bottom={bottom + space.sectionTop + space.g12} />
      </RoomScreen>
    );
  }
  // Reached without a room, or with one of another kind. The note needs such a room, or a list
  // that has loaded without failure; until then the id may still turn out to be a circle, and the
  // skeleton stands.
  return (
    <RoomScreen>
      <CentredHeader title="Watch together" />
      <View style={{ padding: space.gutter }}>
        {room || (loaded && !failed) ? (
          <RoomNote faint>Watching together works in a couples room or a circle.</RoomNote>
        ) : (
          <RoomSkeleton label="Loading your circles" />
        )}
      </View>
    </RoomScreen>
  );
}
