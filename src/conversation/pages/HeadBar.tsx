/*
 * Lays a header's children in a row above a hairline, on the page's background.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { headerLayer } from '@/design/scroll/layers';
import { useTheme } from '@/design/theme/ThemeContext';
import { control, space } from '@/design/tokens/sizes';

/** What the headers of this kit stand on. */
export function HeadBar({ children }: { children: ReactNode }) {
  const { c } = useTheme();
  // The inset goes into the padding, not a margin, so the background reaches up behind the status
  // bar while the content starts below it.
  const { top } = useSafeAreaInsets();
  return (
    <View style={[styles.bar, headerLayer(c['bg.page']), { paddingTop: top + space[5], borderColor: c.rule }]}>
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  bar: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space[6],
    paddingBottom: space[5],
    paddingHorizontal: space.gutter,
    borderBottomWidth: control.hairline,
  },
});
