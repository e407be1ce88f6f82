/*
 * Answers visits to a single-page app from the folder it was built into. For each visit it chooses
 * between the stream of new builds, the frame page, a file and the app's page; null means that
 * nothing was found, and the caller decides what to say. The page is put together anew each time
 * because its config depends on the origin asked. Packed files are kept in one cache for the whole
 * module and checked against size and modification time, so a new build is noticed without a
 * restart.
 */
import { createHash } from 'node:crypto';
import { readFile, stat } from 'node:fs/promises';
import { extname, join } from 'node:path';
import { PassThrough } from 'node:stream';
import { chooseEncoding, compress, type Encoding } from './answers';
import { framePage, otherOrigin } from './framePage';
import type { Visit } from './gateway';
import type { Answer } from './http';
import { rangeOf } from './requests';

/** Without these two a page may not use shared memory, which SQLite in the browser needs. */
const ISOLATED = {
  'Cross-Origin-Opener-Policy': 'same-origin',
  'Cross-Origin-Embedder-Policy': 'credentialless',
};

/**
 * Keys are in lower case because the extension is lowered before the lookup. What is missing here
 * goes out as `application/octet-stream`, and with `nosniff` a browser won't run that as a script.
 */
const TYPES: Record<string, string> = {
  '.css': 'text/css; charset=utf-8',
  '.gif': 'image/gif',
  '.html': 'text/html; charset=utf-8',
  '.ico': 'image/x-icon',
  '.jpeg': 'image/jpeg',
  '.jpg': 'image/jpeg',
  '.js': 'text/javascript; charset=utf-8',
  '.json': 'application/json; charset=utf-8',
  '.m4a': 'audio/mp4',
  '.map': 'application/json; charset=utf-8',
  '.mjs': 'text/javascript; charset=utf-8',
  '.mp3': 'audio/mpeg',
  '.mp4': 'video/mp4',
  '.otf': 'font/otf',
  '.png': 'image/png',
  '.svg': 'image/svg+xml',
  '.ttf': 'font/ttf',
  '.txt': 'text/plain; charset=utf-8',
  '.wasm': 'application/wasm',
  '.wav': 'audio/wav',
  '.webm': 'video/webm',
  '.webmanifest': 'application/manifest+json',
  '.webp': 'image/webp',
  '.woff': 'font/woff',
  '.woff2': 'font/woff2',
};
/**
 * Matches the beginning of a type. Formats that are already compressed, such as JPEG, MP4 and
 * WOFF2, are left out, since packing gains little there.
 */
const PACKABLE = /^(text\/|font\/[ot]tf|image\/svg|application\/(json|wasm|manifest))/;

/** Calls the listener for every new build, or with what is wrong with the source. Answers the release. */
export type OnNewApp = (listener: (fault: string | null) => void) => () => void;

/**
 * Null reloads the page; any other fault is shown in a single note that later faults reuse. The
 * next good build reloads and so removes it.
 */
const FOLLOW = `<script>
  new EventSource('/').onmessage = ({ data }) => {
    const fault = JSON.parse(data);
    if (fault === null) return location.reload();
    const note = document.getElementById('fault') ?? document.body.appendChild(document.createElement('pre'));
    note.id = 'fault';
    note.textContent = fault;
    note.style = 'position:fixed;inset:0 0 auto;z-index:9;margin:0;padding:16px;background:#a8324a;color:#fff;white-space:pre-wrap';
  };
</script>`;

/** Packing several megabytes takes a while, so each file is packed once for each encoding. */
const packed = new Map<string, { version: string; content: Promise<Buffer> }>();

/**
 * The promise is stored before the work is done, so visits at the same time share one packing. A
 * new version replaces the old entry under the same key.
 */
function pack(file: string, version: string, encoding: Encoding): Promise<Buffer> {
  const key = `${encoding} ${file}`;
  const known = packed.get(key);
  if (known?.version === version) return known.content;
  const content = readFile(file).then((plain) => compress(plain, encoding));
  packed.set(key, { version, content });
  // A failure is forgotten so that the next visit tries again; the present caller still gets the
  // rejection.
  content.catch(() => packed.delete(key));
  return content;
}

