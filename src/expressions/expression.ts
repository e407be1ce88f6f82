import type { Message } from '@/backend/models/message';
import { faceOf, type LineSender } from '@/rooms/lineSender';
import type { RoomPerson } from '@/rooms/room';
import { bigEmoji } from './emojiSequences';
import { type GiphyRef, giphyRefFromRow } from './giphyRef';
import { packSticker } from './stickerPacks';

export type StickerShape = 'square' | 'circle';

/** What a sticker's message stores. The picture of one made from a photo is the message's own file. */
export type StickerRef =
  | { source: 'pack'; pack: string; id: string }
  | { source: 'photo'; shape: StickerShape; label?: string }
  | { source: 'giphy'; giphy: GiphyRef };

/** What a message shows in place of a text bubble. */
export type Expression =
  | { type: 'emoji'; glyphs: string[] }
  | { type: 'gif'; ref: GiphyRef }
  | { type: 'pack'; pack: string; id: string; label: string; words?: string }
  | { type: 'photo'; path: string; shape: StickerShape; label: string | null }
  | { type: 'giphy-sticker'; ref: GiphyRef };

/** An expression as a line of a chat. */
export type ExpressionLine = {
  kind: 'expression';
  what: Expression;
  self: boolean;
  /** The time at which it was sent. */
  meta: string;
  /** What it is, in words. */
  body: string;
  /** The signed address of a photo sticker; null until there is one. */
  uri?: string | null;
  from?: LineSender;
};

const isStickerShape = (value: unknown): value is StickerShape => value === 'square' || value === 'circle';

export function expressionOf(message: Message): Expression | null {
  if (message.deletedAt) return null;
  if (message.kind === 'text') {
    const glyphs = message.replyTo ? null : bigEmoji(message.body);
    return glyphs && { type: 'emoji', glyphs };
  }
  if (message.kind === 'gif') {
    const ref = giphyRefFromRow(message.gif);
    return ref && { type: 'gif', ref };
  }
  return message.kind === 'sticker' ? stickerOf(message) : null;
}

function stickerOf({ sticker, mediaPath }: Message): Expression | null {
  const { source, pack, id, shape, label, giphy }: { readonly [name: string]: unknown } = Object(sticker);
  if (source === 'pack' && typeof pack === 'string' && typeof id === 'string') {
    const known = packSticker(pack, id);
    return known && { type: 'pack', ...known };
  }
  if (source === 'photo' && mediaPath && isStickerShape(shape)) {
    return { type: 'photo', path: mediaPath, shape, label: typeof label === 'string' ? label : null };
  }
  const ref = source === 'giphy' ? giphyRefFromRow(giphy) : null;
  return ref && { type: 'giphy-sticker', ref };
}

/** What it shows, for screen readers and for copying. */
export function expressionLabel(what: Expression): string {
  switch (what.type) {
    case 'emoji':
      return what.glyphs.join(' ');
    case 'gif':
      return what.ref.title ? `GIF: ${what.ref.title}` : 'GIF';
    case 'giphy-sticker':
      return what.ref.title ? `Sticker: ${what.ref.title}` : 'Sticker';
    case 'pack':
      return `Sticker: ${what.label}`;
    case 'photo':
      return what.label ? `Sticker: ${what.label}` : 'Sticker made from a photo';
  }
}

function expressionQuote(what: Expression): string {
  if (what.type === 'emoji') return what.glyphs.join('');
  return what.type === 'gif' ? 'GIF' : 'Sticker';
}

/** What a reply to a GIF or a sticker quotes; null for other messages. */
export function expressionQuoteOf(message: Message): string | null {
  if (message.kind !== 'gif' && message.kind !== 'sticker') return null;
  const what = expressionOf(message);
  return what ? expressionQuote(what) : message.kind === 'gif' ? 'GIF' : 'Sticker';
}

/** The line of a message that is an expression; null for any other. */
export function expressionMsg(
  message: Message,
  sender: RoomPerson | null | undefined,
  time: string,
  signed: ReadonlyMap<string, string | null>,
): ExpressionLine | null {
  const what = expressionOf(message);
  if (!what) return null;
  const self = sender?.isSelf === true;
  return {
    kind: 'expression',
    what,
    self,
    meta: time,
    body: expressionLabel(what),
    ...(what.type === 'photo' && { uri: signed.get(what.path) ?? null }),
    ...(!self && { from: faceOf(sender) }),
  };
}

export const gifInsert = (gif: GiphyRef) => ({ kind: 'gif' as const, gif });

const stickerInsert = (sticker: StickerRef) => ({ kind: 'sticker' as const, sticker });

export const giphyStickerInsert = (giphy: GiphyRef) => stickerInsert({ source: 'giphy', giphy });

export function packInsert(pack: string, id: string) {
  if (!packSticker(pack, id)) throw new Error('No such sticker.');
  return stickerInsert({ source: 'pack', pack, id });
}

export function photoStickerInsert(path: string, shape: StickerShape, label: string | null) {
  if (!/\/sticker-[\da-f-]{36}\.webp$/.test(path)) throw new Error('Not a sticker file.');
  return { ...stickerInsert({ source: 'photo', shape, ...(label && { label }) }), media_path: path };
}

export const roomStickerPath = (roomId: string, userId: string, id: string): string =>
  `${roomId}/${userId}/sticker-${id}.webp`;
