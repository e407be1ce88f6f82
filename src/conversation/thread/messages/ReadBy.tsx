/*
 * Shows a small line with up to five faces, or the words alone when there are no readers to
 * picture.
 */
import { StyleSheet, View } from 'react-native';
import { useTheme } from '@/design/theme/ThemeContext';
import { space } from '@/design/tokens/sizes';
import { Text } from '@/design/type/Text';
import { PersonHex } from '@/ui/classic/PersonHex';
import type { RowReader } from './rowPeople';

const MOST_FACES = 5;

type Props = {
  /** As `readByLine` says it. */
  line: string;
  readers: readonly RowReader[];
};

/** Who has read the message above. */
export function ReadBy({ line, readers }: Props) {
  const { c } = useTheme();
  // Other wordings of `line` stand as they are. With "Read by Noor" the faces replace the name on
  // screen, while the accessibility label keeps the full line.
  const hasFaces = readers.length > 0 && line.startsWith('Read by');
  return (
    <View accessible role="group" accessibilityLabel={line} accessibilityLiveRegion="polite" style={styles.row}>
      <Text variant="micro" color={c['text.fainter']} style={styles.words}>
        {hasFaces ? 'read by' : line}
      </Text>
      {hasFaces &&
        readers.slice(0, MOST_FACES).map(({ key, ...reader }) => <PersonHex key={key} size={14} {...reader} />)}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', alignSelf: 'flex-end', gap: space[2] },
  words: { flexShrink: 1 },
});
