/*
 * Line icons for the composers that share one look, so their size and stroke stay alike; the
 * strokes of .01 make the eyes and the keys.
 */
import { lineIcon } from '@/ui/icon';

const look = { size: 20, strokeWidth: 1.6 };

export const IconSmile = lineIcon(
  'M3 12a9 9 0 1 1 18 0a9 9 0 1 1-18 0zM8.3 14.2a4.4 4.4 0 0 0 7.4 0M9 9.6h.01M15 9.6h.01',
  look,
);
export const IconKeyboard = lineIcon(
  'M5 6h14a2.5 2.5 0 0 1 2.5 2.5v7a2.5 2.5 0 0 1-2.5 2.5H5a2.5 2.5 0 0 1-2.5-2.5v-7a2.5 2.5 0 0 1 2.5-2.5z' +
    'M6.5 10.2h.01M10.2 10.2h.01M13.8 10.2h.01M17.5 10.2h.01M8.5 14.2h7',
  look,
);
export const IconSendUp = lineIcon('M12 19V5M6 11l6-6 6 6', look);
