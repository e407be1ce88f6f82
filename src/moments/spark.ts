import { looseNumber, looseText, oneOf, type Raw } from '@/backend/models/fields';
import { fontOf, groundOf, type MomentFont, type MomentGround } from './momentLook';

/** A place on a picture, in fractions of its width and height. */
export type CaptionPoint = { x: number; y: number };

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
  captionAt: CaptionPoint | null;
  font: MomentFont | null;
  ground: MomentGround | null;
  expiresAt: string;
};

export function sparkOf(row: Raw<'sparks'>): Spark {
  return {
    id: looseText(row.id) ?? '',
    constellationId: looseText(row.constellation_id) ?? '',
    authorMember: looseText(row.author_member) ?? '',
    body: looseText(row.body) ?? '',
    kind: oneOf(['photo', 'video'], row.kind) ?? 'text',
    caption: looseText(row.caption),
    mediaPath: looseText(row.media_path) || null,
    durationMs: looseNumber(row.duration_ms),
    createdAt: looseText(row.created_at) ?? '',
    captionAt: captionPointOf(row.caption_x, row.caption_y),
    font: fontOf(row.text_font),
    ground: groundOf(row.text_ground),
    expiresAt: looseText(row.expires_at) ?? '',
  };
}

/** None for what lies outside the picture. */
export function captionPointOf(across: unknown, down: unknown): CaptionPoint | null {
  const [x, y] = [looseNumber(across), looseNumber(down)];
  return isFraction(x) && isFraction(y) ? { x, y } : null;
}

const isFraction = (value: number | null): value is number => value !== null && value >= 0 && value <= 1;

/** What a moment says, in its picture's place or below it. */
export const momentWords = (spark: Pick<Spark, 'kind' | 'body' | 'caption'>): string | null =>
  spark.kind === 'text' ? spark.body : spark.caption;
