import { space } from '@/design/tokens/sizes';

/** The width of a sender's face, in dp. */
export const KIT_FACE = 28;
/** The face with the gap beside it. */
export const KIT_SENDER_GUTTER = KIT_FACE + space[5];
