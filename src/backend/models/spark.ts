export type MomentFont = 'clean' | 'serif' | 'strong' | 'hand' | 'type' | 'script';
export type MomentGround = 'plum' | 'sunset' | 'ocean' | 'forest' | 'dusk' | 'ember' | 'rose' | 'night';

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
