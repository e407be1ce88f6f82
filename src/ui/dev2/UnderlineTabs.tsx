/*
 * Draws a row of tabs and one line that slides to the selected one. A press just reports its key
 * through `onChange`; once the caller passes the new `value`, colours, weight and line follow.
 * Each tab hands its layout to `useSlidingUnderline`, which places the line. A count of 0 shows no
 * badge and is not read out.
 */
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import Animated from 'react-native-reanimated';
import { Press, useSlidingUnderline } from '@/design/motion';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { DText } from '@/design/type/DText';
import { Badge } from './Badge';
import { MAX_GROWTH, useShare } from './share';

/** One of several tabs or segments, known by its key. */
export type TabItem<Key extends string = string> = { key: Key; label: string; count?: number };

type Props<Key extends string> = {
  items: readonly TabItem<Key>[];
  value: Key;
  onChange: (key: Key) => void;
  /** Over the whole width, in equal parts. */
  spread?: boolean;
  /** Smaller, as they are when they spread. */
  quiet?: boolean;
};

/** Tabs with a line under the selected one. They only tell what is wished; the line moves when the value does. */
export function UnderlineTabs<Key extends string>({
  items,
  value,
  onChange,
  spread = false,
  quiet = spread,
}: Props<Key>) {
  const p = useDev2();
  const share = useShare();
  const { width } = useWindowDimensions();
  // Equal parts can't grow with their words, so the font scale is also bound to the window: 375
  // wide allows at most 1.5, or `MAX_GROWTH` if that is less.
  const growth = spread ? Math.min(MAX_GROWTH, width / 250) : MAX_GROWTH; // the five of a couple's room fit as well
  const line = useSlidingUnderline(value, LINE);
  return (
    <View
      accessibilityRole="tablist"
      style={[styles.row, !spread && styles.apart, !spread && quiet && styles.close, { borderColor: p.hair.base }]}
    >
      {items.map(({ key, label, count }) => {
        const isSelected = key === value;
        // Until the sliding line is ready, the selected tab draws a border of its own in the same
        // colour, so the selection shows from the start.
        const isMarked = isSelected && !line.ready;
        return (
          <Press
            key={key}
            onPress={() => onChange(key)}
            onLayout={line.onCell(key)}
            hitSlop={{ top: quiet ? 12 : 10, left: 6, right: 6 }}
            accessibilityRole="tab"
            accessibilityLabel={count ? `${label}, ${count}` : label}
            aria-selected={isSelected}
            style={[styles.tab, spread && share, isMarked && [styles.marked, { borderColor: p.accent.base }]]}
          >
            <DText
              s={quiet ? 'last' : 'body.sm'}
              weight={isSelected ? '500' : '400'}
              color={isSelected ? p.text : quiet ? p.muted : p.faint}
              numberOfLines={1}
              maxFontSizeMultiplier={growth}
              style={styles.label}
            >
              {label}
            </DText>
            {!!count && <Badge count={count} muted={!isSelected} />}
          </Press>
        );
      })}
      {line.ready && <Animated.View style={[styles.line, { backgroundColor: p.accent.base }, line.style]} />}
    </View>
  );
}

/**
 * `as const` keeps the keys as literals. `RoomTab` is derived from them, so a room added here
 * joins that type too.
 */
const rooms = [
  { key: 'chat', label: 'Chat' },
  { key: 'games', label: 'Games' },
  { key: 'watch', label: 'Watch' },
  { key: 'memories', label: 'Memories' },
  { key: 'plans', label: 'Plans' },
] as const;

export type RoomTab = (typeof rooms)[number]['key'];

/** The sections of a room. */
export function RoomTabs({ spread = true, ...props }: Omit<Props<RoomTab>, 'items'>) {
  // `quiet` defaults to `spread`, so these tabs are also the smaller ones unless told otherwise.
  return <UnderlineTabs items={rooms} spread={spread} {...props} />;
}

/**
 * Has to stand above `styles`, which reads it while the module loads. The component reads it only
 * when it renders.
 */
const LINE = 2;

/**
 * `marked` takes the line's thickness out of the padding, 8 + 2 = 10, so a tab keeps its height
 * when the border gives way to the sliding line. `close` follows `apart` in the list and changes
 * just the column gap, from 18 to 16.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row', borderBottomWidth: 1 },
  apart: { flexWrap: 'wrap', columnGap: 18, rowGap: 12 },
  close: { columnGap: 16 },
  tab: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    maxWidth: '100%',
    gap: 6,
    marginBottom: -1, // over the row's own rule
    paddingBottom: 10,
  },
  marked: { paddingBottom: 10 - LINE, borderBottomWidth: LINE },
  label: { flexShrink: 1, minWidth: 0 },
  line: { pointerEvents: 'none' },
});
