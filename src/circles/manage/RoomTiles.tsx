/*
 * Lays out a room's shortcuts as a grid. Which tiles there are goes by the kind of room and by
 * whether the user may invite. They are gathered in one list first and cut into rows afterwards,
 * so a tile left out leaves no hole between the others.
 */
import { router } from 'expo-router';
import { useEffect } from 'react';
import { StyleSheet, View } from 'react-native';
import { loadNear } from '@/platform/screen/nearScreens';
import type { Room } from '@/rooms/room';
import { isDirect, isGroup } from '@/rooms/roomKinds';
import { GGames, GPlus, GVideo } from '@/ui/people/glyphs';
import { pgap } from '@/ui/people/pgap';
import type { IconIn } from '@/ui/people/RoundButton';
import { QuickTile } from '@/ui/people/tiles';
import { useIsNarrow } from '@/ui/useIsNarrow';

type Tile = { label: string; icon: IconIn; onPress: () => void };
type Props = {
  room: Room;
  /** Missing for those who may not invite. */
  onInvite?: () => void;
};

/** The quick ways from a room to what its people do together. */
export function RoomTiles({ room, onInvite }: Props) {
  const isNarrow = useIsNarrow();
  const { id } = room;
  const [hasGames, hasFilms] = [isGroup(room), !isDirect(room)];
  // Asks for the screens behind the tiles ahead of a press. It hangs on the two flags and not on
  // the room, so a renewed room object of the same kind does not ask again.
  useEffect(() => {
    if (hasGames) loadNear('games/[circle]');
    if (hasFilms) loadNear('watch/[id]');
  }, [hasGames, hasFilms]);
  const video: IconIn = (color) => <GVideo color={color} />;
  const call = () => router.navigate({ pathname: '/call/[view]', params: { view: 'schedule', room: id } });
  const tiles: Tile[] = [{ label: 'Schedule a call', icon: video, onPress: call }];
  if (hasGames) {
    const games = () => router.navigate({ pathname: '/games/[circle]', params: { circle: id } });
    tiles.push({ label: 'Games', icon: (color) => <GGames color={color} />, onPress: games });
  }
  if (hasFilms) {
    tiles.push({ label: 'Watch together', icon: video, onPress: () => router.navigate(`/watch/${id}`) });
  }
  if (onInvite) tiles.push({ label: 'Invite', icon: (color) => <GPlus color={color} />, onPress: onInvite });

  const inARow = isNarrow ? 2 : 3; // or words would break in the middle
  // The number of rows is rounded up and every row gets `inARow` places; those past the last tile
  // are undefined. Four tiles, three in a row, give two rows, the second with one tile and two
  // empty places. Two in a row give two full rows.
  const rows = Array.from({ length: Math.ceil(tiles.length / inARow) }, (_, row) =>
    Array.from({ length: inARow }, (_, i) => tiles[row * inARow + i]),
  );
  // Empty places are drawn as cells as well. They take their share of the width, so a tile alone
  // in the last row is no wider than those above it.
  return (
    <View style={styles.rows}>
      {rows.map((row, i) => (
        <View key={i} style={styles.row}>
          {row.map((tile, j) => (
            <View key={j} style={styles.cell}>
              {tile && <QuickTile {...tile} />}
            </View>
          ))}
        </View>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  rows: { gap: pgap.pair },
  row: { flexDirection: 'row', gap: pgap.pair },
  cell: { flex: 1 },
});
