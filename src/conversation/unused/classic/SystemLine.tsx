/*
 * Shows one event as a dashed pill, with a small hexagon for the person and the sentence in
 * italics. The outer View is a single accessible element labelled with the sentence, so a screen
 * reader speaks it once, without the picture.
 */
import { StyleSheet, View } from 'react-native';
import { useTheme } from '@/design/theme/ThemeContext';
import { control, radius, space } from '@/design/tokens/sizes';
import { Text } from '@/design/type/Text';
import { Hex } from '@/ui/classic/Hex';

type Props = {
  /** The name of whoever did it, of which the initial shows. */
  letter: string;
  /**
   * Has to read as a whole sentence, name included, because letter goes to the picture alone.
   */
  body: string;
  photoUri: string | null;
};

/** Something that happened in a chat. */
export function SystemLine({ letter, body, photoUri }: Props) {
  const { c } = useTheme();
  return (
    <View accessible accessibilityRole="text" accessibilityLabel={body} style={[styles.pill, { borderColor: c.rule }]}>
      <Hex size={20} letter={letter} photoUri={photoUri} />
      <Text variant="meta" italic color={c['text.faint']} style={styles.body}>
        {body}
      </Text>
    </View>
  );
}

/**
 * A long body wraps inside the pill at 92% of the width, for which the text also needs its
 * flexShrink.
 */
const styles = StyleSheet.create({
  pill: {
    flexDirection: 'row',
    alignItems: 'center',
    alignSelf: 'center',
    gap: space[3],
    maxWidth: '92%',
    paddingVertical: space[2],
    paddingLeft: space[3],
    paddingRight: space[6],
    borderWidth: control.hairline,
    borderStyle: 'dashed',
    borderRadius: radius.lg,
  },
  body: { flexShrink: 1 },
});
