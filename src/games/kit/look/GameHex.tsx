import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import Svg, { G, Polygon } from 'react-native-svg';
import { hexPoints } from '@/design/shapes/hexagon';
import { ownColours } from '@/platform/screen/ownColours';
import { GText } from './GText';

type Props = {
  w: number;
  h: number;
  bg: string;
  fg: string;
  letter: string;
  /** Of the letter. */
  size: number;
  weight?: string;
  /** A colour around the hexagon; it shows as far as `inner` is smaller than the whole. */
  ring?: string;
  inner?: { w: number; h: number };
  /** A colour that shines around it all. */
  glow?: string;
  style?: StyleProp<ViewStyle>;
};

/** A player, by their letter. Whoever shows it names the person for those who listen. */
export function GameHex({ w, h, bg, fg, letter, size, weight = '700', ring, inner, glow, style }: Props) {
  const { w: innerW, h: innerH } = (ring && inner) || { w, h };
  return (
    <View
      aria-hidden
      importantForAccessibility="no-hide-descendants"
      style={[styles.box, { width: w, height: h }, ownColours, style]}
    >
      {glow ? <View style={[styles.glow, { boxShadow: `0px 0px 8px 3px ${glow}` }]} /> : null}
      <Svg width={w} height={h} style={[StyleSheet.absoluteFill]}>
        {ring ? <Polygon points={hexPoints(w, h)} fill={ring} /> : null}
        <G transform={`translate(${(w - innerW) / 2} ${(h - innerH) / 2})`}>
          <Polygon points={hexPoints(innerW, innerH)} fill={bg} />
        </G>
      </Svg>
      <GText size={size} weight={weight} color={fg} lh={Math.round(size * 1.2)} allowFontScaling={false}>
        {letter}
      </GText>
    </View>
  );
}

const styles = StyleSheet.create({
  box: { alignItems: 'center', justifyContent: 'center', flexShrink: 0, pointerEvents: 'none' },
  // Hidden behind the hexagon, and only its shadow comes out.
  glow: { position: 'absolute', inset: '12%', borderRadius: 999 },
});
