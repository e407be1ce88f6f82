import { useState } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { onLaidOut } from '@/design/motion/onLaidOut';
import { Press } from '@/design/motion/Press';
import { rgba } from '@/design/tokens/dev2Shades';
import { edged } from '@/ui/dev2/buttonLook';
import { GText } from '../look/GText';
import { useGM } from '../look/gameLook';
import { MicGlyph } from './glyphs';

type Props = {
  /** The user is in voice. */
  live: boolean;
  /** How many are. */
  count: number;
  /** Who is, while the user isn't. */
  heard?: string | null;
  /** The strip below shows. */
  open: boolean;
  onPress: () => void;
};

/** Leads to the game's voice. Its words are the first to give way in a header, down to the icon. */
export function GMVoicePill({ live, count, heard, open, onPress }: Props) {
  const { live: on, over, stroke } = useGM();
  const said = live ? `Voice, live with ${count}` : heard ? `Voice. ${heard}` : 'Voice';
  const isPlain = !live && !heard;
  const { width: screen, fontScale } = useWindowDimensions();
  const isTight = screen / fontScale < 300; // the title would be cut
  const ink = live ? on.fg : stroke;
  /** In a window of another width it is measured anew. */
  const [laidOut, setLaidOut] = useState({ screen, width: 0 });
  const width = laidOut.screen === screen ? laidOut.width : 0;
  const [wordWidth, setWordWidth] = useState(0);
  const isRound = isPlain && width > 0 && width + 0.5 < wordWidth + BESIDE_WORD; // both may be rounded
  return (
    <Press
      onPress={onPress}
      hitSlop={3}
      accessibilityRole="button"
      accessibilityLabel={said}
      aria-expanded={open}
      onLayout={onLaidOut((pill) => setLaidOut({ screen, width: pill.width }))}
      style={[
        styles.pill,
        isPlain && styles.plain,
        isRound && styles.round,
        live && [styles.whole, { boxShadow: `0px 0px 0px 4px ${rgba(on.bg, 0.18)}` }],
      ]}
    >
      <View style={[styles.ground, live ? edged(on.bg, on.bg) : edged(over(0.08), over(0.12))]} />
      {live ? (
        <View style={[styles.dot, { backgroundColor: ink }]} />
      ) : (
        <View style={styles.icon}>
          <MicGlyph off={false} color={ink} size={16} />
        </View>
      )}
      <GText
        size={12.5}
        tabular
        weight={live ? '600' : '500'}
        color={ink}
        numberOfLines={1}
        maxFontSizeMultiplier={1.4}
        onLayout={onLaidOut((word) => setWordWidth(word.width))}
        style={!isPlain && styles.words}
      >
        {live ? (isTight ? count : `Live · ${count}`) : heard || 'Voice'}
      </GText>
    </Press>
  );
}

/** The icon, the gap and the insets. */
const BESIDE_WORD = 16 + 6 + 22;

const styles = StyleSheet.create({
  pill: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    minWidth: 38,
    maxWidth: 190,
    height: 38,
    paddingHorizontal: 11,
    borderRadius: 999,
    flexShrink: 10_000, // a header's title shrinks only after it: a third of a pixel would cost it three letters
    overflow: 'hidden',
  },
  // Half the word would say nothing: without room for all of it, it falls below the icon, out of the pill.
  plain: { flexWrap: 'wrap', alignContent: 'flex-start', justifyContent: 'center' },
  round: { width: 38 }, // what it had beside the icon is the title's
  whole: { flexShrink: 0 }, // it ends with how many there are
  ground: { ...StyleSheet.absoluteFill, borderRadius: 999 },
  dot: { width: 7, height: 7, borderRadius: 3.5, flexShrink: 0 },
  icon: { height: 38, justifyContent: 'center', flexShrink: 0 },
  words: { flexShrink: 1, minWidth: 0 },
});
