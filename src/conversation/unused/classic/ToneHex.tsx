import { StyleSheet, View } from 'react-native';
import type { ToneKey } from '@/backend/models/tone';
import { HexFill } from '@/design/shapes/HexFill';
import { useTheme } from '@/design/theme/ThemeContext';
import { hex } from '@/design/tokens/sizes';
import { toneInkFor } from '@/design/tokens/tones';
import { PersonHex } from '@/ui/classic/PersonHex';

const SMALLEST_DOT = 8;

type Props = {
  userId: string | null;
  /** The name, of which the initial shows. */
  letter: string;
  tone?: ToneKey;
  /** The width, ring included. */
  size: number;
  /** A dot that says how they are. */
  dot?: boolean;
  ringWidth?: number;
};

/** A person in a ring of their tone. Only a picture: the text beside it names them. */
export function ToneHex({ userId, letter, tone = 'neutral', size, dot = false, ringWidth = 2.5 }: Props) {
  const { c, theme } = useTheme();
  const ink = toneInkFor(tone, theme);
  const height = Math.round(size * hex.ratio);
  const across = Math.max(SMALLEST_DOT, Math.round(size * 0.25));
  return (
    <View aria-hidden style={[styles.hex, { width: size, height }]}>
      <HexFill width={size} height={height} ground={ink} />
      <PersonHex userId={userId} letter={letter} tone={tone} size={Math.round(size - 2 * ringWidth)} />
      {dot && (
        <View
          style={[
            styles.dot,
            { width: across, height: across, bottom: Math.round(height * 0.08) },
            { backgroundColor: ink, borderColor: c['bg.raised'] },
          ]}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  hex: { alignItems: 'center', justifyContent: 'center' },
  dot: { position: 'absolute', right: -1, borderWidth: 2, borderRadius: 999 },
});
