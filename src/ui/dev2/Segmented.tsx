import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import Animated from 'react-native-reanimated';
import { Press, useSlidingPill } from '@/design/motion';
import { useDev2 } from '@/design/theme/Dev2Scope';
import type { Dev2Palette } from '@/design/tokens/dev2Palette';
import { radius, size } from '@/design/tokens/dev2Scales';
import { shadow } from '@/design/tokens/dev2Shadows';
import type { DTextStyle } from '@/design/tokens/dev2Type';
import { DText } from '@/design/type/DText';
import { Badge } from './Badge';
import { accentGround } from './buttonLook';
import { radioState } from './settings/radioState';
import { MAX_GROWTH, useShare } from './share';
import type { TabItem } from './UnderlineTabs';

type Props<Key extends string> = {
  items: readonly TabItem<Key>[];
  value: Key;
  onChange: (key: Key) => void;
};

type GlassProps<Key extends string> = Props<Key> & Partial<Pick<SegmentsProps<Key>, 'cellHeight' | 'badge'>>;

/** Segments in a recessed well, with the selected one on the accent. */
export function SegmentedGlass<Key extends string>(props: GlassProps<Key>) {
  const p = useDev2();
  return (
    <Segments
      {...inWell(p)}
      pill={{ ...accentGround(p), boxShadow: shadow.picked(p) }}
      cellHeight={38}
      ink={p.onAccent}
      badge={({ count }, isSelected) => !!count && <Badge count={count} muted={!isSelected} />}
      {...props}
    />
  );
}

/** The look of a track that lies deeper than what is around it. */
export const inWell = (p: Dev2Palette) => ({
  edge: 1,
  track: [styles.well, { backgroundColor: p.well, borderColor: p.wellRule, boxShadow: shadow.well(p) }],
});

/** Segments on a plain track, with the selected one inverted. They show no counts. */
export function SegmentedPlain<Key extends string>(props: Props<Key>) {
  const p = useDev2();
  return (
    <Segments
      {...props}
      edge={0}
      track={{ backgroundColor: p.field, boxShadow: shadow.edge(p) }}
      pill={{ backgroundColor: p.text, boxShadow: shadow.thumb(p) }}
      cellHeight={size.segment}
      ink={p.page}
    />
  );
}

type SegmentsProps<Key extends string> = Omit<Props<Key>, 'onChange'> & {
  /** Without it the choice only shows. */
  onChange?: (key: Key) => void;
  /** What is chosen here, where the cells are no tabs. */
  choice?: string;
  /** One label is much longer than the others. */
  uneven?: boolean;
  /** How wide the track's border is. Cells are measured from its outside, and the pill stands on its inside. */
  edge: number;
  track: StyleProp<ViewStyle>;
  pill: ViewStyle;
  cellHeight: number;
  /** Of the selected label. */
  ink: string;
  /** Of the others, where it isn't the palette's. */
  idleInk?: string;
  /** Of the labels; "body.sm" when it isn't given. */
  s?: DTextStyle;
  badge?: (item: TabItem<Key>, isSelected: boolean) => ReactNode;
};

/** Cells of equal parts, with a pill that slides to the selected one. */
export function Segments<Key extends string>({
  items,
  value,
  onChange,
  choice,
  edge,
  badge,
  uneven,
  ...look
}: SegmentsProps<Key>) {
  const p = useDev2();
  const share = useShare(uneven);
  const pill = useSlidingPill(value, (cell) => ({ ...cell, x: cell.x - edge, y: cell.y - edge }));
  const cell = { minHeight: look.cellHeight, borderRadius: look.pill.borderRadius ?? radius.tile };
  return (
    <View
      accessibilityRole={choice ? 'radiogroup' : 'tablist'}
      accessibilityLabel={choice}
      style={[styles.track, look.track]}
    >
      {pill.ready && <Animated.View style={[styles.pill, look.pill, pill.style]} />}
      {items.map((item) => {
        const isSelected = item.key === value;
        return (
          <Press
            key={item.key}
            onPress={onChange && (() => onChange(item.key))}
            disabled={!onChange}
            onLayout={pill.onCell(item.key)}
            hitSlop={{ top: 4, bottom: 4 }}
            {...(choice ? radioState(isSelected) : { accessibilityRole: 'tab', 'aria-selected': isSelected })}
            accessibilityLabel={badge && item.count ? `${item.label}, ${item.count}` : item.label}
            style={[styles.cell, share, cell, isSelected && !pill.ready && look.pill]}
          >
            <DText
              s={look.s ?? 'body.sm'}
              weight={isSelected ? '600' : '400'}
              color={isSelected ? look.ink : (look.idleInk ?? p.body)}
              numberOfLines={1}
              maxFontSizeMultiplier={MAX_GROWTH}
              style={styles.label}
            >
              {item.label}
            </DText>
            {badge?.(item, isSelected)}
          </Press>
        );
      })}
    </View>
  );
}

const styles = StyleSheet.create({
  track: { flexDirection: 'row', padding: 4, borderRadius: radius.md },
  well: { gap: 4, borderWidth: 1 },
  pill: { borderRadius: radius.tile, pointerEvents: 'none' },
  cell: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 6,
    paddingHorizontal: 4,
  },
  label: { flexShrink: 1, minWidth: 0 },
});
