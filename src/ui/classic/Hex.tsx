import { StyleSheet, View } from 'react-native';
import type { ToneKey } from '@/backend/models/tone';
import { HexFill } from '@/design/shapes/HexFill';
import { useTheme } from '@/design/theme/ThemeContext';
import { hex } from '@/design/tokens/sizes';
import { tone as toneOf } from '@/design/tokens/tones';
import { initialOf } from '@/design/type/initial';
import { Text } from '@/design/type/Text';
import { ownColours } from '@/platform/screen/ownColours';

export type HexProps = {
  /** A name, of which the initial shows, or a count such as "+3". */
  letter: string;
  /** The width. */
  size: number;
  tone?: ToneKey;
  photoUri?: string | null;
  /** A line around it in the accent. */
  ring?: boolean;
  /** The left margin: below 0 it reaches under its left neighbour. */
  overlap?: number;
};

/** A person as a hexagon. Only a picture: what stands around it says who it is. */
export function Hex({ letter, size, tone = 'neutral', photoUri, ring = false, overlap = 0 }: HexProps) {
  const { c, theme } = useTheme();
  const { bg, fg } = toneOf(tone, theme);
  const box = { width: size, height: Math.round(size * hex.ratio) };
  const words = letter.startsWith('+') ? letter : initialOf(letter);
  return (
    <View aria-hidden style={[styles.hex, box, { marginLeft: overlap }, ownColours]}>
      <HexFill
        {...box}
        ground={ring ? c['bg.page'] : bg}
        uri={photoUri}
        ring={ring ? { colour: c.gold, width: 1 } : undefined}
      >
        <Text
          variant="display.2"
          color={ring ? c['gold.text'] : fg}
          allowFontScaling={false}
          numberOfLines={1}
          style={letterSize(words, size)}
        >
          {words}
        </Text>
      </HexFill>
    </View>
  );
}

/** Counts of three digits and more shrink to stay inside. */
function letterSize(words: string, size: number) {
  const fitting = words.startsWith('+') ? (size * 1.2) / words.length : size;
  return { fontSize: Math.round(Math.min(size * 0.4, fitting)), lineHeight: Math.round(size * 0.48) };
}

const styles = StyleSheet.create({ hex: { alignItems: 'center', justifyContent: 'center', pointerEvents: 'none' } });
