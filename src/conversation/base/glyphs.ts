/*
 * Two line icons, for replying and flagging, drawn alike in size and stroke.
 */
import { lineIcon } from '@/ui/icon';

export const IconReply = lineIcon('M9 14 4 9l5-5M4.5 9H14a6 6 0 0 1 6 6v4', { size: 19, strokeWidth: 1.6 });
export const IconFlag = lineIcon('M5.5 20.5v-17M5.5 4.5H18l-3 4 3 4H5.5', { size: 19, strokeWidth: 1.6 });
