/*
 * Shows a plain fallback: the sender's `Hex` beside a dashed box with `body` in faint italics. It
 * takes no handlers, so the line offers no tap or hold.
 */
import { StyleSheet, View } from 'react-native';
import { useTheme } from '@/design/theme/ThemeContext';
import { control, layout, radius, space } from '@/design/tokens/sizes';
import { Text } from '@/design/type/Text';
import { Hex } from '@/ui/classic/Hex';
import { KIT_FACE } from './senderGutter';

/**
 * `body` is drawn as it comes, so a time has to be in it already.
 */
type Props = { who: string; body: string; photoUri?: string | null };

/** A line of a kind that this version can't show. */
export function UnknownLine({ who, body, photoUri }: Props) {
  const { c } = useTheme();
  return (
    <View style={styles.line}>
      <Hex letter={who} size={KIT_FACE} photoUri={photoUri} />
      <View style={[styles.box, { borderColor: c['rule.strong'] }]}>
        <Text italic variant="body.sm" color={c['text.faint']}>
          {body}
        </Text>
      </View>
    </View>
  );
}

/**
 * The box may shrink, so long words wrap instead of running out of the row.
 */
const styles = StyleSheet.create({
  line: { flexDirection: 'row', alignItems: 'flex-end', gap: space[5] },
  box: {
    flexShrink: 1,
    paddingVertical: 10,
    paddingHorizontal: layout.bubblePadX,
    borderWidth: control.hairline,
    borderStyle: 'dashed',
    borderRadius: radius.lg,
  },
});
