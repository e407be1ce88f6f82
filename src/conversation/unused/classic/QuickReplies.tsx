/*
 * Lays out a strip of chips, one per ready-made text, and hands the text of the pressed chip to
 * onSend unchanged. It keeps no state, so the same chip can be pressed again.
 */
import { Pressable, StyleSheet } from 'react-native';
import { useTheme } from '@/design/theme/ThemeContext';
import { control, radius, slopFor, space } from '@/design/tokens/sizes';
import { Text } from '@/design/type/Text';
import { SideStrip } from '@/ui/parts/SideStrip';
import { QUICK_REPLIES } from '../../thread/quickReplyWords';

/**
 * Sets both the least height of a chip and the extra touch room above and below it, so the two
 * stay in step when it changes.
 */
const HEIGHT = 32;

/**
 * Each text is also its chip's React key, so words must not hold the same text twice.
 */
type Props = { onSend: (text: string) => void; words?: readonly string[] };

/** Ready-made messages, each sent with one press. */
export function QuickReplies({ onSend, words = QUICK_REPLIES }: Props) {
  const { c } = useTheme();
  const look = { backgroundColor: c['gold.wash'], borderColor: c['gold.wash.rule'] };
  return (
    <SideStrip contentContainerStyle={styles.row}>
      {words.map((text) => (
        <Pressable
          key={text}
          accessibilityRole="button"
          accessibilityLabel={`Send: ${text}`}
          hitSlop={{ top: slopFor(HEIGHT), bottom: slopFor(HEIGHT) }}
          onPress={() => onSend(text)}
          style={({ pressed }) => [styles.chip, look, pressed && styles.pressed]}
        >
          <Text variant="meta" color={c['gold.text']}>
            {text}
          </Text>
        </Pressable>
      ))}
    </SideStrip>
  );
}

const styles = StyleSheet.create({
  row: { gap: space[4] },
  chip: {
    minHeight: HEIGHT,
    justifyContent: 'center',
    paddingHorizontal: space[7],
    borderWidth: control.hairline,
    borderRadius: radius.full,
  },
  pressed: { opacity: 0.7 },
});
