import { StyleSheet, View } from 'react-native';
import { useRooms } from '@/rooms/RoomsContext';
import { PButton } from '@/ui/people/PButton';
import { pgap } from '@/ui/people/pgap';
import { LoadingRows } from '@/ui/people/rows';
import { Said } from '@/ui/people/texts';

/** Stands in place of what a screen says of the user's rooms while it doesn't know them. */
export function RoomsAwaited() {
  const { failed, loading, refresh } = useRooms();
  if (!failed) return <LoadingRows />;
  return (
    <View style={styles.failed}>
      <Said error>We couldn't load your circles.</Said>
      <PButton kind="raised" label="Try again" busy={loading} onPress={() => void refresh()} />
    </View>
  );
}

const styles = StyleSheet.create({ failed: { gap: pgap.cards } });
