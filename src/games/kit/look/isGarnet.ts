import { DEV2_GARNET } from '@/design/tokens/dev2Colours';
import type { Dev2Palette } from '@/design/tokens/dev2Palette';

/** A couple's room in its own colour. */
export const isGarnet = ({ room, accent }: Pick<Dev2Palette, 'room' | 'accent'>): boolean =>
  room && accent.base === DEV2_GARNET.accent;
