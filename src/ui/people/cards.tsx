/*
 * Holds the surfaces that group content on a page: glass, a highlighted card, a list of rows with
 * lines between them, and a pair of equal shares. Rows and halves are first split with blocksOf,
 * whose keys and count then steer the layout. Where a caller can pass a style, it comes last and
 * so wins over the card's own.
 */
import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { Glass } from '@/design/glass/Glass';
import { MotionList, MotionRow } from '@/design/motion';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { gradient } from '@/design/tokens/dev2Gradients';
import { radius } from '@/design/tokens/dev2Scales';
import { shadow } from '@/design/tokens/dev2Shadows';
import { backgroundImage } from '@/platform/pictures/backgroundImage';
import { useShare } from '@/ui/dev2/share';
import { blocksOf } from '../blocks';
import { Glow } from './Glow';
import { pgap } from './pgap';

type CardProps = { children?: ReactNode; style?: StyleProp<ViewStyle> };

export function PlainCard({ children, style }: CardProps) {
  return (
    <Glass radius={radius.lg} style={[styles.plain, style]}>
      {children}
    </Glass>
  );
}

/** The card that a page is about. */
export function EmphasisCard({ children, style }: CardProps) {
  const palette = useDev2();
  // The glow of 180 hangs 70 over the top and 60 over the right, so the clipped card shows a part
  // 120 wide and 110 high. It is drawn before the children and so lies behind them.
  const surface = {
    backgroundColor: palette.hero[2],
    borderColor: palette.accentA(0.26),
    boxShadow: shadow.hero(palette),
    ...backgroundImage(gradient.hero(palette)),
  };
  return (
    <View style={[styles.emphasis, surface, style]}>
      <Glow size={180} color={palette.accentA(0.26)} style={styles.corner} />
      {children}
    </View>
  );
}

type GroupCardProps = CardProps & {
  /** A raised surface in place of glass. */
  status?: boolean;
  /** Rows come, go and move over. */
  motion?: boolean;
};

/** Rows with lines between them. */
export function GroupCard({ children, status = false, motion = false, style }: GroupCardProps) {
  // Status changes the surface, the corner radius and the strength of the lines; motion changes
  // only how the rows are wrapped.
  const { raised, over } = useDev2();
  const blocks = blocksOf(children);
  const line = { borderBottomWidth: 1, borderBottomColor: over(status ? 0.09 : 0.07) };
  const rows = blocks.map((row, i) => {
    // The last row gets no line: of three rows, those at 0 and 1 have one. The count is that of
    // the blocks, not of the children passed in.
    const under = i < blocks.length - 1 && line;
    // A moving row is keyed by its block, so that it is still known as the same row after its
    // place in the list has changed.
    return motion ? (
      <MotionRow key={row.key} style={under}>
        {row}
      </MotionRow>
    ) : (
      <View key={i} style={under}>
        {row}
      </View>
    );
  });
  // The MotionRow wrappers and their MotionList are switched by the same flag and belong together.
  const inside = motion ? <MotionList>{rows}</MotionList> : rows;
  if (!status)
    return (
      <Glass radius={radius.lg} style={style}>
        {inside}
      </Glass>
    );
  return <View style={[styles.status, { backgroundColor: raised, borderColor: over(0.09) }, style]}>{inside}</View>;
}

/** Two things side by side, or one over the whole width. */
export function Pair({ children, style }: CardProps) {
  // Both halves get this same style, and it's also what a single one gets.
  const share = useShare();
  return (
    <View style={[styles.pair, style]}>
      {blocksOf(children).map((half) => (
        <View key={half.key} style={share}>
          {half}
        </View>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  plain: { padding: 16 },
  emphasis: { padding: 18, borderWidth: 1, borderRadius: radius.lg, overflow: 'hidden' },
  corner: { top: -70, right: -60 },
  status: { borderWidth: 1, borderRadius: radius.md, overflow: 'hidden' },
  pair: { flexDirection: 'row', gap: pgap.pair },
});
