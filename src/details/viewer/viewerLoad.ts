import type { SignedMedia } from '@/backend/media/signedAddresses';
import type { ViewerItem } from '@/conversation/attach/viewerHandoff';
import { RENEW_BEFORE_MS } from '@/conversation/thread/signing';

/** Times that a file which doesn't load is asked for under a new address. */
const RELOADS = 1;
/** A renewal that failed is tried again after this long. */
export const RENEW_RETRY_MS = 30_000;

/** How far a page has come with its file. `reloads` counts the new addresses that it took. */
export type ViewerLoadState =
  | { s: 'signing'; reloads: number }
  | { s: 'ready'; url: string; headers?: Record<string, string>; until: number; reloads: number }
  | { s: 'refused' }
  | { s: 'failed'; why: 'sign' | 'load' };

export type ViewerLoadEvent = { t: 'answer'; answer: SignedMedia } | { t: 'loadFailed' } | { t: 'retry' };

export const LOAD_START: ViewerLoadState = { s: 'signing', reloads: 0 };

export function viewerLoadStep(state: ViewerLoadState, event: ViewerLoadEvent): ViewerLoadState {
  switch (event.t) {
    case 'answer':
      return answered(state, event.answer);
    case 'loadFailed':
      if (state.s !== 'ready') return state;
      if (state.reloads >= RELOADS) return { s: 'failed', why: 'load' };
      return { s: 'signing', reloads: state.reloads + 1 };
    case 'retry':
      return state.s === 'failed' ? LOAD_START : state;
  }
}

function answered(state: ViewerLoadState, answer: SignedMedia): ViewerLoadState {
  if (answer === 'refused') return { s: 'refused' };
  if (answer === 'failed') return state.s === 'ready' ? state : { s: 'failed', why: 'sign' };
  return { s: 'ready', ...answer, reloads: 'reloads' in state ? state.reloads : 0 };
}

export const renewIn = (until: number, now: number): number => Math.max(0, until - RENEW_BEFORE_MS - now);

/** What a page says in place of its file. */
export function viewerLoadLine(state: ViewerLoadState, kind: ViewerItem['kind']): string | null {
  if (state.s === 'refused') return `This ${kind} can no longer be shown.`;
  if (state.s !== 'failed') return null;
  if (state.why === 'sign') return `This ${kind} didn't load. Check your connection and try again.`;
  return kind === 'photo' ? "This photo couldn't be shown. Try again." : "This video couldn't be played. Try again.";
}
