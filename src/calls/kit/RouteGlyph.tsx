/*
 * Maps each audio route to its icon, so that the sheets of a call draw the same route alike.
 */
import type { AudioRoute } from '@/platform/sound/audioRoutes';
import { IconPhone, IconSpeaker } from '@/ui/dev2/icons';
import { type Icon, lineIcon } from '@/ui/icon';
import * as shapes from '@/ui/shapes';

export const Headphones = lineIcon(shapes.headphones, { size: 22, strokeWidth: 1.6 });

/**
 * The Record type makes a new AudioRoute a compile error until it has a glyph here.
 */
const GLYPHS: Record<AudioRoute, Icon> = {
  bluetooth: lineIcon(shapes.bluetooth, { size: 22, strokeWidth: 1.6 }),
  wired: Headphones,
  earpiece: IconPhone,
  speaker: IconSpeaker,
};

/** Where a call's sound goes. */
export function RouteGlyph({ route, color, size }: { route: AudioRoute; color: string; size: number }) {
  const Glyph = GLYPHS[route];
  return <Glyph color={color} size={size} />;
}
