/*
 * Draws one box per character of a code, marks the box that comes next and shakes the row on an
 * error. It takes no input: the caller owns the value and decides how many boxes there are.
 */
import { StyleSheet, View } from 'react-native';
import Animated from 'react-native-reanimated';
import { useShakeOn } from '@/design/motion';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { rgba } from '@/design/tokens/dev2Shades';
import { errInk, ink, link } from './inks';
import { OT } from './texts';

type Props = { value: string; length?: number; error?: boolean };

/** Shows a code while it is typed, which is done in a field beside it. */
export function ObCodeBoxes({ value, length = 6, error = false }: Props) {
  const shake = useShakeOn(error);
  // With "123" and six boxes, the box at index 3 is the current one. A full code has none, since
  // index 6 doesn't exist, and neither does a code in error.
  return (
    <Animated.View style={[styles.row, shake]}>
      {Array.from({ length }, (_, at) => (
        <Box key={at} character={value[at]} isCurrent={at === value.length && !error} error={error} />
      ))}
    </Animated.View>
  );
}

function Box({ character, isCurrent, error }: { character?: string; isCurrent: boolean; error: boolean }) {
  const palette = useDev2();
  const { accent, accentA, over } = palette;
  // The current box can ignore the error colour, because the row never marks a box as current
  // during an error.
  const look = isCurrent
    ? { backgroundColor: accentA(0.16), borderColor: rgba(accent.light, 0.8) }
    : { backgroundColor: over(0.07), borderColor: error ? errInk(palette) : over(0.14) };
  return (
    <View style={[styles.box, look]}>
      {character !== undefined && (
        <OT
          size={24}
          lh={30}
          weight="600"
          tabular
          maxFontSizeMultiplier={1.2}
          color={error ? errInk(palette) : ink(palette)}
        >
          {character}
        </OT>
      )}
      {isCurrent && <View style={[styles.caret, { backgroundColor: link(palette) }]} />}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', gap: 6 },
  box: {
    flex: 1,
    minWidth: 0,
    height: 60,
    borderWidth: 1,
    borderRadius: 16,
    alignItems: 'center',
    justifyContent: 'center',
  },
  caret: { width: 2, height: 24, borderRadius: 1 },
});
