/** A sender's face with the gap beside it, in dp. */
export const SENDER_GUTTER = 42;

type PillLine = {
  mine: boolean;
  /** A voice note that has been sent. */
  voice: boolean;
  voiceWithFace: boolean;
  /** What other lines leave free for the face. */
  kitGutter: number;
};

/** How far a line's reactions stand from its left edge, in dp. */
export function pillIndent({ mine, voice, voiceWithFace, kitGutter }: PillLine): number {
  if (mine) return 0;
  if (voice) return voiceWithFace ? SENDER_GUTTER : 0;
  return kitGutter;
}