/** The app as it was built into a folder. It is a single page: its routes have no files. */
export function createBuiltApp(folder: string, anonKey: string, onNewApp?: OnNewApp) {
  async function page({ headers, origin }: Visit): Promise<Answer | null> {
    const html = await readFile(join(folder, 'index.html'), 'utf8').catch(() => null);
    if (html === null) return null;
    // As undefined the field is left out of the JSON; null would be written.
    const playerOrigin = otherOrigin(origin) ?? undefined;
    const facts = { supabaseUrl: origin, supabaseAnonKey: anonKey, playerOrigin };
    const config = JSON.stringify(facts).replaceAll('<', '\\u003c');
    // The replacement is a function because in a plain string sequences like `$&` would be
    // expanded, which would spoil a config that contains them.
    const body = html.replace(
      '</head>',
      () => `<script type="application/json" id="velmora-config">${config}</script>${onNewApp ? FOLLOW : ''}</head>`,
    );
    // Hashed after the config is in, so another origin or key gives another ETag.
    const etag = `"${createHash('sha1').update(body).digest('base64url')}"`;
    const about = { ...ISOLATED, 'Cache-Control': 'no-cache', ETag: etag };
    if (headers['if-none-match'] === etag) return { status: 304, headers: about };
    return { status: 200, headers: { ...about, 'Content-Type': 'text/html; charset=utf-8' }, body };
  }

  async function asset({ path, headers }: Visit): Promise<Answer | null> {
    // Joined to the folder, `..` or a separator within one part could lead out of it, so such
    // paths find nothing.
    if (path.some((part) => part === '..' || /[/\\]/.test(part))) return null;
    const file = join(folder, ...path);
    const found = await stat(file).catch(() => null);
    if (!found?.isFile()) return null;
    const type = TYPES[extname(file).toLowerCase()] ?? 'application/octet-stream';
    // Size and time in base 36: 2,300 bytes begin the version with `1rw`.
    const version = `${found.size.toString(36)}-${Math.floor(found.mtimeMs).toString(36)}`;
    const encoding = found.size > 1_000 && PACKABLE.test(type) ? chooseEncoding(headers['accept-encoding']) : null;
    // The packed bytes differ from the plain ones, so each encoding needs its own ETag.
    const etag = `"${version}${encoding ? `-${encoding}` : ''}"`;
    const about: Record<string, string> = {
      ...ISOLATED,
      'X-Content-Type-Options': 'nosniff',
      // The names in this folder have fingerprints, so none ever gets other content.
      'Cache-Control': path[0] === 'assets' ? 'public, max-age=31536000, immutable' : 'no-cache',
      ETag: etag,
      ...(PACKABLE.test(type) && { Vary: 'Accept-Encoding' }),
    };
    if (headers['if-none-match'] === etag) return { status: 304, headers: about };
    about['Content-Type'] = type;
    if (encoding) {
      return {
        status: 200,
        headers: { ...about, 'Content-Encoding': encoding },
        body: await pack(file, version, encoding),
      };
    }
    // Only plain content is given in parts; a packed answer above ignores the range.
    return partOf(await readFile(file), headers.range, about);
  }

  /** An event for every new build, for as long as the page stands. */
  function newBuilds(follow: OnNewApp): Answer {
    const body = new PassThrough();
    body.write(':\n\n'); // or the page goes on waiting for an answer
    // `follow` subscribes at once and returns the release, which runs when the stream closes.
    // Otherwise every page that was left would keep a listener.
    body.once(
      'close',
      follow((fault) => body.write(`data: ${JSON.stringify(fault)}\n\n`)),
    );
    return { status: 200, headers: { 'Content-Type': 'text/event-stream', 'Cache-Control': 'no-store' }, body };
  }

  return async function visit(asked: Visit): Promise<Answer | null> {
    // Has to come first: the script in the page opens its stream at `/`, which would otherwise
    // give the page itself.
    if (onNewApp && asked.headers.accept === 'text/event-stream') return newBuilds(onNewApp);
    const last = asked.path.at(-1) ?? '';
    if (last === 'frame' && asked.path.length === 1) return framePage(asked.origin);
    if (last === '' || last === 'index.html') return page(asked);
    // A name with an extension is meant as a file, so a missing one gives null. Other paths, like
    // `room/42/info`, end at the page if no file or folder fits.
    if (extname(last) !== '') return asset(asked);
    return (await asset(asked)) ?? (await asset({ ...asked, path: [...asked.path, 'index.html'] })) ?? page(asked);
  };
}

/** All of a file, or the part that is asked for: players jump only where they can ask for parts. */
function partOf(content: Buffer, range: string | undefined, about: Record<string, string>): Answer {
  const headers = { ...about, 'Accept-Ranges': 'bytes' };
  const asked = rangeOf(range, content.length);
  // No range, or one that can't be used, brings the whole file.
  if (!asked) return { status: 200, headers, body: content };
  if (asked === 'beyond') {
    return { status: 416, headers: { ...headers, 'Content-Range': `bytes */${content.length}` } };
  }
  // `last` is included, hence the + 1: `bytes=2-4` takes `subarray(2, 5)`, three bytes.
  const { first, last } = asked;
  return {
    status: 206,
    headers: { ...headers, 'Content-Range': `bytes ${first}-${last}/${content.length}` },
    body: content.subarray(first, last + 1),
  };
}
