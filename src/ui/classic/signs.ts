/*
 * Turns shared path data into line icons, all with the same default size and line width so that
 * they match when they stand together.
 */
import { lineIcon } from '../icon';
import * as shapes from '../shapes';

export const ChevronLeft = lineIcon(shapes.chevronLeft, { size: 18, strokeWidth: 1.7 });
export const ChevronRight = lineIcon(shapes.chevronRight, { size: 18, strokeWidth: 1.7 });
export const Cross = lineIcon(shapes.cross, { size: 18, strokeWidth: 1.7 });
export const Plus = lineIcon(shapes.plus, { size: 18, strokeWidth: 1.7 });
