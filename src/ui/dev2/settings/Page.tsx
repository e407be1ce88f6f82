import type { ReactNode, Ref } from 'react';
import { type ScrollView, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { Enter } from '@/design/motion/Enter';
import { FormScroll } from '@/design/scroll/FormScroll';
import { space } from '@/design/tokens/dev2Scales';
import { SettingsAmbient } from './SettingsAmbient';
import { Top, type TopProps } from './Top';

type Props = TopProps & {
  children?: ReactNode;
  /** Under a tab bar. There is no way back from a tab, and the bar below names it. */
  tab?: boolean;
  /** In place of the top bar. What sends a form stands in it, so it stays in sight. */
  head?: ReactNode;
  /** What stays free below the content. A tab keeps its own room for the tab bar. */
  bottom?: number;
  scrollRef?: Ref<ScrollView>;
};

/** A settings page or a form. All of it scrolls, the top bar as well; only a form's head stays. */
export function Page({ children, tab = false, head, bottom = 40, scrollRef, ...bar }: Props) {
  const insets = useSafeAreaInsets();
  const top = insets.top + 4;
  const padding = { paddingTop: head ? 0 : top, paddingBottom: insets.bottom + (tab ? 140 : bottom) };
  return (
    <View style={styles.page}>
      <SettingsAmbient />
      {head && <View style={[styles.head, { paddingTop: top }]}>{head}</View>}
      <FormScroll
        ref={scrollRef}
        shield={!head}
        showsVerticalScrollIndicator={false}
        contentContainerStyle={[styles.content, padding]}
      >
        {!head && (tab ? <View style={styles.tabRight}>{bar.right}</View> : <Top {...bar} />)}
        <Enter style={head ? styles.belowHead : styles.belowBar}>{children}</Enter>
      </FormScroll>
    </View>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1 },
  content: { paddingHorizontal: space.gutter },
  head: { paddingHorizontal: space.gutter, paddingBottom: 8 },
  tabRight: { alignItems: 'flex-end' },
  belowHead: { paddingTop: 14 },
  belowBar: { paddingTop: 16 },
});
