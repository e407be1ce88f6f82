import type { ReactNode } from 'react';
import { ScrollView, StyleSheet } from 'react-native';
import { space } from '@/design/tokens/dev2Scales';
import { useSheetFoot } from './useSheetFoot';

type Props = {
  children: ReactNode;
  /** Something else stays below it. */
  hasFoot?: boolean;
};

/** For what can grow long in a `Sheet`: it shrinks to what the screen leaves, and scrolls up to the sheet's edges. */
export function SheetScroll({ children, hasFoot = false }: Props) {
  const foot = useSheetFoot();
  return (
    <ScrollView
      showsVerticalScrollIndicator={false}
      keyboardShouldPersistTaps="handled"
      style={[styles.scroll, !hasFoot && { marginBottom: -foot }]}
      contentContainerStyle={[styles.content, { paddingBottom: hasFoot ? space.g16 : foot }]}
    >
      {children}
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  scroll: { flexGrow: 0, flexShrink: 1, marginHorizontal: -space.sheetGutter },
  content: { paddingHorizontal: space.sheetGutter },
});
