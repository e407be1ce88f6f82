import { createContext, useContext } from 'react';
import type { MomentLook } from '../momentLook';
import type { CaptionPoint } from '../spark';
import { type Store, useStore } from '@/store';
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

type View = {
  items: readonly MomentOutboxItem[];
  /** How far the one that is being sent has come, from 0 to 1. */
  live: ReadonlyMap<string, number>;
  /** Grows with each moment posted; whoever shows moments reads them again. */
  posted: number;
};

type Actions = {
  share(share: MomentShare): void;
  retry(localId: string): void;
  discard(localId: string): void;
};

/** The moments on their way: each part in a store of its own, and what can be done with them. */
export type MomentOutbox = { readonly [Part in keyof View]: Store<View[Part]> } & Actions;

export const MomentOutboxContext = createContext<MomentOutbox | null>(null);

/** For a component that needs one part of it, or only acts. */
export function useMomentOutboxStores(): MomentOutbox {
  const outbox = useContext(MomentOutboxContext);
  if (!outbox) throw new Error('useMomentOutbox outside MomentOutboxProvider');
  return outbox;
}

/** All of it at once. Whoever asks for it draws anew with each step of a transfer. */
export function useMomentOutbox(): View & Actions {
  const outbox = useMomentOutboxStores();
  return {
    ...outbox,
    items: useStore(outbox.items),
    live: useStore(outbox.live),
    posted: useStore(outbox.posted),
  };
}
