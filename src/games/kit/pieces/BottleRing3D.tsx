/*
 * Sets the taken seats evenly in a circle and lays a bottle in the middle, turned towards the
 * chosen one. The board gives the target's seat, the seed and the number of spins, and the players
 * give the ring of seats. The target's place in that ring and the ring's length decide the
 * bottle's angle. Seats count from 1, so names and colours are looked up at `seat - 1`.
 */
import { StyleSheet, View } from 'react-native';
import { useTheme } from '@/design/theme/ThemeContext';
import { control, radius, space } from '@/design/tokens/sizes';
import { Text } from '@/design/type/Text';
import { bottleAngle, partyBoard, ringAngle, ringOf } from '@/games/board/party-table/partyMaths';
import { ownColours } from '@/platform/screen/ownColours';
import { Bottle3D } from './Bottle3D';

type Props = {
  /** The party table's. */
  board: readonly number[];
  players: readonly (string | null)[];
  size: number;
  /** By seat. */
  colours: readonly (string | null | undefined)[];
  nameOf: (userId: string | null) => string;
};

/** The largest side of a ring. */
export const BOTTLE_MAX = space[13] * 13;

const COLUMN = space[13] * 3;
const DOT = space[9];

/** The players round a bottle that points at whom it chose. */
export function BottleRing3D({ board, players, size, colours, nameOf }: Props) {
  const { c } = useTheme();
  const { target, seed, spins } = partyBoard(board);
  const ring = ringOf(players);
  // Without a target in the ring `indexOf` gives -1, and the first place stands in so that the
  // angle can still be worked out.
  const place = Math.max(0, ring.indexOf(target));
  // At a size of 300 this is 138 / 0.87, rounded to 159, and the bottle's box then starts 70.5
  // from each edge.
  const bottle = Math.round((size * 0.46) / 0.87);
  const reach = size / 2 - space[13];
  const at = (size - bottle) / 2;
  const isSpun = spins > 0 && target > 0;
  return (
    <View
      accessible
      accessibilityRole="image"
      accessibilityLiveRegion="polite"
      accessibilityLabel={
        isSpun ? `The bottle points at ${nameOf(players[target - 1] ?? null)}` : 'The bottle, not spun yet'
      }
      style={[styles.ring, { width: size, height: size }]}
    >
      {ring.map((seat, index) => {
        // Degrees become radians for `Math.sin` and `Math.cos`. An angle of 0 lies straight up and
        // 90 to the right, hence the sine for x and the minus before the cosine for y.
        const angle = (ringAngle(index, ring.length) * Math.PI) / 180;
        const isTarget = isSpun && seat === target;
        const left = size / 2 + reach * Math.sin(angle) - COLUMN / 2;
        // A whole dot is taken off, so the dot's lower edge touches the circle and the name hangs
        // below it.
        const top = size / 2 - reach * Math.cos(angle) - DOT;
        return (
          <View key={seat} aria-hidden style={[styles.seat, { left, top }]}>
            <View
              style={[
                styles.dot,
                ownColours,
                { backgroundColor: colours[seat - 1] ?? c['text.muted'] },
                isTarget && { borderWidth: 3 * control.hairline, borderColor: c['text.primary'] },
              ]}
            />
            <Text variant="meta" numberOfLines={1} color={c[isTarget ? 'text.primary' : 'text.body']}>
              {nameOf(players[seat - 1] ?? null)}
            </Text>
          </View>
        );
      })}
      <View style={[styles.bottle, { left: at, top: at }]}>
        {/* Where somebody leaves, it lies anew between those who stay: only a spin turns it. */}
        <Bottle3D
          key={ring.join()}
          angle={spins > 0 ? bottleAngle(spins, seed, place, ring.length) : 0}
          size={bottle}
        />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  ring: { alignSelf: 'center' },
  seat: { position: 'absolute', width: COLUMN, alignItems: 'center', gap: space[1] },
  dot: { width: DOT, height: DOT, borderRadius: radius.full },
  bottle: { position: 'absolute', pointerEvents: 'none' },
});
