/*
 * Builds the frame of a scrolling screen: the page ground, the safe area and a top bar that
 * scrolls along with the content. Page passes the props it doesn't use itself on to Top, which
 * decides whether there is a way back to show and which sign it bears.
 */
import type { ReactNode } from 'react';
import { Pressable, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { FormScroll } from '@/design/scroll/FormScroll';
import { useTheme } from '@/design/theme/ThemeContext';
import { alpha } from '@/design/tokens/colourMaths';
import { control } from '@/design/tokens/sizes';
import { useBack } from '../back';
import { RoundButton } from '../parts/RoundButton';
import { ChevronLeft, Cross } from './signs';

type TopProps = {
  /** Stands at the right end. */
  right?: ReactNode;
  /** Shows a cross in place of the arrow. */
  close?: boolean;
  /** In place of the way back that the screen has anyway. */
  onBack?: () => void;
};

type PageProps = TopProps & {
  children?: ReactNode;
  gap?: number;
  /** What stays free below. */
  bottom?: number;
};

/** A whole screen that scrolls, with its top bar. */
export function Page({ children, gap = 0, bottom = 40, ...top }: PageProps) {
  const { c } = useTheme();
  const insets = useSafeAreaInsets();
  // The insets are added to the page's own margins: with 34 below and the default bottom of 40, 74
  // stay free. The gap also falls between the top bar and the first child, as both lie in the same
  // container.
  const room = { paddingTop: insets.top + 8, paddingBottom: insets.bottom + bottom, gap };
  return (
    <View style={[styles.page, { backgroundColor: c['bg.page'] }]}>
      <FormScroll shield showsVerticalScrollIndicator={false} contentContainerStyle={[styles.content, room]}>
        <Top {...top} />
        {children}
      </FormScroll>
    </View>
  );
}

export function Top({ right, close = false, onBack }: TopProps) {
  const { c } = useTheme();
  // Called even when onBack is given, since a hook has to run on every render.
  const back = useBack();
  const Sign = close ? Cross : ChevronLeft;
  const ink = c['text.primary'];
  const box = { backgroundColor: alpha(ink, 0.08), borderWidth: control.hairline, borderColor: c.rule };
  const look = { size: 42, box, ink, reach: 42 + 2 * control.hitSlop, press: Pressable };
  // A given onBack shows the button even where the screen has no way back of its own. Without a
  // button an empty View takes its place: space-between would otherwise put a lone right element
  // at the left end.
  return (
    <View style={styles.top}>
      {onBack || back.show ? (
        <RoundButton look={look} label={close ? 'Close' : 'Back'} onPress={onBack ?? back.go}>
          <Sign size={18} color={ink} />
        </RoundButton>
      ) : (
        <View />
      )}
      {right}
    </View>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1 },
  content: { paddingHorizontal: 16 },
  top: { minHeight: 42, flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: 12 },
});
