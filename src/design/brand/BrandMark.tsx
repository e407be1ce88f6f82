/*
 * Draws the mark as two stacked layers, the back bubble and over it the front one, each in an SVG
 * of its own so that each can slide in by itself. The colourway decides whether the front has a
 * rim and whether a mask cuts a gap around it out of the back bubble. Both kinds of layer take the
 * same props, so the drawing is the same with or without motion.
 */
import { type ReactNode, useEffect, useId } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import Animated, { useAnimatedStyle, useSharedValue } from 'react-native-reanimated';
import Svg, { Mask, Path, Rect } from 'react-native-svg';
import { brand } from './brand';
import { mark } from './mark';
import { markOutlines } from './markOutlines';
import { useReduceMotion } from '@/design/motion/reducedMotion';
import { type Curve, after, timing } from '@/design/motion/animations';

/**
 * The box is taken to be square: its width serves for both sides.
 */
const [, , BOX] = mark.viewBox;
const VIEW_BOX = mark.viewBox.join(' ');
const OUT_CUBIC: Curve = [0.215, 0.61, 0.355, 1];

/** How a layer slides into place: from where, in units of the box, and when. */
const slides = {
  back: { x: -8, y: 0, delay: 0 },
  front: { x: 8, y: 4, delay: 220 },
};

type Props = {
  size?: number;
  colourway?: keyof typeof brand.colourways;
  /** The bubbles come in one after the other, unless motion is reduced. */
  animate?: boolean;
  style?: StyleProp<ViewStyle>;
};

/** The app's mark. */
export function BrandMark({ size = 96, colourway = 'colour', animate = false, style }: Props) {
  const isStill = useReduceMotion();
  // The colourway alone wouldn't do, as two marks of the same colourway would share a mask.
  const id = `${useId()}gap-${colourway}`; // a page has one space of names for all its drawings
  const { back, front, rim, gap } = brand.colourways[colourway];
  const hasRim = rim !== 'none';
  // A stroke lies half inside its outline, so it must be twice as wide as what it should cut
  // outside. With a rim, the gap begins only beyond the rim's outer edge.
  const cut = 2 * (markOutlines.gap + (hasRim ? markOutlines.rim : 0));
  // Reduced motion wins over `animate`, and the mark then stands complete from the first frame.
  const Layer = animate && !isStill ? SlidingLayer : StillLayer;
  return (
    <View
      accessible
      accessibilityRole="image"
      accessibilityLabel={brand.name}
      style={[{ width: size, height: size }, style]}
    >
      <Layer size={size} slide={slides.back}>
        {gap && (
          <Mask id={id} maskUnits="userSpaceOnUse" x={0} y={0} width={BOX} height={BOX}>
            <Rect width={BOX} height={BOX} fill={mark.maskKeep} />
            <Path
              d={markOutlines.front}
              fill={mark.maskCut}
              stroke={mark.maskCut}
              strokeWidth={cut}
              strokeLinejoin="round"
            />
          </Mask>
        )}
        <Path d={markOutlines.back} fill={back} mask={gap ? `url(#${id})` : undefined} />
      </Layer>
      <Layer size={size} slide={slides.front}>
        {hasRim && (
          <Path
            d={markOutlines.front}
            fill={front === 'none' ? 'none' : rim}
            stroke={rim}
            strokeWidth={2 * markOutlines.rim}
            strokeLinejoin="round"
          />
        )}
        {front !== 'none' && <Path d={markOutlines.front} fill={front} />}
      </Layer>
    </View>
  );
}

type LayerProps = { size: number; slide: (typeof slides)['back']; children: ReactNode };

function StillLayer({ size, children }: LayerProps) {
  return (
    <View style={styles.layer}>
      <Svg width={size} height={size} viewBox={VIEW_BOX} aria-hidden>
        {children}
      </Svg>
    </View>
  );
}

function SlidingLayer({ slide, ...layer }: LayerProps) {
  const t = useSharedValue(0);
  // The empty list makes it run once per mounting; later renders don't start the slide again.
  useEffect(() => t.set(after(slide.delay, timing(1, 360, OUT_CUBIC))), []);
  // Turns units of the box into dp. At size 96 a unit is 0.8, so the back bubble starts 6.4 dp to
  // the left.
  const unit = layer.size / BOX;
  const sliding = useAnimatedStyle(() => {
    // The way that is left shrinks to 0 as `t` reaches 1, while the opacity grows with `t`.
    const left = (1 - t.get()) * unit;
    return { opacity: t.get(), transform: [{ translateX: slide.x * left }, { translateY: slide.y * left }] };
  });
  return (
    <Animated.View style={[styles.layer, sliding]}>
      <StillLayer slide={slide} {...layer} />
    </Animated.View>
  );
}

/**
 * Both layers fill the same square, and touches pass through them to what holds the mark.
 */
const styles = StyleSheet.create({ layer: { ...StyleSheet.absoluteFill, pointerEvents: 'none' } });
