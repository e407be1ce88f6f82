/*
 * Two small parts for the layers: a ring that closes by a share around its children, and a quiet
 * pill for the lesser answers.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useDerivedValue } from 'react-native-reanimated';
import { pillText } from '@/games/kit/look/pillText';
import { useTrivia } from '@/games/kit/look/gameLook';
import { edged } from '@/ui/dev2/buttonLook';
import { PillButton } from '@/ui/parts/PillButton';
import { RingArc } from '@/ui/parts/RingArc';
import { from0To1 } from '@/within';

type RingProps = {
  size: number;
  thick: number;
  /** How much of the ring is closed, from 0 to 1. */
  part: number;
  track: string;
  fill: string;
  children: ReactNode;
};

/** What is left of a countdown, around its clock. */
export function TimeRing({ size, thick, part, track, fill, children }: RingProps) {
  // A share worked out from clocks can leave its range, so it goes through `from0To1` first: a
  // start at 60 seconds seen at 99, over a wait of 60, gives -0.65.
  const shown = useDerivedValue(() => from0To1(part));
  return (
    <View style={[styles.ring, { width: size, height: size }]}>
      <RingArc shown={shown} size={size} stroke={thick} colour={fill} track={track} />
      {children}
    </View>
  );
}

type SoftProps = { label: string; onPress: () => void; disabled?: boolean };

/**
 * Takes its colours from `useTrivia`, so it follows the look of the game around it.
 */
export function SoftPill(button: SoftProps) {
  const { w, ink } = useTrivia();
  const box = [styles.soft, edged(w(0.08), w(0.12))];
  return <PillButton look={{ box, text: pillText(13.5), ink }} {...button} />;
}

/**
 * `flexShrink: 0` keeps the ring round when its row gets tight.
 */
const styles = StyleSheet.create({
  ring: { alignItems: 'center', justifyContent: 'center', flexShrink: 0 },
  soft: { minHeight: 46, paddingHorizontal: 12 },
});
