import { createContext, useContext } from 'react';
import type { MomentLook } from './momentLook';
import type { CaptionPoint } from './spark';
import type { MomentOutboxItem } from './momentOutboxItem';

/** What the composer hands over: one moment, and who may see it in which room. */
export type MomentShare = {
  targets: { roomId: string; recipients: string[] }[];
  kind: 'text' | 'photo' | 'video';
  caption: string;
  uri?: string;
  captionAt: CaptionPoint | null;
  look?: MomentLook;
};

export type MomentOutboxValue = {
  items: MomentOutboxItem[];
  /** How far the one that is being sent has come, from 0 to 1. */
  live: ReadonlyMap<string, number>;
  /** Grows with each moment posted; whoever shows moments reads them again. */
  posted: number;
  share(share: MomentShare): void;
  retry(localId: string): void;
  discard(localId: string): void;
};

export const MomentOutboxContext = createContext<MomentOutboxValue | null>(null);

export function useMomentOutbox(): MomentOutboxValue {
  const outbox = useContext(MomentOutboxContext);
  if (!outbox) throw new Error('useMomentOutbox outside MomentOutboxProvider');
  return outbox;
}
