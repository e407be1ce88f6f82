/*
 * Lays out a table of switches with fixed row labels on the left and columns that scroll sideways
 * on the right. It keeps no state: isOn is asked for each cell while drawing, and a press goes out
 * through onFlip, so a mark changes only once the caller passes new answers. Labels and cells are
 * in separate trees, and stay level because both sides go through the same parts in the same order
 * with the same heights.
 */
import type { ReactNode } from 'react';
import { ScrollView, StyleSheet, useWindowDimensions, View } from 'react-native';
import type { ToneKey } from '@/backend/models/tone';
import { Press } from '@/design/motion';
import { hexHeight } from '@/design/shapes/hexagon';
import { HexStack } from '@/design/shapes/HexStack';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { size, space } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { GlassCard } from '@/ui/dev2/cards';
import { IconCheck, IconChevron } from '@/ui/dev2/icons';

/**
 * The id tells columns apart, as two may bear the same name.
 */
export type ConsentColumn = {
  id: string;
  name: string;
  /** The letter is the name, of which the first one shows. */
  people: readonly { id: string; letter: string; tone: ToneKey }[];
};

/**
 * Key is the caller's own set of part names, so isOn and onFlip can't be given a part that the
 * grid doesn't have.
 */
export type ConsentPart<Key extends string> = {
  key: Key;
  label: string;
  /** Where its own settings are. */
  more?: { label: string; onPress: () => void };
};

type Props<Key extends string> = {
  columns: readonly ConsentColumn[];
  parts: readonly ConsentPart<Key>[];
  /**
   * Called for each cell in each render, so it should be a quick lookup.
   */
  isOn: (columnId: string, part: Key) => boolean;
  /**
   * Gets no new value: the caller works out which way the switch goes, and may ask first or do
   * nothing.
   */
  onFlip: (column: ConsentColumn, part: ConsentPart<Key>) => void;
};

/** A column may be no narrower. When there are more than fit, they scroll beside the labels. */
const COLUMN = 64;
/**
 * Caps the share of the width that the columns take beside the labels, which grow by 1.4. One
 * column gets 1 of 2.4 parts, about 42%; four or more get 4 of 5.4, about 74%, and the labels keep
 * the rest.
 */
const FITTING = 4;
const FACE = 20;

/** What each circle sees: a column for each, and a row for each part that can be switched. */
export function ConsentGrid<Key extends string>({ columns, parts, isOn, onFlip }: Props<Key>) {
  const { hair } = useDev2();
  const { fontScale } = useWindowDimensions();
  // The two sides are drawn apart, so their rows can't find a common height by themselves.
  const head = { height: 50 + 30 * fontScale };
  // Grows with the user's text size: 48 high at a scale of 1, 84 at 2. The head goes from 80 to
  // 110 likewise. Both sides use these very values, so a height set on one side alone would put
  // the labels beside the wrong switches.
  const row = [styles.row, { height: 12 + 36 * fontScale, borderColor: hair.soft }];
  return (
    <GlassCard padding={0}>
      <View style={styles.sides}>
        <View style={styles.labels}>
          <View style={head} />
          {parts.map(({ key, label, more }) => (
            <View key={key} style={[row, styles.label]}>
              {more ? <MoreLabel {...more}>{label}</MoreLabel> : <DText s="label">{label}</DText>}
            </View>
          ))}
        </View>
        <ScrollView
          horizontal
          showsHorizontalScrollIndicator={false}
          style={{ flexGrow: Math.min(columns.length, FITTING), flexBasis: 0 }}
          contentContainerStyle={styles.columns}
        >
          {columns.map((column) => (
            <View key={column.id} style={styles.column}>
              <View style={[styles.head, head]}>
                <View style={styles.faces}>
                  <HexStack people={column.people} size={FACE} max={3} />
                </View>
                <DText s="micro" numberOfLines={2} style={styles.name}>
                  {column.name}
                </DText>
              </View>
              {parts.map((part) => (
                <View key={part.key} style={[row, styles.cell]}>
                  <ShareMark
                    on={isOn(column.id, part.key)}
                    label={`${part.label}, ${column.name}`}
                    onPress={() => onFlip(column, part)}
                  />
                </View>
              ))}
            </View>
          ))}
        </ScrollView>
      </View>
    </GlassCard>
  );
}

/** Stands where there is nothing to choose. */
export function ConsentEmpty({ text }: { text: string }) {
  // Faint, as it is a remark in place of the grid and not a choice.
  const { faint } = useDev2();
  return (
    <GlassCard>
      <DText s="body.sm" color={faint}>
        {text}
      </DText>
    </GlassCard>
  );
}

/**
 * The children are the words seen in the row, while the label is what a screen reader says, as the
 * chevron alone doesn't tell where the press leads.
 */
function MoreLabel({ label, onPress, children }: { label: string; onPress: () => void; children: ReactNode }) {
  const { faint } = useDev2();
  return (
    <Press
      accessibilityRole="button"
      accessibilityLabel={label}
      hitSlop={space.g14}
      onPress={onPress}
      style={styles.more}
    >
      <DText s="label">{children}</DText>
      <IconChevron size={14} strokeWidth={1.7} color={faint} />
    </Press>
  );
}

/**
 * One round switch. The dashed ring when off and the filled disc with a check when on differ in
 * shape as well as colour. Its label names both part and circle, because a screen reader doesn't
 * convey the row and column around it.
 */
function ShareMark({ on, label, onPress }: { on: boolean; label: string; onPress: () => void }) {
  const { accent, onAccent, hair } = useDev2();
  return (
    <Press
      onPress={onPress}
      popOn={on}
      hitSlop={space.g10}
      accessibilityRole="switch"
      accessibilityLabel={label}
      aria-checked={on}
      style={[styles.mark, on ? { backgroundColor: accent.base } : [styles.off, { borderColor: hair.dashStrong }]]}
    >
      {on && <IconCheck size={13} strokeWidth={3} color={onAccent} />}
    </Press>
  );
}

/**
 * Each column starts at COLUMN and grows, so a few of them spread over the free width, while many
 * overflow and scroll. The labels and the scroll view both have a basis of 0, so that their widths
 * follow from the growth factors and not from their content.
 */
const styles = StyleSheet.create({
  sides: { flexDirection: 'row' },
  labels: { flexGrow: 1.4, flexBasis: 0 },
  columns: { flexGrow: 1 },
  column: { width: COLUMN, flexGrow: 1 },
  head: { alignItems: 'center', gap: space.g6, paddingTop: space.g14, paddingHorizontal: space.g6 },
  faces: { minHeight: hexHeight(FACE) }, // also where there are none, or the names would not stand level
  name: { textAlign: 'center' },
  row: { justifyContent: 'center', borderTopWidth: 1 },
  label: { paddingLeft: space.g16 },
  more: { flexDirection: 'row', alignItems: 'center', gap: space.g2 },
  cell: { alignItems: 'center' },
  mark: {
    width: size.check,
    height: size.check,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: size.check / 2,
  },
  off: { borderWidth: 1.5, borderStyle: 'dashed' },
});
