import type { StoredImage } from '@/platform/pictures/images.types';
import type { MomentAudience } from '../audience/audience';
import type { CropFractions } from '../edit/cropMath';
import type { TrimRange } from '../edit/trimRules';
import type { MomentFont, MomentGround } from '../momentLook';
import type { CaptionPoint } from '../spark';

export type MomentKind = 'text' | 'photo' | 'video';

export type ChosenVideo = {
  uri: string;
  /** Pixels, when they are known. */
  size: { width: number; height: number } | null;
  lengthMs: number | null;
  range: TrimRange | null;
  /** The part of the picture to keep; all of it without one. */
  crop: CropFractions | null;
};

export type ComposerState = {
  kind: MomentKind;
  photo: StoredImage | null;
  video: ChosenVideo | null;
  captionAt: CaptionPoint | null;
  isWriting: boolean;
  font: MomentFont;
  ground: MomentGround;
  audience: MomentAudience;
  /** What covers the composer. */
  open: 'camera' | 'crop' | 'who' | null;
  /** A photo or a video is being cut. */
  isWorking: boolean;
  /** How far the cut of a video has come. */
  cut: number | null;
  isWaiting: boolean;
  error: string | null;
};

export const CAPTION_START: CaptionPoint = { x: 0.5, y: 0.65 };
