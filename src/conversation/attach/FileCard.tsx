/*
 * Draws a document as a card with a page sign, its tag, its name and its size. While the file is
 * being opened, the size gives way to a percentage and a bar appears below. Progress comes from
 * useDownloadProgress under the line's id, so the card follows a download that was started
 * elsewhere.
 */
import { StyleSheet, View, type ViewStyle } from 'react-native';
import { alpha } from '@/design/tokens/colourMaths';
import { useTheme } from '@/design/theme/ThemeContext';
import { space } from '@/design/tokens/sizes';
import { Text } from '@/design/type/Text';
import { useDownloadProgress } from '@/rooms/files/receivedFiles';
import { Page } from '@/ui/classic/mediaIcons';
import { Bar } from '../base/Bar';
import { PHOTO_WIDTH } from '../thread/photoBox';
import type { FileLine } from '../thread/threadRow';

type Props = {
  m: FileLine;
  /** The bubble's look. */
  box: ViewStyle;
  /** Of the text in the user's own bubble. */
  ownColor?: string;
};

/** A document's name, kind and size, or how far it is loaded while it is being opened. */
export function FileCard({ m, box, ownColor }: Props) {
  const { c } = useTheme();
  const fraction = useDownloadProgress(m.id ?? '');
  // Having `ownColor` marks the user's own bubble. The second colour is then the same one at 72%,
  // so that it suits that bubble; otherwise both come from the theme.
  const color = ownColor ?? c['text.primary'];
  const second = ownColor ? alpha(ownColor, 0.72) : c['text.muted'];
  // Null means that nothing is loading, while 0 already counts as loading. Rounding down turns
  // 0.376 into 37% and keeps 0.999 at 99%, so 100% doesn't show early. A line with an empty size
  // shows no words here, just the bar.
  const size = fraction === null ? m.size : `Opening ${Math.floor(fraction * 100)}%`;
  return (
    <View style={styles.column}>
      <View style={[box, styles.card]}>
        <View style={styles.sign}>
          <Page size={28} color={color} />
          <Text variant="micro" tabular color={second}>
            {m.tag}
          </Text>
        </View>
        <View style={styles.words}>
          <Text variant="body.sm" numberOfLines={2} color={color}>
            {m.name}
          </Text>
          {m.size !== '' && (
            <Text variant="micro" tabular color={second}>
              {size}
            </Text>
          )}
        </View>
      </View>
      {fraction !== null && <Bar pct={fraction * 100} />}
    </View>
  );
}

/**
 * The width is fixed, so the bar is as long as the card. `minWidth: 0` lets a long name wrap
 * beside the sign.
 */
const styles = StyleSheet.create({
  column: { width: PHOTO_WIDTH, gap: space[2] },
  card: { flexDirection: 'row', alignItems: 'center', gap: space[6] },
  sign: { alignItems: 'center' },
  words: { flex: 1, minWidth: 0 },
});
