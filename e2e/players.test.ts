/*
 * Drives the app's film players in a real browser page, through the `filmPlayer` that the page
 * puts on its global object. Each test opens a show, gives orders through
 * `filmPlayer.ref.current`, and reads back what the player reported in `told`, in `shown` or
 * through `states()`. Those lists grow as reports come in, so a test takes `.at(-1)` for how
 * things stand now and compares the whole list where the order of events matters. Orders and
 * reports cross between processes, so most results are polled rather than read once.
 */
import type { Page } from 'playwright';
import type { Backend } from '../local/backend';
import type { FilmPlayer } from './filmPlayer';
import { openFilmSites } from './filmSites';
import { ownPage } from './ownPage';
import { it as inWorld, type Person } from './world';

/**
 * Functions handed to `page.evaluate` run in the browser and cannot see this module's variables.
 * They reach the player as a global, and this gives that global its type without creating anything
 * here.
 */
declare global {
  var filmPlayer: FilmPlayer;
}

/** Somebody whose window has the app's players, and nothing else. */
const it = inWorld.extend('page', async ({ backend, invite }) => openPlayers(backend, await invite('Ada')));

/**
 * Both the film sites and the route for `/player` have to be in place before `goto`, since the
 * document and whatever it loads are requested from that moment on.
 */
async function openPlayers(backend: Backend, { page }: Person): Promise<Page> {
  await openFilmSites(page.context());
  const body = await ownPage('e2e/filmPlayer.tsx', backend);
  // These two policies together make the page cross-origin isolated. With `credentialless`,
  // resources of other origins may still load without a header of their own that allows it, but
  // they are requested without cookies.
  const headers = {
    'Content-Type': 'text/html; charset=utf-8',
    'Cross-Origin-Opener-Policy': 'same-origin',
    'Cross-Origin-Embedder-Policy': 'credentialless',
  };
  await page.route('/player', (route) => route.fulfill({ headers, body }));
  await page.goto('/player');
  return page;
}

const at = (page: Page) => page.evaluate(() => filmPlayer.at());
const states = (page: Page) => page.evaluate(() => filmPlayer.states());
/**
 * The optional call makes an order to a player that is not there yet vanish without an error, so a
 * test first waits for a sign of life such as `onReady`, `onVideo` or a state.
 */
const tell = (page: Page, what: 'play' | 'pause' | 'seek', to: number) =>
  page.evaluate(([name, place]) => filmPlayer.ref.current?.[name](place), [what, to] as const);

const FILM = {
  kind: 'file',
  play: { url: 'https://films.example/film.wav', stream: 'file', media: 'video', title: null },
} as const;
const VIDEO = { kind: 'youtube', videoId: 'abcdefghijk' } as const;
const PAGE = { kind: 'page', url: 'https://films.example/evening' } as const;

it.concurrent.for([
  ['a file', FILM],
  ['a video of YouTube', VIDEO],
  ['the video of a page', PAGE],
  ['the video in a frame of a page', { kind: 'page', url: 'https://films.example/framed' }],
] as const)('plays %s from where it is told, and says how it does', async ([, show], { page, expect }) => {
  // The start is a fraction on purpose of the check below: `toBeCloseTo` with a precision of -0.3
  // allows a difference under 10^0.3 / 2, about 0.998. So 42 and 42.7 both pass, whether or not a
  // player drops the fraction, while 41 and 43 fail.
  await page.evaluate((what) => filmPlayer.open(what, 42.7), show);
  await expect.poll(() => page.evaluate(() => filmPlayer.told.onReady.length)).toBe(1);
  await expect.poll(() => at(page)).toBeCloseTo(42, -0.3);
  expect(await states(page)).not.toContain('playing'); // nobody has pressed

  // A pause carries a place too: the player has to go to 60 and stand there, though it has never
  // played.
  await tell(page, 'pause', 60);
  await expect.poll(() => at(page)).toBe(60);
  // A player that ran on in secret would be past 61 after this wait, so the exact 60 below shows
  // that it stands still.
  await page.waitForTimeout(1_200);
  expect([await at(page), (await states(page)).includes('playing')]).toEqual([60, false]);

  await tell(page, 'play', 100);
  // Beyond 101, not just 100: the place alone would also be right for a player that jumped there
  // and never started.
  await expect.poll(() => at(page)).toBeGreaterThan(101);
  expect((await states(page)).at(-1)).toBe('playing');
  // The film is running here and has to keep running after the jump, which is why the place must
  // pass 301 by itself.
  await tell(page, 'seek', 300);
  await expect.poll(() => at(page)).toBeGreaterThan(301);
  await page.evaluate(() => filmPlayer.ref.current?.rate?.(1.05));
  // Earlier reports still carry the old rate, so the last one is polled until it has 1.05. The
  // place in front changes with each report and can be any number.
  await expect.poll(() => page.evaluate(() => filmPlayer.told.onTime.at(-1))).toEqual([expect.any(Number), 600, 1.05]);
  await tell(page, 'pause', 200);
  await expect.poll(() => at(page)).toBe(200);
  expect((await states(page)).at(-1)).toBe('paused');
});

