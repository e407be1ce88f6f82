/*
 * Lays a floating, glowing mark over a photograph, with a beam that runs to it from the light of
 * the person's phone. The layer is measured first, then shotIn places the shot in it and haloPlan
 * works out the size and the points of everything drawn. A cut-out of the person is drawn again on
 * top, so that the mark seems to hang behind them.
 */
import { useId } from 'react';
import { Image, StyleSheet, View } from 'react-native';
import Svg, { Circle, Defs, LinearGradient, Polygon, RadialGradient, Stop } from 'react-native-svg';
import { useLaidOut } from '@/design/glass/useLaidOut';
import { Ascend } from '@/design/motion/Ascend';
import { Breathe } from '@/design/motion/Breathe';
import { useAwake } from '@/design/motion/useAwake';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { BrandMark } from '@/design/brand/BrandMark';
import { haloPlan, shotIn } from './haloPlan';
import type { HaloShot } from './photos';

/** The mark floats over the person in a photograph, lit from their phone. It lies exactly over the photograph. */
export function WelcomeHalo({ shot }: { shot: HaloShot }) {
  const { width, height, onLayout } = useLaidOut();
  // Nothing is drawn until the layer has a real size, because every measure in the halo is derived
  // from it.
  return (
    <View style={styles.layer} onLayout={onLayout} aria-hidden importantForAccessibility="no-hide-descendants">
      {width > 0 && height > 0 && <Halo shot={shot} place={shotIn(width, height)} />}
    </View>
  );
}

type HaloProps = { shot: HaloShot; place: ReturnType<typeof shotIn> };

function Halo({ shot, place }: HaloProps) {
  const { accent, accentA, onDeep } = useDev2();
  const isAwake = useAwake();
  // The id keeps only letters and digits, since it ends up inside url(#…). An id such as ":r1:"
  // becomes "r1", and the gradients are then "r1beam", "r1disc" and "r1pool".
  const id = useId().replace(/[^a-z\d]/gi, ''); // a page has one space of names for all its drawings
  const { width, height } = place;
  const { size, centre, light, beam } = haloPlan(shot, place);
  // Blur and spread grow with the mark: at a size of 100 they are 45 and 12 pixels, and the inset
  // shadow below reaches 50, just to the centre.
  const shine = `0 0 ${Math.round(0.45 * size)}px ${Math.round(0.12 * size)}px ${accentA(0.55)}`;
  // A shadow leaves out the disc that drops it, which would stand behind the mark as a dark hole.
  const glow = `${shine}, inset 0 0 0 ${Math.ceil(size / 2)}px ${accentA(0.38)}`;
  // The order of the children is the order of depth: beam, disc and rings, then the mark, then the
  // person, and last the pool of light, which has to lie on the person. The points count from the
  // corner of this box, so all layers must share it. The cut-out is stretched to the box and
  // matches the photograph only if it has the same proportions.
  return (
    <View style={[styles.shot, place]}>
      <Svg width={width} height={height} style={[styles.drawing]}>
        <Defs>
          <LinearGradient id={`${id}beam`} gradientUnits="userSpaceOnUse" {...ends(light, centre)}>
            <Stop offset={0} stopColor={onDeep} stopOpacity={0.5} />
            <Stop offset={1} stopColor={accent.base} stopOpacity={0.12} />
          </LinearGradient>
          <RadialGradient id={`${id}disc`}>
            <Stop offset={0} stopColor={onDeep} stopOpacity={0.55} />
            <Stop offset={0.45} stopColor={accent.base} stopOpacity={0.3} />
            <Stop offset={1} stopColor={accent.base} stopOpacity={0} />
          </RadialGradient>
        </Defs>
        <Polygon points={beam} fill={`url(#${id}beam)`} />
        <Circle cx={centre.x} cy={centre.y} r={0.95 * size} fill={`url(#${id}disc)`} />
        <Ring centre={centre} r={0.66 * size} colour={onDeep} opacity={0.55} width={1.25} />
        <Ring centre={centre} r={0.82 * size} colour={onDeep} opacity={0.22} width={1} />
      </Svg>
      <View style={[styles.mark, { left: centre.x - size / 2, top: centre.y - size / 2 }]}>
        <Ascend size={size}>
          <Breathe size={size} glow={glow} paused={!isAwake}>
            <BrandMark size={size} />
          </Breathe>
        </Ascend>
      </View>
      <Image source={shot.person} resizeMode="stretch" style={[styles.person, { width, height }]} />
      <Svg width={width} height={height} style={[styles.drawing]}>
        <Defs>
          <RadialGradient id={`${id}pool`}>
            <Stop offset={0} stopColor={onDeep} stopOpacity={0.5} />
            <Stop offset={1} stopColor={onDeep} stopOpacity={0} />
          </RadialGradient>
        </Defs>
        <Circle cx={light.x} cy={light.y} r={0.16 * size} fill={`url(#${id}pool)`} />
      </Svg>
    </View>
  );
}

type Point = { x: number; y: number };
type RingProps = { centre: Point; r: number; colour: string; opacity: number; width: number };

const Ring = ({ centre, r, colour, opacity, width }: RingProps) => (
  <Circle cx={centre.x} cy={centre.y} r={r} fill="none" stroke={colour} strokeOpacity={opacity} strokeWidth={width} />
);

/**
 * The beam's gradient uses userSpaceOnUse, so these are points of the drawing, not fractions of
 * the shape. The light is strongest at the phone and fades towards the mark.
 */
const ends = (from: Point, to: Point) => ({ x1: from.x, y1: from.y, x2: to.x, y2: to.y });

/**
 * The layer clips whatever part of the shot lies outside it, and lets touches through to what is
 * beneath.
 */
const styles = StyleSheet.create({
  layer: { ...StyleSheet.absoluteFill, overflow: 'hidden', pointerEvents: 'none' },
  shot: { position: 'absolute' },
  drawing: { position: 'absolute', top: 0, left: 0 },
  mark: { position: 'absolute' },
  person: { position: 'absolute', top: 0, left: 0 },
});
