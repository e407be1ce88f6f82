/*
 * Draws one month as a card: a head with two buttons for changing the month, a row of weekday
 * letters, and a grid of days. It keeps no state. The caller supplies the cells already lined up
 * from a Monday, `weeksOf` cuts them into rows of seven, and `Day` draws those that aren't null. A
 * press goes back through the cell's own `onPress` or through `onPrev` and `onNext`, and the
 * change shows once the caller passes new props.
 */
import { StyleSheet, View } from 'react-native';
import { Press } from '@/design/motion/Press';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { DEV2_CALENDAR } from '@/design/tokens/dev2Colours';
import { radius } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { useArrowKeys } from '@/platform/keys/arrowKeys';
import { pickedState } from '@/platform/keys/pickedState';
import { IconBack, IconChevron } from '@/ui/dev2/icons';
import { RoomCard } from '../cards';
import { accentInk } from '../couplesInk';

export type MonthCell = {
  /** Its day key. */
  key: string;
  /**
   * Only the number that is drawn. The column comes from the cell's place in the list, so a wrong
   * count of leading nulls shifts the whole month.
   */
  day: number;
  today: boolean;
  /**
   * Can be true together with `today`, whose ground then covers the picked one; the accessible
   * state still tells that it is picked.
   */
  picked: boolean;
  /** Something is planned. */
  marked: boolean;
  /** The important days that fall on it. */
  important?: readonly string[];
  /** The day in words. */
  a11y: string;
  onPress: () => void;
};

type Props = {
  label: string;
  onPrev: () => void;
  onNext: () => void;
  /** From a Monday on; null where a slot belongs to no day. */
  cells: readonly (MonthCell | null)[];
};

/**
 * The label is both the heading, announced politely when the month changes, and the name of the
 * group of days. `useArrowKeys` is called inside the markup, so that part must not become
 * conditional: a hook has to run on every render.
 */
export function MonthCard({ label, onPrev, onNext, cells }: Props) {
  const { text, faint, theme } = useDev2();
  return (
    <RoomCard>
      <View style={styles.head}>
        <Press accessibilityRole="button" accessibilityLabel="Previous month" hitSlop={14} onPress={onPrev}>
          <IconBack size={16} strokeWidth={1.7} color={text} />
        </Press>
        <DText s="row.strong" accessibilityRole="header" aria-live="polite">
          {label}
        </DText>
        <Press accessibilityRole="button" accessibilityLabel="Next month" hitSlop={14} onPress={onNext}>
          <IconChevron size={16} strokeWidth={1.7} color={text} />
        </Press>
      </View>
      <View aria-hidden style={[styles.week, styles.names]}>
        {[...'MTWTFSS'].map((letter, i) => (
          <DText
            key={i}
            s="time"
            maxFontSizeMultiplier={MAX_GROWTH}
            color={isWeekend(i) ? DEV2_CALENDAR[theme].weekend : faint}
            style={styles.name}
          >
            {letter}
          </DText>
        ))}
      </View>
      <View {...useArrowKeys({ grid: true })} role="group" accessibilityLabel={label}>
        {weeksOf(cells).map((week, i) => (
          <View key={i} style={styles.week}>
            {week.map((cell, column) => (
              <View key={cell?.key ?? column} style={styles.slot}>
                {cell && <Day cell={cell} weekend={isWeekend(column)} />}
              </View>
            ))}
          </View>
        ))}
      </View>
    </RoomCard>
  );
}

/** A day's number has to fit a seventh of the card. */
const MAX_GROWTH = 1.4;

/**
 * Columns count from 0 for Monday, so 5 and 6 are Saturday and Sunday.
 */
const isWeekend = (column: number) => column > 4;

/** Rows of seven, the last one filled up. */
function weeksOf<Cell>(cells: readonly (Cell | null)[]): (Cell | null)[][] {
  // Nine cells, six blanks and three days, give two rows, since 9 / 7 rounds up to 2. The second
  // row reads indexes 7 to 13; those from 9 on lie past the end and become null, so its days keep
  // the width of a seventh. An empty list gives no rows.
  return Array.from({ length: Math.ceil(cells.length / 7) }, (_, week) =>
    Array.from({ length: 7 }, (_, column) => cells[week * 7 + column] ?? null),
  );
}

/**
 * The styles are applied in order and later ones win: today replaces the picked ground and removes
 * its border, then an important day puts a border of its own back. So a day that is all three has
 * the accent as its ground and the important colour around it.
 */
function Day({ cell, weekend }: { cell: MonthCell; weekend: boolean }) {
  // A missing list counts as an empty one, which leaves the spoken name as `a11y` alone and draws
  // no extra border.
  const { day, today, picked, marked, important = [], a11y, onPress } = cell;
  const p = useDev2();
  const { accent, accentA, chip, onAccent, text, theme } = p;
  const colours = DEV2_CALENDAR[theme];
  const isImportant = important.length > 0;
  return (
    <Press
      accessibilityRole="button"
      accessibilityLabel={[a11y, ...important].join(', ')}
      {...pickedState(picked)}
      hitSlop={{ top: 5, bottom: 5 }}
      onPress={onPress}
      style={[
        styles.day,
        picked && { backgroundColor: chip, borderWidth: 1, borderColor: accentA(0.45) },
        today && { backgroundColor: accent.base, borderWidth: 0 },
        isImportant && { borderWidth: 1.5, borderColor: colours.important },
      ]}
    >
      <DText
        s="last"
        tabular
        maxFontSizeMultiplier={MAX_GROWTH}
        weight={today || isImportant ? '700' : '400'}
        color={today ? onAccent : weekend ? colours.weekend : text}
      >
        {day}
      </DText>
      {marked && <View style={[styles.dot, { backgroundColor: today ? onAccent : accentInk(p) }]} />}
    </Press>
  );
}

/**
 * A day is 34 high, and its `hitSlop` of 5 above and below makes 44 to touch. The slot has the
 * same minimum height, so a row keeps it where slots are empty.
 */
const styles = StyleSheet.create({
  head: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: 12 },
  week: { flexDirection: 'row' },
  names: { marginTop: 14, marginBottom: 6 },
  name: { flex: 1, textAlign: 'center' },
  slot: { flex: 1, alignItems: 'center', minHeight: 34, marginBottom: 4 },
  day: {
    width: '100%',
    maxWidth: 44,
    height: 34,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radius.tile,
  },
  dot: { position: 'absolute', bottom: 3, width: 4, height: 4, borderRadius: 2 },
});
