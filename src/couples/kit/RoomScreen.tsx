/*
 * Lays the glowing ground of a couple's screen and the scrolling body that goes on it.
 * `RoomScreen` paints the page colour, then a glow and two blurred orbs, and draws its children
 * over them. `RoomBody` is placed among those children, under a header, and hands its scroll
 * position and ref to the caller.
 */
import type { ReactNode, Ref } from 'react';
import { type ScrollView, type ScrollViewProps, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { FormScroll } from '@/design/scroll/FormScroll';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { alpha } from '@/design/tokens/colourMaths';
import { DEV2_COUPLES_ALL, DEV2_COUPLES_LIGHT } from '@/design/tokens/dev2Colours';
import { gradient } from '@/design/tokens/dev2Gradients';
import { space } from '@/design/tokens/dev2Scales';
import { backgroundImage } from '@/platform/pictures/backgroundImage';
import { useCouplesInk } from './couplesInk';

/** A whole screen of the couple's room, which glows in its colour. */
export function RoomScreen({ children, style }: { children: ReactNode; style?: StyleProp<ViewStyle> }) {
  const p = useDev2();
  const { light, plumOrb } = useCouplesInk();
  const { orbPlum, orbViolet } = DEV2_COUPLES_ALL;
  // The light glow fades to the same accent at zero alpha, so that its hue stays the same on the
  // way out.
  const glow = light
    ? `radial-gradient(110% 50% at 85% 0%, ${p.accentA(DEV2_COUPLES_LIGHT.groundAlpha)}, ${p.accentA(0)} 60%)`
    : gradient.roomGround(p);
  // `style` comes last, so a caller can override the page colour.
  return (
    <View style={[styles.screen, { backgroundColor: p.page }, style]}>
      <View aria-hidden style={styles.ground}>
        <View style={[styles.glow, backgroundImage(glow)]} />
        <View style={[styles.plum, backgroundImage(orb(orbPlum, plumOrb))]} />
        <View style={[styles.violet, backgroundImage(orb(orbViolet, 0.2))]} />
      </View>
      {children}
    </View>
  );
}

/**
 * Reaches zero before the edge of its box, or the square would show. In the 430 box the radius to
 * a corner is about 304, and 65% of that is 198, less than the 215 to a side.
 */
const orb = (colour: string, a: number) =>
  `radial-gradient(circle at 50% 50%, ${alpha(colour, a)}, ${alpha(colour, 0)} 65%)`;

/**
 * `bottom` doesn't include the safe area; a caller that needs it adds it, as `RoomPage` does.
 */
type BodyProps = Pick<ScrollViewProps, 'onScroll'> & {
  children: ReactNode;
  top?: number;
  bottom?: number;
  gap?: number;
  scrollRef?: Ref<ScrollView>;
};

/** What a screen holds under its header. */
export function RoomBody({ children, top = 18, bottom = 40, gap, onScroll, scrollRef }: BodyProps) {
  // With "handled", a button can be pressed at the first tap while the keyboard is open; a tap
  // elsewhere closes it.
  return (
    <FormScroll
      ref={scrollRef}
      onScroll={onScroll}
      showsVerticalScrollIndicator={false}
      keyboardShouldPersistTaps="handled"
      contentContainerStyle={{ paddingTop: top, paddingHorizontal: space.gutter, paddingBottom: bottom, gap }}
    >
      {children}
    </FormScroll>
  );
}

/**
 * The orbs reach past the screen's edges and are cut off by `overflow`. The ground takes no
 * touches.
 */
const styles = StyleSheet.create({
  screen: { flex: 1, overflow: 'hidden' },
  ground: { ...StyleSheet.absoluteFill, overflow: 'hidden', pointerEvents: 'none' },
  glow: { position: 'absolute', top: 0, left: 0, right: 0, height: 844 },
  plum: { position: 'absolute', top: -130, left: -90, width: 430, height: 430 },
  violet: { position: 'absolute', top: 330, right: -150, width: 380, height: 380 },
});
