/**
 * Builds the source text of a function that a web page runs to follow one video and report on it
 * through `tell`. The selectors are joined into one list that serves twice: a video inside a match
 * weighs 0, and a style rule hides every match, so one invalid selector would break both. Nothing
 * is followed until `look` is called, which weighs all videos again, moves the listeners to a
 * heavier one and tells the time at most once a second. An unmuted, playing 640 by 360 video with
 * a known length weighs 1 + 230,400 + 1e9 + 1e8, so sound outweighs length, and length outweighs
 * ordinary sizes.
 */
const ADVERTS = [
  'ins.adsbygoogle',
  '[id^="google_ads"]',
  '[id^="div-gpt-ad"]',
  '[class*="adsbygoogle"]',
  'iframe[src*="doubleclick"]',
  'iframe[src*="/ads/"]',
  '[id^="ad-"]',
  '[id^="ad_"]',
  '[class^="ad-"]',
  '[class^="ad_"]',
  '[class*=" ad-"]',
  '[data-ad-slot]',
  '[aria-label="Advertisement"]',
];

/**
 * Follows the video of one window: the one that plays, or the largest. What plays without sound may be an advert. `tell`
 * hands on what it does, together with how much speaks for it beside the videos of other windows.
 */
export const FOLLOW_FILM = `function followFilm(window, tell) {
  const document = window.document;
  const adverts = ${JSON.stringify(ADVERTS.join())};
  let video = null;
  let hasTold = false;
  let toldMs = 0;

  const weigh = (each) => {
    if (each.closest(adverts)) return 0;
    const { width, height } = each.getBoundingClientRect(); // none while a picture stands in for it
    return 1 + width * height + (each.paused || each.muted ? 0 : 1e9) + (each.duration > 0 ? 1e8 : 0);
  };
  const isThere = () => video !== null && video.isConnected;
  const say = (message) => tell({ qv: 1, ...message }, isThere() ? weigh(video) : 0);
  const isLive = () => video.duration === Infinity;
  const length = () => (isLive() ? -1 : video.duration || 0); // messages hold no endless number
  const ready = () => say({ t: 'ready', d: length() });
  /** Many a page plays as soon as it is there. Before it was touched, that is nobody's press. */
  const isUntouched = () => window.navigator.userActivation && !window.navigator.userActivation.hasBeenActive;
  const state = (p) => say({ t: 'state', p, at: video.currentTime, ...(p && isUntouched() && { own: 1 }) });
  const heard = {
    playing: () => state(true),
    pause: () => video.ended || state(false),
    ended: () => say({ t: 'end' }),
    loadedmetadata: () => video.duration > 0 && ready(),
    error: () => video.error && say({ t: 'err' }),
  };

  function track(next) {
    for (const event in heard) {
      if (video) video.removeEventListener(event, heard[event]);
      next.addEventListener(event, heard[event]);
    }
    video = next;
    if (!hasTold) ready();
    hasTold = true;
    if (!video.paused) state(true);
  }

  function hideAdverts() {
    const place = document.head || document.documentElement;
    if (!place || document.getElementById('__qvh')) return;
    const style = document.createElement('style');
    style.id = '__qvh';
    style.textContent = adverts + ' { display: none !important }';
    place.append(style);
  }
  hideAdverts();
  document.addEventListener('DOMContentLoaded', hideAdverts);

  return {
    video: () => (isThere() ? video : null),
    look() {
      let best = null;
      let most = -1;
      for (const each of document.querySelectorAll('video')) {
        const weight = weigh(each);
        if (weight > most) [best, most] = [each, weight];
      }
      if (best && best !== video) track(best);
      tell(null, isThere() ? most : 0);
      if (!isThere()) return;
      if (Date.now() - toldMs < 1000) return;
      toldMs = Date.now();
      say({ t: 'time', at: video.currentTime, d: length(), r: video.playbackRate });
    },
    run({ t, at, r }) {
      if (!isThere()) return;
      if (t === 'rate') return void (video.playbackRate = r);
      if (t === 'pause') video.pause();
      if (at !== undefined && !isLive()) video.currentTime = at;
      if (t === 'play') Promise.resolve(video.play()).catch(() => {});
    },
  };
}`;
