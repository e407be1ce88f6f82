import { useEffect } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated, { useAnimatedProps, useSharedValue } from 'react-native-reanimated';
import Svg, { Circle } from 'react-native-svg';
import { CountRoll, timed, useMotion } from '@/design/motion';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { DText } from '@/design/type/DText';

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
  const { muted } = useDev2();
  const room = Math.max(0, size - 2 * stroke);
  const fit = Math.min(1, Math.max(0.5, (room - 8) / (String(label).length * DIGIT)));
  return (
    <View
      accessible
      accessibilityRole="image"
      accessibilityLabel={sub ? `${label} ${sub}` : String(label)}
      style={[styles.ring, { width: size, height: size }]}
    >
      <Arc share={Number.isFinite(progress) ? Math.min(1, Math.max(0, progress)) : 0} size={size} stroke={stroke} />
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

const AnimatedCircle = Animated.createAnimatedComponent(Circle);

function Arc({ share, size, stroke }: { share: number; size: number; stroke: number }) {
  const { accent, over } = useDev2();
  const plan = useMotion();
  const shown = useSharedValue(share);
  useEffect(() => shown.set(timed(share, 320, plan)), [share, plan]);
  const r = Math.max(0, (size - stroke) / 2);
  const length = 2 * Math.PI * r;
  const drawing = useAnimatedProps(() => ({
    strokeDashoffset: length * (1 - shown.get()),
    strokeOpacity: shown.get() > 0 ? 1 : 0, // the round ends of nothing would still be a dot
  }));
  const circle = { cx: size / 2, cy: size / 2, r, strokeWidth: stroke, fill: 'none' };
  return (
    <Svg width={size} height={size} aria-hidden style={[styles.arc]}>
      <Circle {...circle} stroke={over(0.08)} />
      <AnimatedCircle
        {...circle}
        stroke={accent.base}
        strokeLinecap="round"
        strokeDasharray={[length, length]}
        animatedProps={drawing}
      />
    </Svg>
  );
}

const styles = StyleSheet.create({
  ring: { alignItems: 'center', justifyContent: 'center' },
  /** It begins at the top. */
  arc: { position: 'absolute', transform: [{ rotate: '-90deg' }] },
  middle: { alignItems: 'center', justifyContent: 'center', overflow: 'hidden' },
  sub: { maxWidth: '80%' },
});
