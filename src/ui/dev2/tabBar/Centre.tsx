import { StyleSheet } from 'react-native';
import Animated, { useAnimatedStyle } from 'react-native-reanimated';
import { Breathe, EnergyRim, Press, useTurn } from '@/design/motion/index';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { size, space } from '@/design/tokens/dev2Scales';
import { shadow } from '@/design/tokens/dev2Shadows';
import { IconClose } from '@/ui/dev2/icons';

type Props = { open: boolean; onPress: () => void; orb?: boolean };

/** The round button in the middle of the bar: it opens the send menu and, turned into a cross, closes it. */
export function Centre({ open, onPress, orb = false }: Props) {
  const palette = useDev2();
  const { accent } = palette;
  const diameter = orb ? size.pillOrb : size.tabCentre;
  const turn = useTurn(open, false); // the menu brings a bar of its own, in which the cross turns in
  const cross = useAnimatedStyle(() => ({
    opacity: turn.get(),
    transform: [{ rotate: `${(turn.get() - 1) * 90}deg` }],
  }));
  return (
    <Breathe size={diameter} glow={orb ? shadow.orb(palette) : shadow.accentLift(palette)} paused={open}>
      <Press
        accessibilityRole="button"
        accessibilityLabel={open ? 'Close' : 'Send a check-in, share a moment, or join or start a circle'}
        accessibilityHint={open ? 'Closes the send menu' : 'Opens the send menu'}
        hitSlop={space.g6}
        onPress={onPress}
        style={[styles.disc, { width: diameter, height: diameter, backgroundColor: accent.deep }]}
      >
        <EnergyRim size={diameter} color={accent.orb} core={accent.deep} paused={open} />
        <Animated.View style={[styles.cross, cross]}>
          <IconClose size={orb ? 22 : 21} color={palette.onDeep} strokeWidth={1.8} />
        </Animated.View>
      </Press>
    </Breathe>
  );
}

const styles = StyleSheet.create({
  disc: { alignItems: 'center', justifyContent: 'center', borderRadius: size.tabCentre / 2 },
  cross: { zIndex: 3, elevation: 3, pointerEvents: 'none' }, // over the rim
});
