/*
 * Builds three icons from shape paths, all drawn with the same size and stroke width.
 */
import { lineIcon } from '@/ui/icon';
import * as shapes from '@/ui/shapes';

const line = { size: 17, strokeWidth: 1.7 };

export const IconAdd = lineIcon(shapes.personPlus, line);
export const IconWatch = lineIcon(shapes.play, line);
export const IconBlock = lineIcon('M21 12a9 9 0 1 1-18 0 9 9 0 0 1 18 0M5.7 5.7l12.6 12.6', line);
