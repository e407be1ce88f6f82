import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { loops } from '@/design/motion/motionTokens';
import { onLaidOut } from '@/design/motion/onLaidOut';
import { useAwake } from '@/design/motion/useAwake';
import { useMotion } from '@/design/motion/useMotion';
import { useDev2, useDev2AccentKey } from '@/design/theme/Dev2Scope';
import { useTheme } from '@/design/theme/ThemeContext';
import { doodleDrift } from '@/design/tokens/grounds';
import { GradientLines } from '@/platform/pictures/gradientLines';
import { tileOrigins } from './doodleTile';
import { driftColours, driftStops, phaseAt, STILL_PHASE } from './drift';
import { tileOutlines } from './tileOutlines';

type Props = {
  /** Whether its chat is the one being used. Until then the colours stand still. */
  active?: boolean;
};

/** Faint drawings behind a chat, unless its user has turned them off. Their colour changes too slowly to be noticed. */
export function DoodleGround({ active = true }: Props) {
  return useTheme().chatDoodles ? <Doodles active={active} /> : null;
}

function Doodles({ active }: Required<Props>) {
  const { theme } = useDev2();
  const accent = useDev2AccentKey();
  const { width, height, onLayout } = useSize();
  const origins = tileOrigins(width, height); // computed further below, the compiler would not keep it
  const phase = usePhase(active);
  return (
    <View
      aria-hidden
      importantForAccessibility="no-hide-descendants"
      onLayout={onLayout}
      style={[styles.ground, { opacity: doodleDrift.strength[theme] }]}
    >
      {origins.length > 0 && (
        <GradientLines
          outlines={tileOutlines()}
          origins={origins}
          width={width}
          height={height}
          lineWidth={doodleDrift.stroke}
          colours={driftColours(driftStops(accent), phase)}
        />
      )}
    </View>
  );
}

/** In dp. Less than one is no news: all lines would be laid out anew for it. */
function useSize() {
  const [size, setSize] = useState({ width: 0, height: 0 });
  const onLayout = onLaidOut(({ width, height }) => {
    const change = Math.max(Math.abs(width - size.width), Math.abs(height - size.height));
    if (change >= 1) setSize({ width, height });
  });
  return { ...size, onLayout };
}

function usePhase(active: boolean): number {
  const mayMove = useMotion().loops;
  const runs = useAwake() && mayMove && active;
  const [phase, setPhase] = useState(() => phaseAt(Date.now()));
  useEffect(() => {
    if (!runs) return;
    const follow = () => setPhase(phaseAt(Date.now()));
    follow();
    const beat = setInterval(follow, loops.doodleDrift.step);
    return () => clearInterval(beat);
  }, [runs]);
  return mayMove ? phase : STILL_PHASE;
}

const styles = StyleSheet.create({ ground: { ...StyleSheet.absoluteFill, pointerEvents: 'none' } });