it.concurrent('lets a video of YouTube show its advert, and says no more of it than YouTube does', async ({
  page,
  expect,
}) => {
  await page.evaluate(() => filmPlayer.open({ kind: 'youtube', videoId: 'advert-film' }));
  // The whole list of calls is compared. Had the advert caused a call of its own first, the list
  // would hold two entries and never match.
  await expect.poll(() => page.evaluate(() => filmPlayer.told.onReady)).toEqual([[600]]);
  await tell(page, 'play', 30);
  await expect.poll(() => at(page)).toBeGreaterThan(31);
  // Read only once the film has passed 31, when the advert is over. The full history has to be
  // these three states in this order, with none added for the advert.
  expect(await states(page)).toEqual(['unstarted', 'paused', 'playing']);
});

it.concurrent('follows the one film among several that counts, wherever it is, and sends that to whoever answers', async ({
  page,
  expect,
}) => {
  await page.evaluate(() => filmPlayer.open({ kind: 'page', url: 'https://films.example/several' }));
  // Tells for each frame on an `.example` host whether its video runs, in the order of
  // `page.frames()`. A frame without a video would give true, so each false below stands for a
  // video that is there and paused.
  const plays = () =>
    Promise.all(
      page
        .frames()
        .filter((frame) => /\.example\//.test(frame.url()))
        .map((frame) => frame.evaluate(() => !document.querySelector('video')?.paused)),
    );
  // A function rather than a value, because the frame may not exist yet when the test gets here.
  const player = () => page.frame({ url: 'https://player.example/film' });
  // Starts the video inside its own frame, not through the player. The promise of `play()`
  // resolves to nothing, so `then` turns it into true; while the frame or the video is missing the
  // answer is undefined, and the poll tries again.
  await expect
    .poll(() =>
      player()?.evaluate(() =>
        document
          .querySelector('video')
          ?.play()
          .then(() => true),
      ),
    )
    .toBe(true);
  // The player was given no order so far, so this state can only come from following the video
  // that was started in the frame.
  await expect.poll(() => states(page)).toEqual(['playing']);
  await tell(page, 'pause', 0);
  await expect.poll(() => states(page)).toEqual(['playing', 'paused']);
  await tell(page, 'play', 0);
  // The order to play has reached just one of the three videos, the one that was followed, and the
  // other two stay paused.
  await expect.poll(plays).toEqual([false, true, false]);

  await page.evaluate(() => {
    filmPlayer.view();
    filmPlayer.ref.current?.relay?.({ op: 'start', sid: 'evening1' });
  });
  // Each round of the poll calls `passOn` again, so it may run many times before it answers true.
  const isThrough = () => page.evaluate(() => filmPlayer.passOn());
  await expect.poll(isThrough).toBe(true);

  // `videoWidth` is 0 until the first data of a picture has arrived, and the result is undefined
  // while there is no viewer frame. A width of 160 therefore means that a picture has really come
  // through.
  const picture = () => {
    const viewer = page.frames().find((frame) => frame.url().endsWith('/frame'));
    return viewer?.evaluate(() => document.querySelector('video')?.videoWidth);
  };
  await expect.poll(picture).toBe(160);
  // Looked at after the picture has arrived, when the orders to start have long gone out, so that
  // something sent to the advert's frame would have had time to get there.
  const advert = page.frame({ url: 'https://adverts.example/film' });
  expect(await advert?.evaluate(() => (globalThis as { heard?: string }).heard)).toBeUndefined();

  // Stops the same `sid` that was started above; the viewer's side then has to report the end as
  // its latest message.
  await page.evaluate(() => filmPlayer.ref.current?.relay?.({ op: 'stop', sid: 'evening1' }));
  const last = () => page.evaluate(() => filmPlayer.shown.at(-1));
  await expect.poll(last).toMatchObject({ op: 'state', st: 'disconnected' });
});

it.concurrent('hands the film over when it comes later than an advert, and leaves to people what they press', async ({
  page,
  expect,
}) => {
  await page.evaluate(() => filmPlayer.open({ kind: 'page', url: 'https://films.example/late' }));
  // Gives one entry for each frame or video of the page, in document order: whether it is paused,
  // and its place in tens of seconds. A place of 104.2 becomes 10, so the comparison holds for ten
  // seconds of playing after 100. `contentDocument` can be read because the frame has the page's
  // own origin; a frame without a video yet gives an empty entry.
  const videos = () =>
    page.frame({ url: 'https://films.example/late' })?.evaluate(() =>
      Array.from(document.querySelectorAll('iframe, video'), (each) => {
        const video =
          each instanceof HTMLVideoElement ? each : (each as HTMLIFrameElement).contentDocument?.querySelector('video');
        return video ? [video.paused, Math.floor(video.currentTime / 10)] : [];
      }),
    );
  await expect.poll(() => page.evaluate(() => filmPlayer.told.onVideo.length)).toBeGreaterThan(0);
  await tell(page, 'play', 100);
  await expect.poll(videos).toEqual([[false, 10]]);
  await page.frame({ url: 'https://films.example/late' })?.evaluate(() => {
    document.body.insertAdjacentHTML('beforeend', '<iframe src="/bare" width="340" height="200"></iframe>');
  });
  // The new video has taken over at the place where the old one was stopped, as both are between
  // 100 and 110. The old one has to be paused, or two would sound at once.
  await expect.poll(videos).toEqual([
    [true, 10],
    [false, 10],
  ]);
  // Pauses inside the frame, as a press on the site's own controls would; the player must report
  // it and not start the video again.
  await page.frame({ url: 'https://films.example/bare' })?.evaluate(() => document.querySelector('video')?.pause());
  await expect.poll(async () => (await states(page)).at(-1)).toBe('paused');
  // `querySelector` does not look into frames, so this starts the page's own video, the one that
  // the player had paused before.
  await page.frame({ url: 'https://films.example/late' })?.evaluate(() => document.querySelector('video')?.play());
  await expect.poll(async () => (await states(page)).at(-1)).toBe('playing');
  // Leaves the player time to interfere. Afterwards the video that was started by hand must still
  // run and the other must still be paused.
  await page.waitForTimeout(1_000);
  expect((await videos())?.map(([isPaused]) => isPaused)).toEqual([false, true]);
});

it.concurrent('reads the subtitles of a page to each who gets its picture, as they have chosen', async ({
  page,
  expect,
}) => {
  const [noor, sam] = ['11111111-1111-4111-8111-111111111111', '22222222-2222-4222-8222-222222222222'];
  await page.evaluate(() => filmPlayer.open({ kind: 'page', url: 'https://films.example/subtitled' }));
  await expect.poll(() => page.evaluate(() => filmPlayer.told.onVideo.length)).toBeGreaterThan(0);
  const send = (vid: string) =>
    page.evaluate((who) => filmPlayer.ref.current?.relay?.({ op: 'start', sid: 'evening1', vid: who }), vid);
  const choose = (vid: string, pick: 't1' | 'off') =>
    page.evaluate(([who, what]) => filmPlayer.ref.current?.subs?.({ sid: 'evening1', vid: who, pick: what }), [
      vid,
      pick,
    ] as const);
  // Picks the texts of one viewer's cues, in the order they were sent. `onSubs` holds a list of
  // arguments for each call, which `flat` unpacks before the cues of other viewers are dropped.
  const read = (vid: string) =>
    page.evaluate(
      (who) =>
        filmPlayer.told.onSubs.flat().flatMap((each) => (each.op === 'cue' && each.vid === who ? [each.text] : [])),
      vid,
    );
  for (const vid of [noor, sam]) await send(vid); // which plays it, for there is nothing to send before
  // The offers are compared in order, which works because each start is awaited before the next
  // one is sent.
  await expect
    .poll(() => page.evaluate(() => filmPlayer.told.onRelay.flatMap(([{ op, vid }]) => (op === 'offer' ? [vid] : []))))
    .toEqual([noor, sam]);
  // Noor has chosen nothing and gets the track that the page itself shows, `t0`.
  await expect.poll(() => read(noor)).toContain('Good evening');
  await choose(sam, 't1');
  await expect.poll(() => read(sam)).toContain('Guten Abend');
  // `find` takes the earliest report of the tracks, so this says nothing about reports that follow
  // a choice.
  expect(await page.evaluate(() => filmPlayer.told.onSubs.flat().find(({ op }) => op === 'subs'))).toMatchObject({
    tracks: [
      { k: 't0', label: 'English', lang: 'en', bad: false },
      { k: 't1', label: 'Deutsch', lang: 'de', bad: false },
    ],
    cur: 't0',
    dom: false,
  });
  await choose(sam, 'off');
  await expect.poll(async () => (await read(sam)).at(-1)).toBe('');
  // Read after both of Sam's choices: Noor's last line is still the English one and no German line
  // was ever sent to her, so a choice holds for one viewer alone.
  const hers = await read(noor);
  expect([hers.at(-1), hers.includes('Guten Abend')]).toEqual(['Good evening', false]);
});

// Not concurrent like the others, because it measures how fast the page draws, and tests running
// alongside would slow that down.
it('stays usable beside a page that posts nonsense a thousand times a second', async ({ page, expect }) => {
  await page.evaluate(() => filmPlayer.open({ kind: 'page', url: 'https://films.example/noise' }));
  await page.waitForTimeout(1_000);
  const pictures = await page.evaluate(async () => {
    let count = 0;
    // Counts the frames drawn within a second. Messages that kept the main thread busy would delay
    // each `requestAnimationFrame` and bring the count down; a free page on a 60 Hz screen reaches
    // about 60.
    for (const end = Date.now() + 1_000; Date.now() < end; count++) await new Promise(requestAnimationFrame);
    return count;
  });
  expect(pictures).toBeGreaterThan(20);
  const { onRelay, onSubs, onState, onTime } = await page.evaluate(() => filmPlayer.told);
  // None of the nonsense may come out as a report of the player. `onReady` and `onVideo` are not
  // part of this check.
  expect([onRelay, onSubs, onState, onTime]).toEqual([[], [], [], []]);
});
