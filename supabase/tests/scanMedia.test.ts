import { expect, it } from 'vitest';
import { isPublic, mayOpen } from '../functions/scan-media/addresses';
import { headOf } from '../functions/scan-media/markup';
import { describe, scan } from '../functions/scan-media/scan';

const NAMES: Record<string, string[]> = {
  'films.example': ['93.184.215.14', '2606:2800:21f:cb07::1'],
  'accounts.google.com': ['142.250.1.1'],
  'drive.google.com': ['142.250.1.3'],
  'drive.usercontent.google.com': ['142.250.1.4'],
  'www.youtube.com': ['142.250.1.2'],
  'inside.example': ['10.0.0.5'],
  'half.example': ['93.184.215.14', '::1'],
};

type Answer = Response | string;

/** The outside, where each address answers as given, and a text is where it leads. */
function outside(answers: Record<string, Answer>) {
  const asked: [string, RequestInit][] = [];
  return {
    asked,
    async fetch(url: string, init: RequestInit) {
      asked.push([url, init]);
      const answer = answers[url];
      if (answer === undefined) throw new Error('no such server');
      return typeof answer === 'string' ? new Response(null, { status: 302, headers: { location: answer } }) : answer;
    },
    async lookUp(name: string, type: 'A' | 'AAAA') {
      return (NAMES[name] ?? []).filter((address) => address.includes(':') === (type === 'AAAA'));
    },
  };
}

const of = (type: string, status = 200, body: BodyInit | null = '', more = {}) =>
  new Response(body, { status, headers: { ...(type && { 'content-type': type }), ...more } });
const at = 'https://films.example/a';
const signIn = 'https://accounts.google.com/x';

it.each([
  '0.1.2.3 10.0.0.1 100.64.0.1 127.0.0.1 169.254.169.254 172.31.255.255 192.168.1.1 198.19.0.1 224.0.0.1 255.255.255.255',
  ':: ::1 ::ffff:10.0.0.1 ::ffff:a00:1 64:ff9b::a00:1 fc00::1 fe80::1 ff02::1 2001::1 2001:db8::1 2002:a00:1::',
])('keeps the server out of its own network: %s', (addresses) => {
  expect(addresses.split(' ').filter(isPublic)).toEqual([]);
  expect(['93.184.215.14', '172.32.0.1', '100.128.0.1', '2606:2800::1', '2001:4860:4860::8888'].every(isPublic)).toBe(
    true,
  );
});

it.each([
  ['https://films.example/a', true],
  ['https://films.example./a', true],
  ['https://films.example:8443/a', false],
  ['https://ada:secret@films.example/a', false],
  ['http://films.example/a', false],
  ['https://inside.example', false],
  ['https://half.example', false],
  ['https://nowhere.example', false],
  ['https://database.internal', false],
  ['https://localhost', false],
  ['https://0x7f.1', false],
  ['https://2130706433', false],
  ['https://[::1]', false],
  ['https://[::ffff:93.184.215.14]', false],
])('may open %s: %s', async (url, may) => {
  // a name of the inside is refused whatever it leads to
  const { lookUp } = outside({});
  expect(
    await mayOpen(new URL(url), (name, type) => lookUp(name.replace('database.internal', 'films.example'), type)),
  ).toBe(may);
});

