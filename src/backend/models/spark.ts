import { amountIn, wordsIn, type Raw } from './columns';
import { oneOf } from './fields';
import { fontOf, groundOf, type MomentFont, type MomentGround } from './momentLook';

/** How a moment's words are drawn, and on what when there is no picture. */
export type MomentLook = { font: MomentFont; ground: MomentGround | null };

/** A place on a picture, in fractions of its width and height. */
export type CaptionAt = { x: number; y: number };

/** A moment: a photo, a video or a few words, seen by chosen people for a day. */
export type Spark = {
  id: string;
  constellationId: string;
  authorMember: string;
  body: string;
  kind: 'photo' | 'video' | 'text';
  caption: string | null;
  mediaPath: string | null;
  durationMs: number | null;
  createdAt: string;
  captionAt: CaptionAt | null;
  font: MomentFont | null;
  ground: MomentGround | null;
  expiresAt: string;
};

export function sparkOf(row: Raw<'sparks'>): Spark {
  const [x, y] = [row.caption_x, row.caption_y].map(amountIn);
  return {
    id: wordsIn(row.id) ?? '',
    constellationId: wordsIn(row.constellation_id) ?? '',
    authorMember: wordsIn(row.author_member) ?? '',
    body: wordsIn(row.body) ?? '',
    kind: oneOf(['photo', 'video'], row.kind) ?? 'text',
    caption: wordsIn(row.caption),
    mediaPath: wordsIn(row.media_path) || null,
    durationMs: amountIn(row.duration_ms),
    createdAt: wordsIn(row.created_at) ?? '',
    captionAt: isFraction(x) && isFraction(y) ? { x, y } : null,
    font: fontOf(row.text_font),
    ground: groundOf(row.text_ground),
    expiresAt: wordsIn(row.expires_at) ?? '',
  };
}

const isFraction = (value: number | null | undefined): value is number =>
  typeof value === 'number' && value >= 0 && value <= 1;

/** What a moment says, in its picture's place or below it. */
export const momentWords = (spark: Pick<Spark, 'kind' | 'body' | 'caption'>): string | null =>
  spark.kind === 'text' ? spark.body : spark.caption;
