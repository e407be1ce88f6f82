import { fieldsIn, numberOf } from '@/backend/models/fields';
import { config } from '@/platform/device/config';
import { addressOf } from './items';

/** The origin that the pages which the app writes itself are loaded under. */
export const PLAYER_ORIGIN = config.playerOrigin;
export const VIDEO_ORIGIN = 'https://www.youtube.com';

export const PLAYER_CSP = [
  "default-src 'none'",
  `script-src 'unsafe-inline' ${VIDEO_ORIGIN} https://s.ytimg.com`,
  `frame-src ${VIDEO_ORIGIN}`,
  "style-src 'unsafe-inline'",
  `img-src https://i.ytimg.com ${VIDEO_ORIGIN}`,
  `connect-src ${VIDEO_ORIGIN}`,
  "form-action 'none'",
  "base-uri 'none'",
].join('; ');

/** No video is longer than a week. */
const LONGEST_SECONDS = 604_800;
export const LONGEST_MESSAGE = 200;

const isHttps = (url: string) => /^https:\/\//i.test(url);

export function originOf(url: string): string | null {
  const { protocol, host } = addressOf(url) ?? {};
  return host && (protocol === 'https:' || protocol === 'http:') ? `${protocol}//${host}`.toLowerCase() : null;
}

/** What becomes of a request by a page of the app's own: it loads, opens outside the app, or nothing happens. */
export function pickLoad({ url, topFrame = true }: { url: string; topFrame?: boolean }): 'load' | 'open' | 'drop' {
  const origin = originOf(url);
  if (!topFrame) return origin === VIDEO_ORIGIN ? 'load' : 'drop';
  if (url === 'about:blank' || origin === originOf(PLAYER_ORIGIN)) return 'load';
  return origin !== null && isHttps(url) ? 'open' : 'drop';
}

/** Whether a message comes from a page of the app's own, by the address of the page that posted it. */
export const fromPlayerPage = (url: string | null | undefined): boolean =>
  !url || url === 'about:blank' || originOf(url) === originOf(PLAYER_ORIGIN);

/** Under these, a country's sites have names of their own, as in example.co.uk. */
const REGISTRIES = ['co', 'com', 'org', 'net', 'gov', 'edu', 'ac', 'or', 'ne', 'go'];

/** The part of a host's name that one owner has. */
export function siteOf(hostname: string): string {
  const labels = hostname.toLowerCase().replace(/\.$/, '').split('.');
  const isUnderRegistry = labels.at(-1)?.length === 2 && REGISTRIES.includes(labels.at(-2) ?? '');
  return labels.slice(isUnderRegistry ? -3 : -2).join('.');
}

/** Whether a page may go there without a question: it stays on its own site. */
export function pageMayLoad(url: string, current: string): boolean {
  if (url === 'about:blank') return true;
  const [to, from] = [addressOf(url), addressOf(current)];
  return isHttps(url) && to !== null && from !== null && siteOf(to.hostname) === siteOf(from.hostname);
}

/** The site to name when asking whether to open a page; null when the user has opened it. */
export function pageAskFor(url: string, mine: boolean): string | null {
  if (mine) return null;
  const address = addressOf(url);
  return address ? siteOf(address.hostname) : 'this page';
}

export const secondsOf = (value: unknown): number | null => {
  const seconds = numberOf(value);
  return seconds !== null && seconds >= 0 && seconds <= LONGEST_SECONDS ? seconds : null;
};

export const isRate = (value: unknown): value is number => {
  const rate = numberOf(value);
  return rate !== null && rate >= 0.5 && rate <= 2;
};

/** Calls what the app has put into a page, if it is there, and disturbs nobody otherwise. */
export const callInPage = (entry: string, argument: unknown): string =>
  `try { if (window.${entry}) window.${entry}(${JSON.stringify(argument)}); } catch (e) {} true;`;

/** A script that does nothing, in place of one whose values can't be right. */
export const NO_SCRIPT = 'true;';

export const pageCommand = (kind: 'play' | 'pause' | 'seek', at: number): string =>
  callInPage('__qvCmd', { t: kind, at: secondsOf(at) ?? 0 });

export const pageRate = (rate: number): string =>
  isRate(rate) ? callInPage('__qvCmd', { t: 'rate', r: rate }) : NO_SCRIPT;

/** Scrolls a page, or the largest box in it that scrolls when the page itself doesn't. */
export const pageScroll = (direction: 'top' | 'up' | 'down'): string => `try { (function (direction) {
  var page = document.scrollingElement || document.documentElement;
  var box = page;
  if (page.scrollHeight <= page.clientHeight + 4) {
    var all = document.body.querySelectorAll('*');
    for (var i = 0; i < all.length; i++) {
      var each = all[i];
      if (each.scrollHeight <= each.clientHeight + 40) continue;
      if (!/^(auto|scroll)$/.test(getComputedStyle(each).overflowY)) continue;
      if (box === page || each.clientHeight > box.clientHeight) box = each;
    }
  }
  var step = Math.round((box === page ? window.innerHeight : box.clientHeight) * 0.8);
  if (direction === 'top') box.scrollTo({ top: 0, behavior: 'smooth' });
  else box.scrollBy({ top: direction === 'up' ? -step : step, behavior: 'smooth' });
})(${JSON.stringify(direction)}); } catch (e) {} true;`;

/** Runs before a page's own scripts: no camera, no microphone, no screen, no windows. */
export const PAGE_GUARD = `try { (function () {
  var deny = function () { return Promise.reject(new Error('denied')); };
  var devices = navigator.mediaDevices;
  if (devices) {
    devices.getUserMedia = deny;
    devices.getDisplayMedia = deny;
  }
  window.open = function () { return null; };
})(); } catch (e) {} true;`;

/**
 * How the video of a web page stands. Times are in seconds; the duration of a live stream is endless. `own` is a start of
 * the page's own, which nobody has touched yet.
 */
export type PageMessage =
  | { t: 'ready'; d: number | null }
  | { t: 'state'; playing: boolean; at: number; own?: true }
  | { t: 'time'; at: number; d: number | null; r?: number }
  | { t: 'end' | 'none' | 'err' | 'tos' };

/** What a page posts about its video; null for anything else, for any page may post anything. */
export function readPageMessage(text: string): PageMessage | null {
  if (typeof text !== 'string' || text.length > LONGEST_MESSAGE) return null;
  const { qv, t, p, r, own, ...rest } = fieldsIn(text);
  if (qv !== 1) return null;
  if (t === 'end' || t === 'none' || t === 'err' || t === 'tos') return { t };
  const d = rest.d === -1 ? Infinity : secondsOf(rest.d) || null;
  if (t === 'ready') return { t, d };
  const at = secondsOf(rest.at);
  if (at === null) return null;
  if (t === 'state') return typeof p === 'boolean' ? { t, playing: p, at, ...(own === 1 && { own: true }) } : null;
  return t === 'time' ? { t, at, d, ...(isRate(r) && { r }) } : null;
}
