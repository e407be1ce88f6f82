/*
 * Tests the handler of a built app by calling it with made-up visits, without a server. A small
 * site is written to a temporary folder, with one file above the served folder that must stay out
 * of reach. Most visits go through `get`, which splits a path at its slashes; tests that need
 * another origin or an unsplit part call the handler themselves. The script of the frame page runs
 * in a bare VM context with a fake document and parent.
 */
import { once } from 'node:events';
import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { dirname, join } from 'node:path';
import type { Readable } from 'node:stream';
import { runInNewContext } from 'node:vm';
import { brotliDecompressSync, gunzipSync } from 'node:zlib';
import { afterAll, beforeAll, expect, it, vi } from 'vitest';
import { createListeners } from '../src/listeners';
import { createBuiltApp } from './builtApp';
import { frameFor } from './framePage';

const above = mkdtempSync(join(tmpdir(), 'velmora-app-'));
const script = 'assets/[id]-D1rgl6PI.js';
/**
 * 23 characters a hundred times make 2,300 bytes, more than the 1,000 above which files are
 * packed.
 */
const code = 'console.log("the app");'.repeat(100);

beforeAll(() => {
  const files = {
    'secret.txt': 'not for the web',
    'web/index.html': '<html><head><title>$& app</title></head><body></body></html>',
    [`web/${script}`]: code,
    'web/assets/sound.wav': '0123456789',
    'web/canvas.wasm': 'wasm',
    'web/privacy/index.html': 'What we keep',
  };
  for (const [name, content] of Object.entries(files)) {
    mkdirSync(dirname(join(above, name)), { recursive: true });
    writeFileSync(join(above, name), content);
  }
});
afterAll(() => rmSync(above, { recursive: true }));

/**
 * The key holds a closing script tag to show that it can't end the config element early.
 */
const visit = createBuiltApp(join(above, 'web'), 'anon</script>key');
const get = (path: string, headers: Record<string, string> = {}) =>
  visit({
    method: 'GET',
    path: path.split('/'),
    query: new URLSearchParams(),
    headers,
    origin: 'http://phone.lan:1',
    ip: '127.0.0.1',
  });

it('gives the page at every address of the app, with the way back to this backend', async () => {
  const page = await get('index.html');
  expect(page?.headers).toMatchObject({
    'Cross-Origin-Opener-Policy': 'same-origin',
    'Cross-Origin-Embedder-Policy': 'credentialless',
    'Cache-Control': 'no-cache',
  });
  // The match stops at the first closing tag. If the one in the key were written as it is, the
  // JSON would be cut off and fail to parse.
  const [, config = ''] = /id="velmora-config">(.*?)<\/script>/.exec(String(page?.body)) ?? [];
  expect(JSON.parse(config)).toEqual({ supabaseUrl: 'http://phone.lan:1', supabaseAnonKey: 'anon</script>key' });
  expect((await get('room/42/info'))?.body).toBe(page?.body);
  // The ETag is a hash of the page, so the same origin asking again gets 304 without a body.
  expect((await get('', { 'if-none-match': page?.headers?.ETag ?? '' }))?.status).toBe(304);
});

it('has a page for players under its other name, which only the app may show', async () => {
  const at = (path: string, origin: string) =>
    visit({ method: 'GET', path: [path], query: new URLSearchParams(), headers: {}, origin, ip: '127.0.0.1' });
  expect(String((await at('', 'http://127.0.0.1:4500'))?.body)).toContain('"playerOrigin":"http://localhost:4500"');
  expect((await at('frame', 'http://localhost:4500'))?.headers).toMatchObject({
    'Content-Security-Policy': 'frame-ancestors http://127.0.0.1:4500',
    'Cross-Origin-Embedder-Policy': 'credentialless',
    'Cross-Origin-Resource-Policy': 'cross-origin',
  });
  // This host has no other name for players, so there is no frame page to give.
  expect(await at('frame', 'http://phone.lan:4500')).toBeNull();
});

// Each row has the origin that the frame page is made for, the origin of the message, and what
// should be written.
it.each<[string, string | null, string, string[]]>([
  ['the app', 'https://home.example', 'https://home.example', ['text']],
  ['a page of somebody else', 'https://home.example', 'https://evil.example', []],
  ['a page without an origin, where there is no app', null, 'null', []],
])('becomes in a frame what it hears from %s', (_who, app, origin, written) => {
  const [, code = ''] = /<script>(.*)<\/script>/s.exec(frameFor(app)) ?? [];
  const parent = {};
  const page = { open() {}, close() {}, write: vi.fn<(text: string) => void>() };
  // Calls the listener as soon as it is added, with a message whose source is the parent, so only
  // the origin decides.
  const hear = (_type: string, listener: (message: object) => void) =>
    listener({ source: parent, origin, data: 'text' });
  runInNewContext(code, { parent, document: page, addEventListener: hear });
  expect(page.write.mock.calls.flat()).toEqual(written);
});

