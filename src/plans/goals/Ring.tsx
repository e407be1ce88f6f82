/*
 * Draws an arc for a percentage with a figure in its middle. The share lives in a shared value
 * that `RingArc` reads, and an effect moves it whenever the percentage changes. The whole ring is
 * hidden from screen readers.
 */
import { useEffect } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSharedValue } from 'react-native-reanimated';
import { CountRoll, timed, useMotion } from '@/design/motion';
import { fraction } from '@/design/motion/maths';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { DText } from '@/design/type/DText';
import { RingArc } from '@/ui/parts/RingArc';

type Props = { pct: number; size: number; stroke?: number; figure: string; figureSize: number };

/** How far the ring stands off its box. */
const INSET = 2;

/** How far a goal is, around its figure. Whoever shows it says the same in words. */
export function Ring({ pct, size, stroke = 4, figure, figureSize }: Props) {
  const { accent, over } = useDev2();
  const plan = useMotion();
  const share = fraction(pct, 100);
  // Starts at the present share, so a ring that has just appeared is already filled and only later
  // changes move it.
  const shown = useSharedValue(share);
  useEffect(() => shown.set(timed(share, 320, plan)), [share, plan]);
  return (
    <View aria-hidden style={[styles.box, { width: size, height: size }]}>
      <View style={styles.ring}>
        <RingArc shown={shown} size={size - 2 * INSET} stroke={stroke} colour={accent.base} track={over(0.08)} />
      </View>
      {figureSize === 20 ? (
        <CountRoll value={figure} s="figure.sm" allowFontScaling={false} />
      ) : (
        <DText
          weight="600"
          tabular
          allowFontScaling={false}
          style={{ fontSize: figureSize, lineHeight: figureSize + 4 }}
        >
          {figure}
        </DText>
      )}
    </View>
  );
}

/**
 * The ring lies behind the figure, inset by 2 on every side. A box of 84 thus leaves 80 for the
 * arc, the same as `size - 2 * INSET`.
 */
const styles = StyleSheet.create({
  box: { flexShrink: 0, alignItems: 'center', justifyContent: 'center' },
  ring: { position: 'absolute', inset: INSET },
});
