import { loops } from '@/design/motion/motionTokens';
import { type AccentKey, accentInk } from '@/design/tokens/accents';
import { accentNeighbours } from '@/design/tokens/grounds';
import { hexChannels, hexDigits } from '@/design/tokens/hexDigits';

const { cycle, step, span } = loops.doodleDrift;

/** The phase that shows while nothing may move. */
export const STILL_PHASE = 0.25;

type Colour = readonly [r: number, g: number, b: number];

/** From the bright accent through its neighbours to the deep one, and back. */
export function driftStops(accent: AccentKey): Colour[] {
  const [first, second] = accentNeighbours(accent);
  const stops = [
    accentInk(accent, 'dark'),
    accentInk(first, 'dark'),
    accentInk(first, 'light'),
    accentInk(accent, 'light'),
    accentInk(second, 'light'),
    accentInk(second, 'dark'),
  ];
  return stops.map(({ base }) => hexChannels(hexDigits(base)));
}

/** How far the colours are at a moment, from 0 to 1. It belongs to the clock, so all chats show the same. */
export const phaseAt = (nowMs: number): number =>
  ((((Math.floor(nowMs / step) * step) % cycle) + cycle) % cycle) / cycle;

/** The colours at both ends of the ground. */
export const driftColours = (stops: readonly Colour[], phase: number): [from: string, to: string] => [
  colourAt(stops, phase),
  colourAt(stops, phase + span),
];

function colourAt(stops: readonly Colour[], phase: number): string {
  const place = (phase % 1) * stops.length;
  const before = Math.floor(place);
  const way = place - before;
  const eased = way * way * (3 - 2 * way);
  const [from, to] = [stops[before], stops[(before + 1) % stops.length]];
  const mixed = from?.map((channel, at) => Math.round(channel + ((to?.[at] ?? 0) - channel) * eased));
  return `rgb(${mixed?.join(', ')})`;
}
