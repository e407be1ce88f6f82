import { from0To1 } from '@/within';
import { loopTime } from './loopTime';

export const LIQUID = {
  /** Seconds in a loop. */
  period: 5,
  /** Shares of a ring's size. */
  thickness: 0.05,
  wobble: 0.016,
  /** How far the light around a ring reaches; every canvas leaves room for `glowReach` times as much. */
  glow: 0.12,
  glowReach: 2.6,
  /** In dp. */
  minThickness: 2,
  /** The middle of the highlight's way, and how far it swings to either side, in radians. */
  highlightCentre: -1.13,
  highlightSwing: 0.96,
  /** The weight of a tint over the ring's own colours. */
  tintMix: 0.45,
  /** The moment that shows while nothing moves, in seconds. */
  stillTime: 2.2,
};

/** Hexagons and rectangles. Wobble and glow are shares of the smaller side, the rest is in dp. */
const PRISM_EDGE = { thickness: 1.5, wobble: 0.008, glow: 0.1, maxGlow: 10, twist: 0.6 };

/** What the shader calls the shapes. */
export const SHAPE = { circle: 0, hex: 1, rect: 2 };

/** The half width of a hexagon as a share of its box. */
const HEX_HALF_WIDTH = 0.433;

/** Each wave of the wobble: how high it is, then what it counts of the angle and of the loop's turn, and where it starts. */
export const WOBBLE_TERMS = [
  [0.55, 2, 1, 0.7],
  [0.3, 3, -2, 1.9],
  [0.15, 5, 1, 4.1],
] as const;

export const DEV2_LIQUID = { warm: '#FF9A3C', cool: '#3FB2FF', rose: '#FF4FB8', specular: '#FFFFFF' };

/** An outline and the canvas around it, in dp. */
export type PrismGeometry = {
  shape: keyof typeof SHAPE;
  halfX: number;
  halfY: number;
  /** Of a rectangle. */
  corner: number;
  thickness: number;
  wobble: number;
  glow: number;
  /** How dark the twist gets, from 0 to 1. */
  twist: number;
  /** The canvas, and where it stands from the corner of the shape's box. */
  width: number;
  height: number;
  left: number;
  top: number;
};

type Outline = Omit<PrismGeometry, 'width' | 'height' | 'left' | 'top'>;

export function liquidGeometry(size: number, thickness?: number): PrismGeometry {
  return withCanvas(size, size, {
    shape: 'circle',
    halfX: size / 2,
    halfY: size / 2,
    corner: 0,
    thickness: thickness ?? Math.max(LIQUID.minThickness, Math.round(size * LIQUID.thickness * 2) / 2),
    wobble: size * LIQUID.wobble,
    glow: size * LIQUID.glow,
    twist: 1,
  });
}

export function hexGeometry(width: number, height: number, thickness: number): PrismGeometry {
  const halves = { halfX: width * HEX_HALF_WIDTH, halfY: height / 2 };
  return withCanvas(width, height, { shape: 'hex', ...halves, corner: 0, thickness, ...edgeOf(width, height) });
}

export function edgeGeometry(
  width: number,
  height: number,
  radius: number,
  thickness = PRISM_EDGE.thickness,
): PrismGeometry {
  const corner = Math.max(0, Math.min(radius, width / 2, height / 2));
  const halves = { halfX: width / 2, halfY: height / 2 };
  return withCanvas(width, height, { shape: 'rect', ...halves, corner, thickness, ...edgeOf(width, height) });
}

function edgeOf(width: number, height: number) {
  const { wobble, glow, maxGlow, twist } = PRISM_EDGE;
  const smaller = Math.min(width, height);
  return { wobble: smaller * wobble, glow: Math.min(maxGlow, smaller * glow), twist };
}

function withCanvas(width: number, height: number, outline: Outline): PrismGeometry {
  const margin = Math.ceil(outline.wobble + outline.thickness / 2 + outline.glow * LIQUID.glowReach);
  return { ...outline, width: width + 2 * margin, height: height + 2 * margin, left: -margin, top: -margin };
}

/** The time in the loop some ms later. */
export function nextTime(t: number, dtMs: number): number {
  'worklet';
  return loopTime(t, dtMs, LIQUID.period);
}

// The same as in the shader, for those who want to know where its light is.

/** How far a point is from the outline at rest, negative inside. Points count from the shape's middle. */
export function outlineDistance({ shape, halfX, halfY, corner }: PrismGeometry, x: number, y: number): number {
  if (shape === 'circle') return Math.hypot(x, y) - halfX;
  const [qx, qy] = [Math.abs(x), Math.abs(y)];
  if (shape === 'hex') {
    const top = [0, halfY] as const;
    const side = [halfX, halfY / 2] as const;
    const distance = Math.min(toSegment(qx, qy, top, side), toSegment(qx, qy, side, [halfX, 0]));
    const isInside = qx <= halfX && halfX * (qy - halfY) + (halfY / 2) * qx <= 0;
    return isInside ? -distance : distance;
  }
  const [dx, dy] = [qx - (halfX - corner), qy - (halfY - corner)];
  return Math.hypot(Math.max(dx, 0), Math.max(dy, 0)) + Math.min(Math.max(dx, dy), 0) - corner;
}

type Point = readonly [number, number];

function toSegment(x: number, y: number, [ax, ay]: Point, [bx, by]: Point): number {
  const [ex, ey] = [bx - ax, by - ay];
  const t = from0To1(((x - ax) * ex + (y - ay) * ey) / (ex * ex + ey * ey));
  return Math.hypot(x - ax - t * ex, y - ay - t * ey);
}

/** The outline's wave at an angle, from -1 to 1. */
export function wobbleAt(angle: number, time: number): number {
  const turn = (2 * Math.PI * time) / LIQUID.period;
  return WOBBLE_TERMS.reduce((sum, [high, a, t, from]) => sum + high * Math.sin(a * angle + t * turn + from), 0);
}

/** The angle of the highlight. */
export function highlightAt(time: number): number {
  return LIQUID.highlightCentre - LIQUID.highlightSwing * Math.cos((2 * Math.PI * time) / LIQUID.period);
}
