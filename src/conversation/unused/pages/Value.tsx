/*
 * Draws its children as text in a bordered box. They stand inside a `Text`, so they should be
 * strings or inline text.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTheme } from '@/design/theme/ThemeContext';
import { control, radius, space } from '@/design/tokens/sizes';
import { Text } from '@/design/type/Text';

type Props = { children: ReactNode; big?: boolean };

/** What a field holds, when it isn't written there. */
export function Value({ children, big = false }: Props) {
  const { c } = useTheme();
  return (
    <View style={[styles.box, big && styles.big, { backgroundColor: c['bg.raised'], borderColor: c.rule }]}>
      <Text variant={big ? 'display.3' : 'body'}>{children}</Text>
    </View>
  );
}

/**
 * `paddingVertical` in `big` wins over the general `padding`, so only the height grows and the
 * sides stay.
 */
const styles = StyleSheet.create({
  box: { padding: space[7], borderWidth: control.hairline, borderRadius: radius.md },
  big: { paddingVertical: space[8] },
});
