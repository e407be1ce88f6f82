import { useEffect } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { size, space } from '@/design/tokens/dev2Scales';
import { useKnownPeople } from '@/moments/board/moments';
import type { Room } from '@/rooms/room';
import { useRooms, useRoomStores } from '@/rooms/RoomsContext';
import { useStore } from '@/store';
import { Button } from '@/ui/dev2/Button';
import { CircleHome } from './CircleHome';
import { FirstHome } from './FirstHome';
import { HomeLine } from './kit/HomeLine';
import { useHomePrefs } from './kit/homePrefs';
import { LoadingCards } from './kit/LoadingCards';

/** How the people of the chosen circle are or, without a circle, those whom the user is connected with. */
export function HomeTab() {
  const { selected, loaded, failed } = useRooms();
  useCompany();
  useHomePrefs(); // they are read while the rooms are, or the sections would change places before the user's eyes
  if (selected) return <CircleHome circle={selected} />;
  return loaded && !failed ? <FirstHome /> : <Loading />;
}

/** Until the user has chosen a circle, one with people in it goes before one in which they are alone. */
function useCompany() {
  const { rooms, select } = useRooms();
  const isChosen = useStore(useRoomStores().selectedId) !== null;
  const people = useKnownPeople();
  const isAloneIn = ({ id }: Room) => people?.get(id)?.length === 1;
  const other =
    rooms[0] && isAloneIn(rooms[0]) ? rooms.find(({ id }) => (people?.get(id)?.length ?? 0) > 1) : undefined;
  const otherId = isChosen ? undefined : other?.id;
  useEffect(() => {
    if (otherId !== undefined) select(otherId);
  }, [otherId, select]);
}

function Loading() {
  const { page } = useDev2();
  const { top } = useSafeAreaInsets();
  const { failed, loading, refresh } = useRooms();
  return (
    <View style={[styles.page, { backgroundColor: page, paddingTop: Math.max(top, size.statusBar) + space.g16 }]}>
      <LoadingCards label="Loading Home" />
      {failed && (
        <>
          <HomeLine warn text="We couldn't load your circles." />
          <Button variant="secondary" label="Try again" busy={loading} onPress={() => void refresh()} />
        </>
      )}
    </View>
  );
}

const styles = StyleSheet.create({ page: { flex: 1, gap: space.g12, paddingHorizontal: space.gutter } });
