/*
 * Draws a header bar with an optional back chevron, a title and an optional element at the far
 * end. useBack decides both whether the chevron stands and what pressing it does, so callers pass
 * no handler.
 */
import type { ReactNode } from 'react';
import { Pressable, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { headerLayer } from '@/design/scroll/layers';
import { useTheme } from '@/design/theme/ThemeContext';
import { control, icon, slopFor, space } from '@/design/tokens/sizes';
import { Text } from '@/design/type/Text';
import { useBack } from '@/ui/back';
import { ChevronLeft } from '@/ui/classic/signs';

type Props = { title: string; right?: ReactNode };

/** The header of a screen that was opened over another. */
export function PushHead({ title, right }: Props) {
  const { c } = useTheme();
  const { top } = useSafeAreaInsets();
  const back = useBack();
  // The top inset is added to the padding, so the bar's ground reaches the top edge of the screen
  // while its content stays below the status bar.
  return (
    <View style={[styles.bar, headerLayer(c['bg.page']), { paddingTop: top + space[5], borderColor: c.rule }]}>
      {back.show && (
        <Pressable accessibilityRole="button" accessibilityLabel="Back" hitSlop={slopFor(icon.md)} onPress={back.go}>
          <ChevronLeft size={icon.md} color={c['text.primary']} />
        </Pressable>
      )}
      <Text variant="title.bar" accessibilityRole="header" numberOfLines={2} style={styles.title}>
        {title}
      </Text>
      {right}
    </View>
  );
}

/**
 * The title takes all the width left over, which keeps the right element at the edge and makes a
 * long title wrap, to two lines at the most.
 */
const styles = StyleSheet.create({
  bar: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space[6],
    paddingBottom: space[5],
    paddingHorizontal: space.gutter,
    borderBottomWidth: control.hairline,
  },
  title: { flex: 1 },
});
