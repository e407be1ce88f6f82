import { alpha } from '@/design/tokens/colourMaths';

/** A wash of a colour. */
export const soft = (colour: string): string => alpha(colour, 0.18);
