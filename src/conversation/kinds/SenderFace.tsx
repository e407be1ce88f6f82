/*
 * Draws the sender as a disc with an initial in the colours of their tone, and lays their photo
 * over it if there is one. With `onWho` the disc sits in a button; without it, it is decoration
 * that screen readers skip.
 */
import { StyleSheet, View } from 'react-native';
import { PressScale } from '@/design/motion/classic/PressScale';
import { useTheme } from '@/design/theme/ThemeContext';
import { control } from '@/design/tokens/sizes';
import { tone } from '@/design/tokens/tones';
import { initialOf } from '@/design/type/initial';
import { Text } from '@/design/type/Text';
import { MovingPicture } from '@/platform/pictures/movingPicture';
import type { LineSender } from '@/rooms/lineSender';
import { KIT_FACE } from './senderGutter';

type Props = {
  from: LineSender;
  photoUri?: string | null;
  /** What a tap on it opens. */
  onWho?: { label: string; open: () => void };
};

/** Whoever sent a line, beside it. */
export function SenderFace({ from, photoUri, onWho }: Props) {
  // The disc is hidden from screen readers either way, so the button needs `onWho.label` to be
  // announced.
  const face = <Face from={from} photoUri={photoUri} />;
  if (!onWho) return face;
  return (
    <PressScale
      accessibilityRole="button"
      accessibilityLabel={onWho.label}
      hitSlop={control.hitSlop}
      onPress={onWho.open}
      style={styles.button}
    >
      {face}
    </PressScale>
  );
}

/**
 * The disc has a fixed size, so the initial may grow by no more than 1.2 times with the user's
 * text size.
 */
function Face({ from, photoUri }: Omit<Props, 'onWho'>) {
  const { theme } = useTheme();
  const { bg, fg } = tone(from.tone, theme);
  return (
    <View aria-hidden style={[styles.disc, { backgroundColor: bg }]}>
      <Text variant="micro" weight="600" color={fg} maxFontSizeMultiplier={1.2}>
        {initialOf(from.who)}
      </Text>
      {/* Over the initial, which shows until the photo has come. */}
      {photoUri && <MovingPicture uri={photoUri} style={[styles.disc, styles.photo]} />}
    </View>
  );
}

/**
 * The photo is taken out of the layout, so it doesn't push the initial aside. Having the disc's
 * size and the same centring, it covers it exactly.
 */
const styles = StyleSheet.create({
  button: { alignSelf: 'flex-start' },
  disc: {
    width: KIT_FACE,
    height: KIT_FACE,
    borderRadius: KIT_FACE / 2,
    alignItems: 'center',
    justifyContent: 'center',
  },
  photo: { position: 'absolute' },
});
