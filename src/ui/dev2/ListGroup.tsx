import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { MotionList, MotionRow } from '@/design/motion';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { radius, space } from '@/design/tokens/dev2Scales';
import { Kicker } from '@/design/type/headings';
import { blocksOf } from '../blocks';

type Props = {
  title?: string;
  /** No row has an icon. */
  plain?: boolean;
  children?: ReactNode;
};

/** Rows on one card. Each child is a row; absent ones leave no gap. */
export function ListGroup({ title, plain = false, children }: Props) {
  const palette = useDev2();
  const rows = blocksOf(children);
  if (rows.length === 0) return null;
  return (
    <View style={styles.group}>
      {title ? <Kicker plain>{title}</Kicker> : null}
      <View style={[styles.card, { backgroundColor: palette.raised, borderColor: palette.hair.base }]}>
        <MotionList>
          {rows.map((row, i) => (
            <MotionRow key={row.key}>
              {i > 0 && (
                <View style={[styles.rule, plain && styles.plainRule, { backgroundColor: palette.hair.soft }]} />
              )}
              {row}
            </MotionRow>
          ))}
        </MotionList>
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  group: { gap: space.g10 },
  card: { borderRadius: radius.lg, borderWidth: 1, overflow: 'hidden' },
  /** Begins where the titles of rows with an icon do. */
  rule: { height: 1, marginLeft: 60 },
  plainRule: { marginLeft: space.g16 },
});
