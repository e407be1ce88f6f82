import type { IncomingMessage } from 'node:http';
import { PassThrough, type Readable } from 'node:stream';
import { Refusal, type Call } from './http';

/** What a request asks for: its path, decoded segment by segment, and its query. */
export type Target = { path: string[]; query: URLSearchParams };

/** `fault` is why no service can read the address. The app opens for it all the same: people follow broken links. */
export function readTarget(address = '/'): Target & { fault: string | null } {
  const relative = address.replace(/^https?:\/\/[^/?]*/i, ''); // a proxy may ask with the whole address
  const mark = relative.indexOf('?');
  const segments = (mark < 0 ? relative : relative.slice(0, mark)).split('/').filter(Boolean);
  const query = new URLSearchParams(mark < 0 ? '' : relative.slice(mark + 1));
  if (/%00/.test(relative)) return { path: segments, query, fault: 'The address holds a null character.' };
  try {
    return { path: segments.map(decodeURIComponent), query, fault: null };
  } catch {
    return { path: segments, query, fault: 'The address is not properly percent-encoded.' };
  }
}

/** The address that the caller used, without a slash at the end; `own` when it tells none. */
export function originOf({ headers }: IncomingMessage, own: string): string {
  if (headers.host === undefined) return own;
  const origin = `${headers['x-forwarded-proto'] === 'https' ? 'https' : 'http'}://${headers.host}`;
  if (/^([\w.-]+|\[[\da-f:.]+\])(:\d+)?$/i.test(headers.host) && URL.canParse(origin)) return origin;
  throw new Refusal({ status: 400, body: { message: 'The header Host names no host.' } });
}

/**
 * The part of a file that a header `Range` asks for. Both ends count. `null` is the whole file, which also answers every
 * range that is not a single one.
 */
export function rangeOf(header: string | undefined, size: number) {
  const [, from, to] = /^bytes=(\d*)-(\d*)$/.exec(header?.trim() ?? '') ?? [];
  if (from === undefined || to === undefined || (from === '' && to === '')) return null;
  const first = from === '' ? Math.max(size - Number(to), 0) : Number(from);
  const last = from === '' || to === '' ? size - 1 : Math.min(Number(to), size - 1);
  if (from !== '' && to !== '' && Number(to) < first) return null;
  return first > last ? 'beyond' : { first, last };
}

const LONGEST_BODY = 10 * 1024 * 1024;

/** The ways to a request's body, as the services are given them. */
export function bodyOf(request: IncomingMessage): Pick<Call, 'stream' | 'bytes' | 'json'> {
  let stream: Readable | undefined;
  let whole: Promise<Buffer> | undefined;
  const bytes = (limit = LONGEST_BODY) => (whole ??= readWhole(request, limit));
  return {
    get stream() {
      return (stream ??= detached(request));
    },
    bytes,
    async json() {
      const text = (await bytes()).toString();
      if (text.trim() === '') return undefined;
      try {
        return JSON.parse(text) as unknown;
      } catch {
        throw new Refusal({ status: 400, body: { message: 'The body is not valid JSON.' } });
      }
    },
  };
}

/**
 * The body as a stream of its own. A service that gives up on it closes this one and not the line, so that the caller
 * still hears why.
 */
function detached(request: IncomingMessage): Readable {
  const body = new PassThrough().on('error', () => {}); // whoever reads it is told as well
  onHangUp(request, (refusal) => body.destroy(refusal));
  // The rest is read for nobody. Letting go comes first, because it makes the request pause.
  body.once('close', () => request.unpipe(body).resume());
  return request.pipe(body);
}

function readWhole(request: IncomingMessage, limit: number): Promise<Buffer> {
  const tooLong = new Refusal({ status: 413, body: { message: `The body is longer than ${limit} bytes.` } });
  return new Promise((resolve, reject) => {
    const parts: Buffer[] = [];
    let length = 0;
    if (Number(request.headers['content-length']) > limit) return reject(tooLong);
    const take = (part: Buffer) => {
      length += part.length;
      if (length <= limit) return parts.push(part);
      // The rest is still read, for nobody: a caller that is cut off while it sends never sees its answer.
      request.off('data', take).resume();
      parts.length = 0;
      reject(tooLong);
    };
    request.on('data', take);
    request.once('end', () => resolve(Buffer.concat(parts)));
    onHangUp(request, reject);
  });
}

/** Also tells when the caller was gone before anybody asked for its body. It ends the request like any other refusal. */
function onHangUp(request: IncomingMessage, tell: (refusal: Refusal) => void) {
  const refusal = new Refusal({ status: 400, body: { message: 'The caller hung up.' } });
  if (request.destroyed) tell(refusal);
  else request.once('error', () => tell(refusal));
}
