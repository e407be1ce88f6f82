/*
 * Draws a row of tabs with one pill that slides behind the picked one. The first layout gives
 * `room`, `cellLayout` turns that into tab widths, and `usePill` derives from them where the pill
 * stands and how far the row scrolls. Until `room` is known there is no pill: the tabs share the
 * row evenly and the picked one is coloured itself. The value stays with the parent, so a press
 * only reports its key.
 */
import { useLayoutEffect, useRef, useState } from 'react';
import { ScrollView, type StyleProp, StyleSheet, useWindowDimensions, View, type ViewStyle } from 'react-native';
import Animated, { useAnimatedStyle, useSharedValue } from 'react-native-reanimated';
import { PressScale } from '@/design/motion/classic/PressScale';
import { springTo } from '@/design/motion/classic/springs';
import { onLaidOut } from '@/design/motion/onLaidOut';
import { prefersReducedMotion } from '@/design/motion/reducedMotion';
import { useTheme } from '@/design/theme/ThemeContext';
import { shadowFor } from '@/design/tokens/shadows';
import { control, radius, space } from '@/design/tokens/sizes';
import { Text } from '@/design/type/Text';
import { badgeText } from '@/rooms/unread/badges';
import { CountBadge } from '../base/CountBadge';
import { cellLayout } from './labelWidths';

type Tab<Key extends string> = { key: Key; label: string; count?: number };

type Props<Key extends string> = {
  options: readonly Tab<Key>[];
  value: Key;
  onChange: (key: Key) => void;
  /** In smaller text. */
  tight?: boolean;
  style?: StyleProp<ViewStyle>;
};

const INSET = space[2];
const LABEL_INSET = space[3];

/** The weight of the picked label. Every tab has room for it. */
const PICKED = '600';

/** Tabs as wide as their labels need, with a pill on the picked one. They scroll where there is no room for all. */
export function Segmented<Key extends string>({ options, value, onChange, tight = false, style }: Props<Key>) {
  const { c } = useTheme();
  const { fontScale } = useWindowDimensions();
  // Width that the tabs can share; 0 means not measured yet.
  const [room, setRoom] = useState(0);
  const variant = tight ? 'meta' : 'body.sm';
  // Used for measuring only. The count is added as text to leave room for its badge: 120 on "New"
  // is measured as "New (99+)".
  const labels = options.map(({ label, count }) => (count ? `${label} (${badgeText(count)})` : label));
  const { widths, scroll } = cellLayout(labels, room, variant, fontScale, LABEL_INSET, PICKED);
  // An unknown value gives -1, which becomes 0: the pill then stands behind the first tab, though
  // no tab is marked as selected.
  const picked = Math.max(
    0,
    options.findIndex(({ key }) => key === value),
  );
  const pill = usePill(widths, picked, room, scroll);

  // The pill comes first so that it lies beneath the labels. It is part of the same content as the
  // tabs and scrolls along with them.
  const tabs = (
    <>
      {room > 0 && <Animated.View style={[styles.pill, { backgroundColor: c.gold }, pill.style]} />}
      {options.map(({ key, label, count }, index) => {
        const isPicked = key === value;
        return (
          <PressScale
            key={key}
            accessibilityRole="tab"
            aria-selected={isPicked}
            accessibilityLabel={count ? `${label}, ${count}` : label}
            onPress={() => onChange(key)}
            style={[
              styles.tab,
              room > 0 ? { width: widths[index] } : styles.share,
              room === 0 && isPicked && { backgroundColor: c.gold },
            ]}
          >
            <Text
              variant={variant}
              weight={isPicked ? PICKED : '500'}
              color={c[isPicked ? 'bg.page' : 'text.primary']}
              numberOfLines={1}
              style={styles.label}
            >
              {label}
            </Text>
            <CountBadge count={count ?? 0} />
          </PressScale>
        );
      })}
    </>
  );
  // `room` is the outer width without the inset and border of both sides. Leaving them in would
  // make the tabs too wide for the row.
  return (
    <View
      accessibilityRole="tablist"
      onLayout={onLaidOut(({ width }) => setRoom(Math.round(width) - 2 * (INSET + control.hairline)))}
      style={[styles.box, { backgroundColor: c['bg.sunken'], borderColor: c.rule }, style]}
    >
      {room > 0 && scroll ? (
        <ScrollView
          ref={pill.scroller}
          horizontal
          showsHorizontalScrollIndicator={false}
          overScrollMode="never"
          contentContainerStyle={styles.tabs}
        >
          {tabs}
        </ScrollView>
      ) : (
        <View style={[styles.tabs, styles.share]}>{tabs}</View>
      )}
    </View>
  );
}

/** Moves the pill to the picked tab and brings that into the middle. At first it stands there without a motion. */
function usePill(widths: readonly number[], picked: number, room: number, scroll: boolean) {
  // Stays null while the tabs fit, as a plain View holds them then; the scroll call is skipped.
  const scroller = useRef<ScrollView>(null);
  const isPlaced = useRef(false);
  const x = useSharedValue(0);
  const wide = useSharedValue(0);
  // Where the picked tab starts: the widths before it added up. For widths 44, 53 and 67 with the
  // second picked, that is 44.
  const offset = widths.slice(0, picked).reduce((sum, width) => sum + width, 0);
  const width = widths[picked] ?? 0;
  useLayoutEffect(() => {
    // Leaves `isPlaced` false, so that the first real placement is still the one without motion.
    if (room === 0) return;
    const animated = isPlaced.current && !prefersReducedMotion();
    const to = (target: number) => (animated ? springTo(target, 'release') : target);
    x.set(to(offset));
    wide.set(to(width));
    // Centres the tab: with a room of 130, offset 44 and width 53 give 44 - 38.5 = 5.5. The first
    // tab would give a negative number, hence the 0.
    scroller.current?.scrollTo({ x: Math.max(0, offset - (room - width) / 2), animated });
    isPlaced.current = true;
  }, [offset, width, room, scroll]);
  // A spring may overshoot its target, and a width must not fall below zero.
  const style = useAnimatedStyle(() => ({
    width: Math.max(0, wide.get()),
    transform: [{ translateX: x.get() }],
  }));
  return { scroller, style };
}

/**
 * The pill's `left` equals the padding of `tabs`, so a shift of 0 puts it exactly on the first
 * tab.
 */
const styles = StyleSheet.create({
  box: { flexDirection: 'row', overflow: 'hidden', borderWidth: control.hairline, borderRadius: radius.pill },
  tabs: { flexDirection: 'row', padding: INSET },
  share: { flex: 1 },
  pill: {
    position: 'absolute',
    top: INSET,
    bottom: INSET,
    left: INSET,
    borderRadius: radius.pill,
    ...shadowFor('accent'),
  },
  tab: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: space[2],
    minHeight: control.touchMin,
    paddingVertical: space[6],
    paddingHorizontal: LABEL_INSET,
    borderRadius: radius.pill,
  },
  label: { flexShrink: 1 },
});
