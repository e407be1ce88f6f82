import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { size, space } from '@/design/tokens/dev2Scales';
import { useRooms } from '@/rooms/RoomsContext';
import { Button } from '@/ui/dev2/Button';
import { CircleHome } from './CircleHome';
import { FirstHome } from './FirstHome';
import { HomeLine } from './kit/HomeLine';
import { useHomePrefs } from './kit/homePrefs';
import { LoadingCards } from './kit/LoadingCards';

/** How the people of the chosen circle are or, without a circle, those whom the user is connected with. */
export function HomeTab() {
  const { selected, loaded, failed } = useRooms();
  useHomePrefs(); // they are read while the rooms are, or the sections would change places before the user's eyes
  if (selected) return <CircleHome circle={selected} />;
  return loaded && !failed ? <FirstHome /> : <Loading />;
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
