/*
 * Draws a centred row with an optional icon and a text, which screen readers get as one element
 * labelled with the unchanged `body`. Variant, weight and colour pass straight through to `Text`.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { space } from '@/design/tokens/sizes';
import { Text, type TextProps } from '@/design/type/Text';

type Props = Pick<TextProps, 'variant' | 'weight' | 'tabular'> & { body: string; color: string; icon?: ReactNode };

/** A line of a chat that nobody wrote. */
export function Notice({ body, icon, ...look }: Props) {
  // "Voice call · 12 min" can break after the dot but not before it.
  return (
    <View accessible role="group" accessibilityLabel={body} style={styles.row}>
      {icon}
      <Text {...look} style={styles.words}>
        {body.replaceAll(' · ', '\u00A0· ') /* no line begins with a dot */}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  row: {
    alignSelf: 'center',
    flexDirection: 'row',
    alignItems: 'center',
    gap: space[3],
    marginHorizontal: space[7],
  },
  words: { flexShrink: 1, textAlign: 'center' },
});
