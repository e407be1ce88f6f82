import type { MomentLook } from '../momentLook';
import type { CaptionPoint } from '../spark';
import type { UploadPart } from '@/backend/models/uploadPart';

/** One moment on its way into one room. */
export type MomentOutboxItem = {
  localId: string;
  owner: string;
  roomId: string;
  kind: 'text' | 'photo' | 'video';
  caption: string;
  /** Memberships of the people who may see it. */
  recipients: string[];
  uri?: string;
  captionAt: CaptionPoint | null;
  look?: MomentLook;
  /** False only for a video that is still to be compressed. */
  prepared: boolean;
  state: 'waiting' | 'sending' | 'failed' | 'refused';
  tries: number;
  nextAt: number;
  at: number;
  why?: string;
  path?: string;
  durationMs?: number | null;
  uploadedAt?: number;
  /** Its background upload, while one is under way or was interrupted. */
  transfer?: UploadPart;
};