it.each<[string, Record<string, Answer>, object]>([
  [
    'a film',
    { [at]: of('video/mp4; x') },
    { ok: true, url: at, stream: 'file', media: 'video', source: 'films.example' },
  ],
  [
    'a film without a type',
    { [at]: of('application/octet-stream', 206, '', { 'content-disposition': 'attachment; filename="Up.mkv"' }) },
    { ok: true, stream: 'file', title: 'Up.mkv' },
  ],
  [
    'a film whose name is beyond ASCII',
    {
      [at]: of('video/mp4', 200, '', {
        'content-disposition': `attachment; filename="F_r Elise.mp4"; filename*=UTF-8''F%C3%BCr%20Elise.mp4`,
      }),
    },
    { ok: true, title: 'Für Elise.mp4' },
  ],
  [
    'a redirect to a film',
    { [at]: '/b', 'https://films.example/b': of('audio/mpeg') },
    { ok: true, url: at, media: 'audio' },
  ],
  [
    'a redirect to a playlist, which the phone knows by its ending',
    { [at]: '/b.m3u8', 'https://films.example/b.m3u8': of('application/vnd.apple.mpegurl') },
    { ok: true, url: 'https://films.example/b.m3u8', stream: 'hls' },
  ],
  [
    'a page',
    { [at]: of('text/html', 200, '<title>Films &amp; more</title><meta property="og:image" content="/a.jpg">') },
    { ok: false, page: true, title: 'Films & more', thumbnail: 'https://films.example/a.jpg', source: 'films.example' },
  ],
  [
    'a page that lets no server in',
    { [at]: of('text/html', 403, '<title>Robot?</title>') },
    { page: true, title: null },
  ],
  ['a picture', { [at]: of('image/png') }, { ok: false, message: expect.stringContaining('no video') }],
  ['nothing', { [at]: of('text/html', 404) }, { ok: false, message: expect.stringContaining('nothing') }],
  [
    'a page for those who sign in with Google',
    { [at]: signIn, [signIn]: of('text/html', 200, '<title>Sign in</title>') },
    { page: true, title: null, source: 'films.example' },
  ],
  ['a redirect inside', { [at]: 'https://inside.example/', 'https://inside.example/': of('video/mp4') }, { ok: false }],
  ['a redirect to another port', { [at]: 'https://films.example:444/' }, { ok: false }],
  ['a ring of redirects', { [at]: at }, { ok: false }],
  ['no server', {}, { ok: false, message: expect.stringContaining("couldn't open") }],
])('tells what is there: %s', async (_, answers, told) => {
  const world = outside(answers);
  const answer = await scan(at, world);
  expect(answer).toMatchObject(told);
  expect('page' in answer).toBe('page' in told);
  expect(world.asked.length).toBeLessThanOrEqual(6);
  expect(world.asked.filter(([url]) => !url.startsWith('https://films.example/') && !url.includes('google'))).toEqual(
    [],
  );
});

it.each(['https://drive.google.com/file/d/a/preview', 'https://drive.usercontent.google.com/download?id=a'])(
  'knows a private Drive file by where it leads: %s',
  async (file) => {
    const answer = await scan(file, outside({ [file]: signIn, [signIn]: of('text/html') }));
    expect(answer).toEqual({ ok: false, message: expect.stringContaining("isn't shared") });
  },
);

it('reads no more than it needs of an answer without an end', async () => {
  let sent = 0;
  const endless = new ReadableStream<Uint8Array>({
    pull(stream) {
      sent += 65_536;
      stream.enqueue(new TextEncoder().encode('<meta '.padEnd(65_536, '<meta x="')));
    },
  });
  const started = performance.now();
  expect(await scan(at, outside({ [at]: of('text/html', 200, endless) }))).toMatchObject({ page: true, title: null });
  expect(sent).toBeLessThan(1_000_000);
  for (const part of ['<meta "', '<title', "<meta a='", '&#x', 'a="', '<meta content=x ', 'a', 'a ']) {
    headOf(`<meta ${part.repeat(200_000)}>`);
  }
  expect(performance.now() - started).toBeLessThan(3_000);
});

it('asks what a video is called', async () => {
  const video = 'https://www.youtube.com/watch?v=abc-DEF_123';
  const asks = `https://www.youtube.com/oembed?format=json&url=${encodeURIComponent(video)}`;
  expect(
    await describe(video, outside({ [asks]: Response.json({ title: 'Up', thumbnail_url: 'https://i' }) })),
  ).toEqual({
    ok: true,
    describe: true,
    title: 'Up',
    thumbnail: 'https://i',
    source: 'YouTube',
  });
  expect(await describe(video, outside({ [asks]: new Response('Unauthorized', { status: 401 }) }))).toEqual({
    ok: false,
    describe: true,
  });
  expect(await describe('https://inside.example', outside({}))).toMatchObject({ ok: false });
});
