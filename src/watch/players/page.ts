import type { WebViewHandle } from '@/platform/screen/webView.types';
import { driveRefusal, isDrivePreview } from '../rules/links';
import {
  originOf,
  pageCommand,
  type PageMessage,
  pageMayLoad,
  pageRate,
  pageScroll,
  readPageMessage,
} from '../rules/pages';
import { pageRelayCommand, readPageRelay } from '../rules/relayMessages';
import { pageSubsCommand, readPageSubs } from '../rules/subtitleChoice';
import type { PageEvents, PageHandle, PlayerEvents, PlayerHandle } from './player';

/** Where Google asks people to sign in, which it does for a file that isn't shared. */
const SIGN_IN_ORIGIN = 'https://accounts.google.com';
const STATE_EVERY_MS = 250;
/** An honest page posts far less. */
const MOST_A_SECOND = 50;

type Options = {
  url: string;
  /** Seconds. */
  start: number;
  events: PlayerEvents & PageEvents;
};

const isHttps = (url: string) => /^https:\/\//i.test(url);

/** A web page as a room takes it: what it posts, where it may go, and what it is told. */
export function followPage({ url, start, events }: Options) {
  let view: WebViewHandle | null = null;
  const isDrive = isDrivePreview(url);
  let current = url;
  let hasLoaded = false;
  let isReady = false;
  let hasSought = false;
  let told: { playing: boolean; ms: number } | null = null;
  let held: ReturnType<typeof setTimeout> | null = null;

  let second = { ms: 0, messages: 0 };

  const run = (script: string) => view?.run(script);

  /** A page may post whatever it likes, but not keep the app busy with it. */
  function isFlooding(): boolean {
    const nowMs = Date.now();
    if (nowMs - second.ms >= 1_000) second = { ms: nowMs, messages: 0 };
    return ++second.messages > MOST_A_SECOND;
  }

  function letGo() {
    if (held !== null) clearTimeout(held);
    held = null;
  }

  /** Pages stutter. Of what one says within a moment, the first counts at once, and the last when the moment is over. */
  function hearState({ playing, at, own }: Extract<PageMessage, { t: 'state' }>) {
    letGo();
    const wait = told ? told.ms + STATE_EVERY_MS - Date.now() : 0;
    const tell = () => {
      held = null;
      told = { playing, ms: Date.now() };
      events.onState(playing ? 'playing' : 'paused', at, own);
    };
    if (wait <= 0) tell();
    else if (playing !== told?.playing) held = setTimeout(tell, wait);
  }

  /** Once there is a video or the page has loaded, whichever is first: some pages go on loading for as long as they stand. */
  function becomeReady() {
    if (!isReady) events.onReady(null);
    isReady = true;
  }

  function hearVideo(message: Exclude<PageMessage, { t: 'tos' | 'none' | 'err' }>) {
    events.onVideo(true);
    if (message.t === 'ready' && !hasSought) {
      hasSought = true;
      if (start > 0) run(pageCommand('seek', start));
    }
    becomeReady();
    if (message.t === 'time') events.onTime(message.at, message.d, message.r);
    else if (message.t === 'state') hearState(message);
    else if (message.t === 'end') events.onEnd();
  }

  const handle: PlayerHandle & PageHandle = {
    play: (at) => run(pageCommand('play', at)),
    pause: (at) => run(pageCommand('pause', at)),
    seek: (at) => run(pageCommand('seek', at)),
    rate: (rate) => run(pageRate(rate)),
    back: () => view?.back(),
    go(to) {
      if (!isHttps(to)) return;
      current = to;
      events.onAway(null);
      view?.go(to);
    },
    scroll: (direction) => run(pageScroll(direction)),
    relay: (command) => run(pageRelayCommand(command)),
    subs: (command) => run(pageSubsCommand(command)),
  };

  return {
    source: { url },
    handle,
    takeView: (shown: WebViewHandle | null) => void (view = shown),
    letGo,
    onMessage(text: string) {
      if (isFlooding()) return;
      const relay = readPageRelay(text);
      if (relay) return events.onRelay(relay);
      const subs = readPageSubs(text);
      if (subs) return events.onSubs(subs);
      const message = readPageMessage(text);
      if (!message) return;
      if (message.t === 'none') events.onVideo(false);
      else if (message.t === 'err') events.onFailed();
      else if (message.t !== 'tos') hearVideo(message);
      else if (isDrive) events.onError(driveRefusal({ tos: true }));
    },
    mayLoad({ url: to }: { url: string }): boolean {
      if (isDrive && originOf(to) === SIGN_IN_ORIGIN) {
        events.onError(driveRefusal({ signIn: true }));
        return false;
      }
      if (pageMayLoad(to, current)) return true;
      if (!isHttps(to)) return false;
      if (hasLoaded) {
        events.onAway(to);
        return false;
      }
      current = to;
      return true;
    },
    onLoaded() {
      hasLoaded = true;
      becomeReady();
    },
    onHttpError(status: number, at: string) {
      if (isDrive && isDrivePreview(at)) events.onError(driveRefusal({ status }));
    },
  };
}
