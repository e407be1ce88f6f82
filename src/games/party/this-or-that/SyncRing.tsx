/*
 * Draws a percentage as a ring that fills clockwise from the top, with the number in the middle.
 * Screen readers get it as one image with one label.
 */
import { StyleSheet, View } from 'react-native';
import Svg, { Circle } from 'react-native-svg';
import { GText } from '@/games/kit/look/GText';
import { useTrivia } from '@/games/kit/look/gameLook';

const SIZE = 180;
/**
 * Half the stroke of 15 lies outside the radius: 82.5 + 7.5 = 90, half of SIZE, so the ring just
 * touches the edge. Change the three together.
 */
const RADIUS = 82.5;
/**
 * The length of the full circle, about 518. At 25 percent the dash is about 130 long, and the gap
 * of a whole circle keeps a second dash from appearing.
 */
const ROUND = 2 * Math.PI * RADIUS;

/** How much of the game the room was of one mind. */
export function SyncRing({ pct }: { pct: number }) {
  const { acc, w } = useTrivia();
  const ring = { cx: SIZE / 2, cy: SIZE / 2, r: RADIUS, strokeWidth: 15, fill: 'none' };
  return (
    <View accessible accessibilityRole="image" accessibilityLabel={`${pct}% in sync`} style={styles.ring}>
      <Svg width={SIZE} height={SIZE} style={[StyleSheet.absoluteFill]}>
        <Circle {...ring} stroke={w(0.1)} />
        {pct > 0 && (
          <Circle
            {...ring}
            stroke={acc}
            strokeDasharray={`${(ROUND * pct) / 100} ${ROUND}`}
            transform={`rotate(-90 ${SIZE / 2} ${SIZE / 2})`}
          />
        )}
      </Svg>
      <GText size={44} lh={50} weight="700" tabular allowFontScaling={false}>
        {pct}%
      </GText>
      <GText size={14} color={w(0.7)} allowFontScaling={false}>
        in sync
      </GText>
    </View>
  );
}

const styles = StyleSheet.create({
  ring: { width: SIZE, height: SIZE, alignItems: 'center', justifyContent: 'center' },
});
