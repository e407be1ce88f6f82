/*
 * Draws a square tile with a letterless `Hex` in it and the time below, at the end side of the
 * chat. Screen readers meet two elements: "Sticker", then the time with its star.
 */
import { StyleSheet, View } from 'react-native';
import { useTheme } from '@/design/theme/ThemeContext';
import { control, radius, space } from '@/design/tokens/sizes';
import { Hex } from '@/ui/classic/Hex';
import { spokenTime, TimeWithStar } from './TimeWithStar';

/**
 * The `Hex` takes 42% of this: 92 * 0.42 = 38.64, rounded to 39.
 */
const SIZE = 92;

/** Holds the place of a sticker that has no picture yet. */
export function StickerLine({ meta, starred }: { meta: string; starred: boolean }) {
  const { c } = useTheme();
  // `TimeWithStar` hides itself from screen readers, so the view around it has to carry the spoken
  // time.
  return (
    <View style={styles.line}>
      <View
        accessible
        accessibilityRole="image"
        accessibilityLabel="Sticker"
        style={[styles.tile, { backgroundColor: c['bg.sunken'], borderColor: c.rule }]}
      >
        <Hex letter="" size={Math.round(SIZE * 0.42)} />
      </View>
      <View accessible role="group" accessibilityLabel={spokenTime(meta, starred)} style={styles.time}>
        <TimeWithStar time={meta} starred={starred} color={c['text.faint']} />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  line: { alignSelf: 'flex-end', alignItems: 'flex-end' },
  tile: {
    width: SIZE,
    height: SIZE,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: control.hairline,
    borderRadius: radius.md,
  },
  time: { marginTop: 5, marginHorizontal: space[2] },
});
