import type { signMedia } from '@/backend/media/signedAddresses';
import { createStore } from '@/store';
import {
  LOAD_START,
  RENEW_RETRY_MS,
  renewIn,
  type ViewerLoadEvent,
  type ViewerLoadState,
  viewerLoadStep,
} from './viewerLoad';

/** Keeps an address for a page's file: asks for it, renews it in time, and asks anew when the file doesn't load. */
export function createViewerMedia(path: string, sign: typeof signMedia) {
  const state = createStore<ViewerLoadState>(LOAD_START);
  let latest = 0;
  let timer: ReturnType<typeof setTimeout> | undefined;

  function stop() {
    latest++;
    clearTimeout(timer);
  }

  async function ask(fresh: boolean) {
    const mine = ++latest;
    const answer = await sign('media', path, { fresh });
    if (mine !== latest) return; // the page has gone on meanwhile, or gone away
    const before = state.get();
    tell({ t: 'answer', answer });
    if (state.get() === before) timer = setTimeout(ask, RENEW_RETRY_MS, true); // it goes on with the old address
  }

  function tell(event: ViewerLoadEvent) {
    const next = viewerLoadStep(state.get(), event);
    if (next === state.get()) return;
    state.set(next);
    start();
  }

  /** Does what the state calls for, in place of what an earlier one did. */
  function start() {
    stop();
    const now = state.get();
    if (now.s === 'signing') void ask(now.reloads > 0);
    if (now.s === 'ready') timer = setTimeout(ask, renewIn(now.until, Date.now()), true);
    return stop;
  }

  return { state, start, loadFailed: () => tell({ t: 'loadFailed' }), retry: () => tell({ t: 'retry' }) };
}
