/*
 * Draws a ring filled to a share of its round, with a figure and a few words inside. The share
 * runs through a shared value that RingArc draws from, while the figure comes from `label`.
 * Neither is derived from the other, so the caller has to keep them in step.
 */
import { useEffect } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSharedValue } from 'react-native-reanimated';
import { CountRoll, timed, useMotion } from '@/design/motion';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { DText } from '@/design/type/DText';
import { from0To1 } from '@/within';
import { RingArc } from '../parts/RingArc';

type Props = {
  /** 0 to 1. */
  progress: number;
  size?: number;
  stroke?: number;
  label: string | number;
  sub?: string;
};

/** How wide a digit of the figure is, in dp. */
const DIGIT = 13;

/** A ring that closes as something gets done, with a figure in its middle. */
export function ProgressRing({ progress, size = 96, stroke = 8, label, sub }: Props) {
  const { accent, muted, over } = useDev2();
  const plan = useMotion();
  const share = from0To1(progress);
  // Starts at the first share, so the ring doesn't fill up from empty when it appears. Later
  // changes are animated by the effect below.
  const shown = useSharedValue(share);
  useEffect(() => shown.set(timed(share, 320, plan)), [share, plan]);
  // The width inside the stroke: 96 with a stroke of 8 leaves 80.
  const room = Math.max(0, size - 2 * stroke);
  // Shrinks a long figure to fit, with 8 dp to spare. In a room of 80, "100%" needs 4 × 13 = 52
  // and keeps its size; eight characters need 104 and shrink to 72 / 104, about 0.69. The scale
  // stops at 0.5, and what is still too wide is clipped.
  const fit = Math.min(1, Math.max(0.5, (room - 8) / (String(label).length * DIGIT)));
  return (
    <View
      accessible
      accessibilityRole="image"
      accessibilityLabel={sub ? `${label} ${sub}` : String(label)}
      style={[styles.ring, { width: size, height: size }]}
    >
      <RingArc shown={shown} size={size} stroke={stroke} colour={accent.base} track={over(0.08)} />
      <View aria-hidden style={[styles.middle, { width: room, height: room, borderRadius: room / 2 }]}>
        <View style={{ transform: [{ scale: fit }] }}>
          <CountRoll value={label} allowFontScaling={false} />
        </View>
        {sub ? (
          <DText s="time" color={muted} numberOfLines={1} style={styles.sub}>
            {sub}
          </DText>
        ) : null}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  ring: { alignItems: 'center', justifyContent: 'center' },
  middle: { alignItems: 'center', justifyContent: 'center', overflow: 'hidden' },
  sub: { maxWidth: '80%' },
});
