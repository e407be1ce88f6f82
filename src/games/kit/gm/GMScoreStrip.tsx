/*
 * Draws the two who play at either end of a strip, with an optional score between them. The strip
 * is a single element to a screen reader: one sentence for each side, built from the same props
 * that are drawn. `Side` draws both ends and only turns its layout round for the right one.
 */
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { CountRoll } from '@/design/motion/CountRoll';
import { space } from '@/design/tokens/dev2Scales';
import { useRoomyLine } from '@/design/type/useRoomyLine';
import { edged } from '@/ui/dev2/buttonLook';
import { GText } from '../look/GText';
import { useGM } from '../look/gameLook';
import { useLargeText } from '../look/useLargeText';
import { GMHex } from './GMHex';

/** One of the two who play. */
export type ScoreSide = {
  /** "You" for the user. */
  name: string;
  /** Whose initial shows, where it isn't that of `name`. */
  letterOf?: string;
  /**
   * Picks the colours of the hexagon; it doesn't decide which end the side is at.
   */
  you: boolean;
  /**
   * Rings the hexagon and colours the state. A side that isn't active fades to 0.55.
   */
  active: boolean;
  /** As "Your turn". */
  state: string;
};

type Props = {
  left: ScoreSide;
  right: ScoreSide;
  /**
   * Left first, then right, whichever of them is the user. Without it no numbers are drawn or
   * spoken.
   */
  figure?: readonly [number, number] | null;
  /** What the figures count, as "wins". */
  figureLabel?: string;
  style?: StyleProp<ViewStyle>;
};

export function GMScoreStrip({ left, right, figure, figureLabel, style }: Props) {
  const { raised, rule, colon } = useGM();
  // For "You" with "Your turn", 3 and "wins" this gives "You, Your turn, 3 wins." A score of 0 is
  // still spoken, as only `undefined` leaves the number out.
  const said = (side: ScoreSide, n: number | undefined) =>
    `${side.name}, ${side.state}${n === undefined ? '' : `, ${n} ${figureLabel}`}.`;
  return (
    <View
      accessible
      accessibilityRole="image"
      accessibilityLabel={`${said(left, figure?.[0])} ${said(right, figure?.[1])}`}
      style={[styles.strip, edged(raised, rule), style]}
    >
      <Side {...left} />
      {figure && (
        <View style={styles.figure}>
          <Figure value={figure[0]} />
          <GText size={20} lh={24} weight="600" color={colon} allowFontScaling={false}>
            :
          </GText>
          <Figure value={figure[1]} />
        </View>
      )}
      <Side {...right} mirrored />
    </View>
  );
}

/**
 * Font scaling is off here and for the colon, so the three keep their sizes to each other when the
 * phone's text is large.
 */
const Figure = ({ value }: { value: number }) => (
  <CountRoll value={value} s="figure.sm" color={useGM().figure} label={String(value)} allowFontScaling={false} />
);

/**
 * Mirroring reverses the row, so both hexagons sit at the outer edges. With large text a column
 * replaces the row; `atStart` and `atEnd` must come after `mirrored` in the list, because the
 * later `flexDirection` wins.
 */
function Side({ name, letterOf, you, active, state, mirrored = false }: ScoreSide & { mirrored?: boolean }) {
  const gm = useGM();
  const lines = useRoomyLine();
  const isLarge = useLargeText();
  const side = mirrored ? ({ textAlign: 'right' } as const) : undefined;
  return (
    <View
      style={[
        styles.side,
        mirrored && styles.mirrored,
        isLarge && (mirrored ? styles.atEnd : styles.atStart),
        { opacity: active ? 1 : 0.55 },
      ]}
    >
      <GMHex name={letterOf ?? name} you={you} ring={active} />
      <View style={styles.words}>
        <GText size={13.5} weight="600" color={gm.name} numberOfLines={isLarge ? 1 : lines} style={side}>
          {name}
        </GText>
        <GText size={11} color={active ? gm.accInk : gm.quiet} numberOfLines={2} style={side}>
          {state}
        </GText>
      </View>
    </View>
  );
}

/**
 * Both sides have `flex: 1` and `minWidth: 0`, so they share the room evenly and the score stays
 * in the middle however long a name is.
 */
const styles = StyleSheet.create({
  strip: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    marginTop: 8,
    marginHorizontal: space.gutter,
    paddingHorizontal: 12,
    paddingVertical: 10,
    borderRadius: 22,
  },
  figure: { flexDirection: 'row', alignItems: 'flex-end', gap: 4 },
  side: { flex: 1, minWidth: 0, flexDirection: 'row', alignItems: 'center', gap: 8 },
  mirrored: { flexDirection: 'row-reverse' },
  // With large text the words have the whole side below the hexagon.
  atStart: { flexDirection: 'column', alignItems: 'flex-start' },
  atEnd: { flexDirection: 'column', alignItems: 'flex-end' },
  words: { flexShrink: 1, minWidth: 0, maxWidth: '100%' },
});
