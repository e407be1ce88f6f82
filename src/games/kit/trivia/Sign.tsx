import { Drawing } from '@/ui/icon';
import * as shapes from '@/ui/shapes';
import { GText } from '../look/GText';

const drawn = new Map([
  ['‹', shapes.chevronLeft],
  ['✕', shapes.cross],
  ['→', shapes.arrowRight],
  ['−', shapes.minus],
  ['+', shapes.plus],
  ['✓', shapes.tick],
]);

type Props = { glyph: string; size: number; color: string };

/** A sign on a button. The common ones are drawn, for each phone has letters of its own for them. */
export function Sign({ glyph, size, color }: Props) {
  const d = drawn.get(glyph);
  if (d) return <Drawing d={d} size={Math.round(size * 1.1)} stroke={color} strokeWidth={1.9} />;
  return (
    <GText size={size} lh={size + 2} color={color} allowFontScaling={false} aria-hidden>
      {glyph}
    </GText>
  );
}
