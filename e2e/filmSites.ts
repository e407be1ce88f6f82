/*
 * Answers a browser context's requests for three film hosts and for YouTube out of the strings
 * below, so that the players can be tried without the web. openFilmSites sets up the routes and an
 * init script, which has to happen before a page is opened, since neither reaches back to a page
 * already loaded. The film hosts share one sound file, sent by sendFilm. YouTube is two scripts
 * that talk by postMessage: the one in the app's page builds the frame and passes orders on, and
 * the one in the frame holds the real state and reports it.
 */
import type { BrowserContext, Route } from 'playwright';
import { silence } from '@/testing/silence';
import { PAGE_GUARD } from '@/watch/rules/pages';
import { PAGE_SCRIPT } from '@/watch/players/inPage/pageScript';

const FILM = Buffer.from(silence(600));

/** Players jump only where they can ask for parts. */
async function sendFilm(route: Route) {
  // Reads just the start of the range and sends everything from there. With a film of 5000 bytes,
  // "bytes=1000-1999" gets bytes 1000 to 4999 and the header "bytes 1000-4999/5000". Without a
  // range header nothing matches, and the film goes out from byte 0, still as a 206.
  const [, from = '0'] = /bytes=(\d+)-/.exec(route.request().headers().range ?? '') ?? [];
  const part = FILM.subarray(Number(from));
  await route.fulfill({
    status: 206,
    headers: {
      'Content-Type': 'audio/wav',
      'Accept-Ranges': 'bytes',
      'Access-Control-Allow-Origin': '*',
      'Content-Range': `bytes ${from}-${FILM.length - 1}/${FILM.length}`,
    },
    body: part,
  });
}

/**
 * The height is half the width, so video(300) is 300 by 150 and video(80) is 80 by 40. The pages
 * below differ in these sizes.
 */
const video = (size: number, more = '') =>
  `<video src="https://films.example/film.wav" style="width:${size}px;height:${size / 2}px" ${more}></video>`;

/** A picture that moves, as a film that can be sent. */
const PICTURE = `<canvas width="160" height="90"></canvas><video style="width:300px;height:150px"></video><script>
  const context = document.querySelector('canvas').getContext('2d');
  let turn = 0;
  setInterval(() => {
    context.fillStyle = turn++ % 2 ? 'orange' : 'white';
    context.fillRect(0, 0, 160, 90);
  }, 50);
  document.querySelector('video').srcObject = document.querySelector('canvas').captureStream();
</script>`;

/**
 * Keyed by host and path without the query; an address that isn't listed gets a 404. The frames of
 * "several" come from other hosts, so its own scripts can't reach into them, while "framed" holds
 * a page of its own host.
 */
const PAGES: Record<string, string> = {
  'films.example/evening': `<h1>An evening</h1>${video(300)}`,
  'films.example/late': video(80),
  'films.example/framed': `<h1>Framed</h1><iframe src="/bare" width="340" height="200"></iframe>`,
  'films.example/bare': video(300),
  'films.example/subtitled': `<video preload="none" src="film.wav" width="300" height="150">
    <track kind="subtitles" label="English" srclang="en" src="words?Good <i>evening</i>" default>
    <track kind="captions" label="Deutsch" srclang="de" src="words?Guten Abend">
    <track kind="chapters" src="words?One"></video>`,
  // An advert of the site itself, and the film in a frame of the site's player.
  'films.example/several': `<h1>Several</h1>${video(100)}
    <iframe allow="autoplay" src="https://player.example/film" width="340" height="200"></iframe>
    <iframe src="https://adverts.example/film" width="200" height="100"></iframe>`,
  'player.example/film': PICTURE,
  'adverts.example/film': `${video(80)}<script>
    addEventListener('message', ({ data }) => (window.heard = (window.heard || '') + JSON.stringify(data)));
  </script>`,
  'films.example/noise': `<script>
    const nonsense = ['{"qv":1,"t":"state","p":true,"at":-1}', '{"qv":1', 'null', '{"qv":2,"op":"offer","sdp":"v=0"}',
      '{"qv":1,"t":"time","at":1e99}', '{"qv":3,"op":"cue"}', 'x'.repeat(30000), '[]', '{"qv":1,"t":"state","at":3}'];
    setInterval(() => nonsense.forEach((text) => window.ReactNativeWebView.postMessage(text)), 9);
  </script>`,
};

/**
 * YouTube, as far as its documentation tells: its player plays only for a page that says where it stands, both as its
 * origin and by its referrer, and answers that page alone.
 */
const YOUTUBE = `window.YT = { Player: class {
  constructor(id, { videoId, playerVars, events }) {
    const frame = document.createElement('iframe');
    frame.allow = 'autoplay';
    frame.style = 'width:100%;height:100%;border:0';
    frame.src = 'https://www.youtube.com/embed/' + videoId + '?' + new URLSearchParams(playerVars);
    document.getElementById(id).replaceWith(frame);
    let known = { at: 0, d: 0, s: -1, r: 1 };
    addEventListener('message', ({ source, data }) => {
      if (source !== frame.contentWindow) return;
      known = data.known;
      if (data.event) events[data.event]({ data: data.data });
    });
    const tell = (name) => (...values) => frame.contentWindow.postMessage({ name, values }, 'https://www.youtube.com');
    for (const name of ['playVideo', 'pauseVideo', 'seekTo', 'cueVideoById', 'setPlaybackRate']) this[name] = tell(name);
    this.getCurrentTime = () => known.at;
    this.getDuration = () => known.d;
    this.getPlayerState = () => known.s;
    this.getPlaybackRate = () => known.r;
  }
} };
onYouTubeIframeAPIReady();`;

