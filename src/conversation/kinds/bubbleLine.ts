import type { ThreadRow } from '../thread/threadRow';

/** What a bubble can draw: the lines of a chat, and two that no chat holds. */
export type BubbleLine =
  | ThreadRow
  /** The user's own reply. `who` wrote the quoted words. */
  | { kind: 'quoted'; who: string; quote: string; body: string; meta: string }
  | { kind: 'sticker'; meta: string };

export type LineOf<Kind extends BubbleLine['kind']> = Extract<BubbleLine, { kind: Kind }>;
