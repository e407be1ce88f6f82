/*
 * Splits its children into keyed rows and stacks them in one bordered card, with a thin line above
 * each row but the first.
 */
import { type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { MotionList, MotionRow } from '@/design/motion';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { radius, space } from '@/design/tokens/dev2Scales';
import { blocksOf } from '@/ui/blocks';

type Props = {
  /** Each is a row, by its key. */
  children: ReactNode;
  /** Where the lines between the rows begin. */
  inset: number;
};

/**
 * The key of a row passes on to its MotionRow, so it has to be stable and unlike those of its
 * siblings. The line belongs to the row below it and sits in the same MotionRow, so the two stay
 * together.
 */
export function RowsCard({ children, inset }: Props) {
  const { raised, hair } = useDev2();
  return (
    <View style={[styles.card, { backgroundColor: raised, borderColor: hair.base }]}>
      <MotionList>
        {blocksOf(children).map((row, i) => (
          <MotionRow key={row.key}>
            {i > 0 && <View style={[styles.line, { marginLeft: inset, backgroundColor: hair.soft }]} />}
            {row}
          </MotionRow>
        ))}
      </MotionList>
    </View>
  );
}

const styles = StyleSheet.create({
  card: { borderWidth: 1, borderRadius: radius.lg, overflow: 'hidden' },
  line: { height: 1, marginRight: space.g16 },
});
