/*
 * Shows the user's picture in a ringed hexagon with a camera badge, all of it one button. The
 * parent supplies the picture and handles the press.
 */
import { StyleSheet, View } from 'react-native';
import { Press } from '@/design/motion/Press';
import { RingedHex } from '@/design/shapes/Hex';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { IconCamera } from '@/ui/dev2/icons';

type Props = {
  /** The user's name, of which the initial shows while there is no photo. */
  letter: string;
  photoUri: string | null;
  onPress: () => void;
  large?: boolean;
};

/**
 * The values of a row belong together. The badge's border takes 3 from each side, which leaves 18
 * of 24 for an icon of 11, and 22 of 28 for one of 13.
 */
const SIZES = {
  usual: { size: 72, height: 81, badge: 24, right: -3, icon: 11 },
  large: { size: 84, height: 95, badge: 28, right: -4, icon: 13 },
};

/** The user's own picture, and the way to another one. */
export function PhotoHex({ letter, photoUri, onPress, large = false }: Props) {
  const { accent, onAccent, page } = useDev2();
  // The letter grows with the size: 72 × 0.38 rounds to 27, and 84 × 0.38 to 32.
  const { size, height, badge, right, icon } = SIZES[large ? 'large' : 'usual'];
  return (
    <Press accessibilityRole="button" accessibilityLabel="Change your profile picture" hitSlop={4} onPress={onPress}>
      <RingedHex
        size={size}
        height={height}
        ringWidth={4}
        ring={large ? accent.text : accent.base}
        tone="you"
        letter={letter}
        letterSize={Math.round(size * 0.38)}
        uri={photoUri}
      />
      <View
        style={[
          styles.badge,
          {
            width: badge,
            height: badge,
            borderRadius: badge / 2,
            right,
            backgroundColor: accent.base,
            borderColor: page,
          },
        ]}
      >
        <IconCamera size={icon} strokeWidth={2.2} color={onAccent} />
      </View>
    </Press>
  );
}

/**
 * The border is drawn in the page colour, so the badge looks cut out of the picture.
 */
const styles = StyleSheet.create({
  badge: { position: 'absolute', bottom: 6, alignItems: 'center', justifyContent: 'center', borderWidth: 3 },
});
