import type { Answer, Call } from '../http';
import { rangeOf } from '../requests';
import type { Files } from './files';
import type { StoredObject } from './objects';
import { noObject, refusal } from './refusals';

/** The bytes of an object, or the part of them that was asked for. Null when they were replaced since it was read. */
export async function serve(files: Files, call: Call, object: StoredObject): Promise<Answer | null> {
  const { version, metadata } = object;
  if (!version || !metadata) throw noObject();
  const etag = `"${version}"`;
  const headers: Record<string, string> = {
    ...typeHeaders(metadata.mimetype),
    'Cache-Control': metadata.cacheControl,
    ETag: etag,
    'Last-Modified': new Date(object.updated_at).toUTCString(),
    'Accept-Ranges': 'bytes',
  };
  const download = call.query.get('download');
  if (download !== null) headers['Content-Disposition'] = attachment(download);

  const known = call.headers['if-none-match']?.split(',').map((tag) => tag.trim().replace(/^W\//, ''));
  if (known?.some((tag) => tag === etag || tag === '*')) return { status: 304, headers };

  const sameFile = [undefined, etag, headers['Last-Modified']].includes(call.headers['if-range']?.toString());
  const range = sameFile ? rangeOf(call.headers.range, metadata.size) : null;
  if (range === 'beyond') {
    const { body } = refusal(416, 'InvalidRange', 'The requested range is not satisfiable');
    return { status: 416, headers: { 'Content-Range': `bytes */${metadata.size}` }, body };
  }
  const { first, last } = range ?? { first: 0, last: metadata.size - 1 };
  headers['Content-Length'] = String(last - first + 1);
  if (range) headers['Content-Range'] = `bytes ${first}-${last}/${metadata.size}`;
  const status = range ? 206 : 200;
  if (metadata.size === 0) return { status, headers };
  const file = await files.open(version);
  return file && { status, headers, body: file.createReadStream({ start: first, end: last }) };
}

const RUNS_IN_A_PAGE = /html|script|[/+]xml$|^text\/xsl|^multipart\/|^message\//;

/**
 * The app is served from this origin too, so nothing that somebody uploaded may run here: pages and scripts go out as
 * plain text, and a drawing, which may hold scripts, as one that can't run them.
 */
export function typeHeaders(stored: string): Record<string, string> {
  // Browsers read a list of types as its last one, so only a single well-formed type is passed on.
  const type = /^[\w.+-]+\/[\w.+-]+(\s*;\s*[\w-]+=("[\w .:/-]*"|[\w.:/-]+))*$/.test(stored) ? stored : '';
  const name = type.split(';', 1)[0]?.trim().toLowerCase() ?? '';
  const headers = { 'Content-Type': type || 'application/octet-stream', 'X-Content-Type-Options': 'nosniff' };
  if (name === 'image/svg+xml') {
    return { ...headers, 'Content-Security-Policy': "default-src 'none'; style-src 'unsafe-inline'; sandbox" };
  }
  return RUNS_IN_A_PAGE.test(name) ? { ...headers, 'Content-Type': 'text/plain; charset=utf-8' } : headers;
}

function attachment(given: string) {
  if (given === '') return 'attachment';
  let name = given;
  try {
    name = decodeURIComponent(given); // the client encodes the name twice
  } catch {
    // a bare percent sign: it was not
  }
  const encoded = encodeURIComponent(name).replace(/['()*]/g, (c) => `%${c.charCodeAt(0).toString(16).toUpperCase()}`);
  return `attachment; filename*=UTF-8''${encoded}`;
}