/**
 * The place is reckoned, not counted: place.at plus the time since place.ms, times the rate, and
 * it runs on only in state 1. From 30, five seconds at rate 2 give 40. So put(at()) must come
 * before a change of state or rate, or the time already gone would be reckoned anew by the new
 * one. Play passes through state 3 for 50 ms and goes on to 1 only if no pause came between. While
 * an advert runs, isBusy drops every order. Each message carries `known`, from which the getters
 * on the other side answer, so they can lag by one 200 ms tick.
 */
const EMBEDDED = `<script>
  const wanted = new URLSearchParams(location.search);
  const origin = wanted.get('origin');
  let place = { at: Number(wanted.get('start')), ms: Date.now() };
  let state = -1;
  let rate = 1;
  let hasAdvert = location.pathname.includes('advert');
  let isBusy = false;
  const at = () => place.at + (state === 1 ? ((Date.now() - place.ms) / 1000) * rate : 0);
  const put = (to) => (place = { at: to, ms: Date.now() });
  const tell = (event, data) => parent.postMessage({ event, data, known: { at: at(), d: 600, s: state, r: rate } }, origin);
  const become = (next) => {
    put(at());
    state = next;
    tell('onStateChange', next);
  };
  const later = (work, ms = 50) => setTimeout(work, ms);
  const player = {
    playVideo() {
      if (state === 1 || state === 3) return;
      if (!hasAdvert) {
        become(3);
        return later(() => state === 3 && become(1));
      }
      hasAdvert = false;
      isBusy = true;
      become(-1);
      become(2);
      later(() => {
        isBusy = false;
        become(1);
      }, 1500);
    },
    pauseVideo: () => (state === 1 || state === 3) && become(2),
    seekTo(to) {
      put(to);
      if (state !== 2) player.playVideo();
    },
    cueVideoById({ startSeconds }) {
      put(startSeconds);
      become(5);
    },
    setPlaybackRate(to) {
      put(at());
      rate = to;
    },
  };
  addEventListener('message', ({ source, data }) => source === parent && !isBusy && player[data.name](...data.values));
  const isKnown = document.referrer !== '' && new URL(document.referrer).origin === origin;
  later(() => (isKnown ? tell('onReady') : parent.postMessage({ event: 'onError', data: 153, known: {} }, '*')));
  setInterval(() => tell(), 200);
</script>`;

/**
 * The web outside, with films in it. What a phone puts into the pages that it shows gets into them here as well, and into
 * all frames but the bare one.
 */
export async function openFilmSites(context: BrowserContext) {
  const html = (body: string) => ({ contentType: 'text/html; charset=utf-8', body: `<!doctype html><body>${body}` });
  await context.route(/^https:\/\/(films|player|adverts)\.example\//, (route) => {
    const { host, pathname, search } = new URL(route.request().url());
    if (pathname === '/film.wav') return sendFilm(route);
    // The browser escapes the words in the address: "?Guten%20Abend" becomes "Guten Abend", the
    // text of a single cue that lasts from the start to minute ten.
    const words = decodeURIComponent(search.slice(1));
    if (pathname === '/words') return route.fulfill({ body: `WEBVTT\n\n00:00.000 --> 10:00.000\n${words}` });
    const page = PAGES[host + pathname];
    return page === undefined ? route.fulfill({ status: 404 }) : route.fulfill(html(page));
  });
  // Whatever isn't the API script gets the player page, which reads its own address: "advert" in
  // the path makes it play an advert first.
  await context.route('https://www.youtube.com/**', (route) =>
    route.request().url().endsWith('/iframe_api')
      ? route.fulfill({ contentType: 'text/javascript', body: YOUTUBE })
      : route.fulfill(html(EMBEDDED)),
  );
  // Runs in each frame before the page's own scripts. The loop climbs to the outermost frame below
  // the app, which is the page a phone would show. Only that one gets the ReactNativeWebView
  // bridge: its messages go up to the app, and scripts sent by the app run there in global scope,
  // through the indirect eval. A frame further in, such as player.example inside "several", gets
  // no bridge but still runs the guard and the page script. Both receive that page under the name
  // `top`, which hides the real window.top from them.
  await context.addInitScript(`(() => {
    if (!/\\.example$/.test(location.hostname) || location.pathname === '/bare') return;
    let page = window;
    while (page.parent !== window.top) page = page.parent;
    if (page === window) {
      window.ReactNativeWebView = { postMessage: (text) => window.top.postMessage(String(text), '*') };
      addEventListener('message', ({ source, data }) => {
        if (source === window.top && data && typeof data.script === 'string') (0, eval)(data.script);
      });
    }
    (function (top) { ${PAGE_GUARD}\n${PAGE_SCRIPT} })(page);
  })();`);
}
