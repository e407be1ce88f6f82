/*
 * Writes an `Answer` to a Node response in one of three ways: a stream is piped through, an empty
 * body just ends the response, and anything else is sent whole with its length. Headers are staged
 * first, because the later steps read them to settle type and encoding.
 */
import type { IncomingMessage, ServerResponse } from 'node:http';
import { Readable } from 'node:stream';
import { pipeline } from 'node:stream/promises';
import { promisify } from 'node:util';
import { brotliCompress, constants, gzip } from 'node:zlib';
import type { Answer } from './http';

const asGzip = promisify(gzip);
const asBrotli = promisify(brotliCompress);

export type Encoding = 'br' | 'gzip';

/** Sends an answer: small ones in one write, long text compressed for callers on other machines. */
export async function send(request: IncomingMessage, response: ServerResponse, answer: Answer): Promise<void> {
  const { status, headers = {}, body } = answer;
  for (const [name, value] of Object.entries(headers)) response.setHeader(name, value);
  const bodiless = status === 204 || status === 304;
  if (body instanceof Readable) {
    if (!bodiless && request.method !== 'HEAD') {
      // If reading the body fails, `pipeline` destroys the response with that error, which sets
      // `errored`.
      return pipeline(body, response.writeHead(status)).catch((error: unknown) => {
        if (response.errored) throw error; // otherwise the caller has hung up
      });
    }
    // Nobody will read this stream, so it is destroyed to let go of whatever it holds open.
    body.destroy();
    response.writeHead(status).end();
    return;
  }
  if (bodiless || body === undefined || body === null) {
    // HTTP forbids a length on a 204, and on a 304 it would describe the body that the caller
    // already has.
    if (!bodiless) response.setHeader('Content-Length', 0);
    response.writeHead(status).end();
    return;
  }
  // Null was dealt with above; here it would count as an object too.
  const json = typeof body === 'object' && !Buffer.isBuffer(body);
  let content = json ? JSON.stringify(body) : body;
  if (!response.hasHeader('Content-Type')) {
    response.setHeader('Content-Type', json ? 'application/json; charset=utf-8' : 'text/plain; charset=utf-8');
  }
  if (content.length > 2_000 && !isNear(request) && isText(response.getHeader('Content-Type'))) {
    const encoding = response.hasHeader('Content-Encoding') ? null : chooseEncoding(request.headers['accept-encoding']);
    // Added even when nothing gets compressed: a shared cache must know that the answer depends on
    // this header, or it could hand brotli to a caller that can't read it.
    response.appendHeader('Vary', 'Accept-Encoding');
    if (encoding !== null) {
      content = await compress(content, encoding);
      response.setHeader('Content-Encoding', encoding);
    }
  }
  // Counted in bytes after compression, as "é" is one character but two bytes.
  response.setHeader('Content-Length', Buffer.byteLength(content));
  response.writeHead(status).end(content);
}

/** The better of the encodings that a caller takes. */
export function chooseEncoding(accepted = ''): Encoding | null {
  // Entries with a weight of zero are refusals and drop out; other weights are ignored. `gzip,
  // br;q=0` gives gzip, `br;q=0.1, gzip` gives brotli, and a missing header gives null.
  const taken = new Set(
    accepted
      .split(',')
      .filter((part) => !/;\s*q=0(\.0*)?\s*$/.test(part))
      .map((part) => part.split(';')[0]?.trim().toLowerCase()),
  );
  return taken.has('br') ? 'br' : taken.has('gzip') ? 'gzip' : null;
}

export function compress(content: Buffer | string, encoding: Encoding): Promise<Buffer> {
  // Brotli's default quality is 11, far too slow for packing each answer as it is sent.
  return encoding === 'br'
    ? asBrotli(content, { params: { [constants.BROTLI_PARAM_QUALITY]: 5 } })
    : asGzip(content, { level: 6 });
}

/** Inside one machine a copy is faster than packing and unpacking. */
const isNear = ({ socket }: IncomingMessage) => /^(::ffff:)?127\.|^::1$/.test(socket.remoteAddress ?? '');

const isText = (type: unknown) => /^text\/|json|javascript|xml/.test(String(type));