it('gives the pages that a web site has beside the app', async () => {
  // `privacy` is a folder, so its `index.html` is given. `thread/privacy` exists in neither form
  // and gets the page of the app.
  expect((await get('privacy'))?.body?.toString()).toBe('What we keep');
  expect((await get('thread/privacy'))?.body).toContain('velmora-config');
});

it('gives files with their type, packed once for those who can unpack', async () => {
  const packed = await get(script, { 'accept-encoding': 'gzip, deflate, br' });
  expect(packed?.headers).toMatchObject({
    'Content-Encoding': 'br',
    'Cache-Control': expect.stringContaining('immutable'),
  });
  expect(brotliDecompressSync(packed?.body as Buffer).toString()).toBe(code);
  // `toBe` asks for the very same buffer, which shows that the file wasn't packed a second time.
  expect((await get(script, { 'accept-encoding': 'br' }))?.body).toBe(packed?.body);
  // `q=0` refuses an encoding, so gzip is left although br is named.
  const gzipped = await get(script, { 'accept-encoding': 'gzip, br;q=0' });
  expect(gunzipSync(gzipped?.body as Buffer).toString()).toBe(code);
  expect((await get(script))?.body?.toString()).toBe(code);
  expect((await get('canvas.wasm'))?.headers).toMatchObject({
    'Content-Type': 'application/wasm',
    'Cache-Control': 'no-cache',
  });
});

// The file has ten bytes, 0 to 9. `-2` means the last two, 8 and 9; `10-` starts just past the end
// and gets 416; a unit other than bytes is ignored and brings the whole file.
it.each([
  ['bytes=2-4', 206, '234', 'bytes 2-4/10'],
  ['bytes=7-', 206, '789', 'bytes 7-9/10'],
  ['bytes=-2', 206, '89', 'bytes 8-9/10'],
  ['bytes=10-', 416, undefined, 'bytes */10'],
  ['lines=1-2', 200, '0123456789', undefined],
])('gives players the part %s', async (range, status, body, told) => {
  const answer = await get('assets/sound.wav', { range });
  expect([answer?.status, answer?.body?.toString(), answer?.headers?.['Content-Range']]).toEqual([status, body, told]);
});

it('gives nothing that is not in the folder', async () => {
  // All of these end in an extension, so a miss is null and not the page of the app. The
  // backslashes stay within one part, as only slashes split.
  for (const path of ['missing.js', '../secret.txt', 'assets/..\\..\\secret.txt'])
    expect([path, await get(path)]).toEqual([path, null]);
  // `get` would split at the slash. Here it stays inside one part.
  const slash = {
    method: 'GET',
    path: ['../secret.txt'],
    query: new URLSearchParams(),
    headers: {},
    origin: '',
    ip: '127.0.0.1',
  };
  expect(await visit(slash)).toBeNull();
});

it('lets open pages load every new build', async () => {
  const builds = createListeners<[string | null]>();
  const following = createBuiltApp(join(above, 'web'), 'key', builds.add);
  const ask = (accept: string) =>
    following({
      method: 'GET',
      path: [],
      query: new URLSearchParams(),
      headers: { accept },
      origin: 'http://phone.lan:1',
      ip: '127.0.0.1',
    });
  expect((await ask('text/html'))?.body).toContain('new EventSource');
  const events = (await ask('text/event-stream'))?.body as Readable;
  // The iterator is kept and read by hand, because leaving a `for await` loop would destroy the
  // stream.
  const heard = events.setEncoding('utf8')[Symbol.asyncIterator]();
  await heard.next(); // only opens the line
  builds.tell(null);
  expect((await heard.next()).value).toBe('data: null\n\n');
  builds.tell('sky.tsx:\nno such name'); // on one line, or the event would end there
  expect((await heard.next()).value).toBe('data: "sky.tsx:\\nno such name"\n\n');
  events.destroy();
  await once(events, 'close');
  // Closing the stream has released its listener, so another build reaches nobody.
  expect(builds.tell(null)).toEqual([]);
});
