import { expect, it } from 'vitest';
import {
  fromPlayerPage,
  pageAskFor,
  pageCommand,
  pageMayLoad,
  pageRate,
  pickLoad,
  PLAYER_ORIGIN,
  readPageMessage,
  siteOf,
  VIDEO_ORIGIN,
} from './pages';

// The second row starts with the text of the video origin but is another host, so a comparison by
// prefix would let it through. The same origin loads in a frame and opens outside in the top
// frame.
it.each<[string, boolean | undefined, string]>([
  [`${VIDEO_ORIGIN}/embed/x`, false, 'load'],
  [`${VIDEO_ORIGIN}.evil.example/embed/x`, false, 'drop'],
  ['https://adverts.example', false, 'drop'],
  ['about:blank', true, 'load'],
  [`${PLAYER_ORIGIN}/`, undefined, 'load'],
  [`${VIDEO_ORIGIN}/watch`, true, 'open'],
  ['http://films.example', true, 'drop'],
  ['intent://films.example', true, 'drop'],
  ['javascript:alert(1)', true, 'drop'],
])('decides on %s (top frame: %s)', (url, topFrame, becomes) => {
  // An undefined topFrame is left out, so that row tests the default, which is the top frame.
  expect(pickLoad({ url, ...(topFrame !== undefined && { topFrame }) })).toBe(becomes);
});

it('trusts the pages of its own alone', () => {
  expect(['', null, 'about:blank', `${PLAYER_ORIGIN}/x`].map(fromPlayerPage)).toEqual([true, true, true, true]);
  expect([VIDEO_ORIGIN, 'hello', `${PLAYER_ORIGIN}.evil.example`].map(fromPlayerPage)).toEqual([false, false, false]);
});

// Both co.uk and city.uk end in two letters, but co is in REGISTRIES, so there a third label is
// kept.
it.each([
  ['films.example', 'films.example'],
  ['a.b.Films.example.', 'films.example'],
  ['a.films.co.uk', 'films.co.uk'],
  ['a.films.city.uk', 'city.uk'],
  ['localhost', 'localhost'],
])('takes the site of %s for %s', (host, site) => {
  expect(siteOf(host)).toBe(site);
});

it('lets a page move on its own site alone', () => {
  const on = 'https://www.films.example/a';
  expect(pageMayLoad('https://play.films.example', on)).toBe(true);
  // In turn: not https, another site, an address that doesn't parse, and another scheme.
  for (const url of ['http://films.example', 'https://elsewhere.example', 'https://', 'data:text/html,x']) {
    expect(pageMayLoad(url, on)).toBe(false);
  }
  expect([pageAskFor(on, true), pageAskFor(on, false), pageAskFor('x', false)]).toEqual([
    null,
    'films.example',
    'this page',
  ]);
});

it('tells a page only what can be right', () => {
  const told: unknown[] = [];
  const page = { __qvCmd: (command: unknown) => void told.push(command) };
  const run = (script: string) => new Function('window', script)(page);
  // 604,800 seconds is the limit. Times outside the range are sent as 0, while rates outside 0.5
  // to 2 send nothing.
  for (const at of [5, -1, Infinity, Number.NaN, 604_801]) run(pageCommand('seek', at));
  for (const rate of [0.49, 0.5, 2, 2.01]) run(pageRate(rate));
  expect(told).toEqual(
    [5, 0, 0, 0, 0].map((at) => ({ t: 'seek', at })).concat([0.5, 2].map((r) => ({ t: 'rate', r })) as never),
  );
  new Function('window', pageCommand('play', 0))({}); // a page without the controller
});

// A length of -1 stands for a live stream and reads as Infinity, and 0 reads as unknown. A bad
// rate is dropped and its message kept, but a bad at spoils a time or state message.
it.each<[object | string, object | null]>([
  [
    { qv: 1, t: 'ready' },
    { t: 'ready', d: null },
  ],
  [
    { qv: 1, t: 'ready', d: 0 },
    { t: 'ready', d: null },
  ],
  [
    { qv: 1, t: 'state', p: true, at: 3 },
    { t: 'state', playing: true, at: 3 },
  ],
  [{ qv: 1, t: 'state', p: 1, at: 3 }, null],
  [
    { qv: 1, t: 'time', at: 3, d: 9, r: 3 },
    { t: 'time', at: 3, d: 9 },
  ],
  [{ qv: 1, t: 'time', at: -1 }, null],
  [{ qv: 1, t: 'time', at: 604_801 }, null],
  [{ qv: 1, t: 'tos', at: -1 }, { t: 'tos' }],
  [{ qv: 2, t: 'end' }, null],
  [{ qv: 1, t: 'end', x: 'x'.repeat(200) }, null],
  [
    { qv: 1, t: 'ready', d: -1 },
    { t: 'ready', d: Infinity },
  ],
  ['{', null],
  ['null', null],
])('reads what a page posts: %j', (message, read) => {
  expect(readPageMessage(typeof message === 'string' ? message : JSON.stringify(message))).toEqual(read);
});
