/*
 * Two line drawings for the home tab, made from shared shapes.
 */
import { lineIcon } from '@/ui/icon';
import { magnifier, pin } from '@/ui/shapes';

export const IconPin = lineIcon(pin, { size: 17, strokeWidth: 1.6 });
export const IconSearch = lineIcon(magnifier, { size: 18, strokeWidth: 1.6 });
