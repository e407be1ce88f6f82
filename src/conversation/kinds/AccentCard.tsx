/*
 * Draws a centred card in the gold wash: a title, then a body and a meta line where these are not
 * empty strings. It keeps no state and takes no presses; the three texts are shown just as the
 * caller hands them over.
 */
import { StyleSheet, View } from 'react-native';
import { useTheme } from '@/design/theme/ThemeContext';
import { control, radius, space } from '@/design/tokens/sizes';
import { Text } from '@/design/type/Text';

type Props = { title: string; body: string; meta: string };

/** What became of something that a message told of. */
export function AccentCard({ title, body, meta }: Props) {
  const { c } = useTheme();
  return (
    <View style={[styles.card, { backgroundColor: c['gold.wash'], borderColor: c['gold.wash.rule'] }]}>
      <Text variant="title.bar" style={styles.words}>
        {title}
      </Text>
      {body !== '' && (
        <Text variant="micro" color={c['gold.text']} style={[styles.words, styles.body]}>
          {body}
        </Text>
      )}
      {meta !== '' && (
        <Text variant="micro" tabular color={c['text.faint']} style={[styles.words, styles.meta]}>
          {meta}
        </Text>
      )}
    </View>
  );
}

/**
 * The upper margins belong to body and meta themselves, so a part that is left out takes its gap
 * with it.
 */
const styles = StyleSheet.create({
  card: {
    alignSelf: 'center',
    alignItems: 'center',
    maxWidth: '100%',
    paddingVertical: space[7],
    paddingHorizontal: space[9],
    borderWidth: control.hairline,
    borderRadius: radius.lg,
  },
  words: { textAlign: 'center' },
  body: { marginTop: 3 },
  meta: { marginTop: 5 },
});
