/*
 * Draws an outlined pill with a bin, the text that replaces a message and, unless it is empty, the
 * meta beside it. Screen readers meet it as one group, read as "body, meta", or as the body alone
 * when there is no meta.
 */
import { StyleSheet, View } from 'react-native';
import { useTheme } from '@/design/theme/ThemeContext';
import { control, icon, radius, space } from '@/design/tokens/sizes';
import { Text } from '@/design/type/Text';
import { IconBin } from '@/ui/dev2/settings/icons';

type Props = { body: string; meta: string; self: boolean };

/** What stands where a message was. */
export function DeletedLine({ body, meta, self }: Props) {
  const { c } = useTheme();
  return (
    <View
      accessible
      role="group"
      accessibilityLabel={meta ? `${body}, ${meta}` : body}
      style={[styles.pill, { borderColor: c.rule }, self && styles.own]}
    >
      <IconBin size={icon.xs} color={c['text.faint']} />
      <Text variant="body.sm" color={c['text.muted']} style={styles.words}>
        {body}
      </Text>
      {meta !== '' && (
        <Text variant="micro" tabular color={c['text.faint']}>
          {meta}
        </Text>
      )}
    </View>
  );
}

/**
 * The words may shrink, so a long text wraps inside the pill and does not push the meta out. `own`
 * comes after `pill` in the style list and so wins with its alignment.
 */
const styles = StyleSheet.create({
  pill: {
    alignSelf: 'flex-start',
    maxWidth: '100%',
    flexDirection: 'row',
    alignItems: 'center',
    gap: space[3],
    paddingVertical: space[4],
    paddingHorizontal: space[6],
    borderWidth: control.hairline,
    borderRadius: radius.lg,
  },
  own: { alignSelf: 'flex-end' },
  words: { flexShrink: 1 },
});
