/*
 * Takes the body of a request into a file under a new version id and records it as an object in
 * the database. `store` settles the key, the bucket and the caller's right to write before any
 * byte is read, then hands `files.add` one callback that receives the bytes and one that writes
 * the row. A raw body and a form go different ways but meet in the same `keep`, which checks the
 * type and fills the file up to the limit. Both yield an `Arrived`, from which the row's metadata
 * is built.
 */
import { randomUUID } from 'node:crypto';
import { asCaller, type Caller } from '../database/caller';
import type { Call } from '../http';
import type { Ground } from '../service';
import type { Settings } from '../settings';
import { fillFile, type Files } from './files';
import { readParts, readText } from './multipart';
import { assertMayPut, findBucket, putObject, type Bucket, type NewObject, type Place } from './objects';
import { badKey, badRequest, tooLarge, wrongType } from './refusals';

type Wanted = Place & { upsert: boolean; owner: string | null; as: Caller };
type Arrived = { type: string; size: number; cacheControl: string | null; userMetadata: object | null };
type Keep = (type: string, bytes: AsyncIterable<Buffer>) => Promise<number>;

const MAX_FIELD = 1 << 20;
const MAX_FIELDS = 10;

/** Takes in the body of a request as one object, all of it or nothing. */
export async function upload(ground: Ground, files: Files, call: Call, wanted: Wanted) {
  // Taken before anything is waited for: the end of a caller that hangs up by then would never be heard of.
  const body = call.stream.on('error', () => {}); // whoever reads it is told as well
  try {
    return await store(ground, files, call, wanted);
  } finally {
    body.destroy(); // after a refusal nobody reads the rest
  }
}

async function store({ db, settings }: Ground, files: Files, call: Call, wanted: Wanted) {
  assertKey(wanted.name);
  const bucket = await findBucket(db, wanted.bucket);
  const version = randomUUID();
  const object: NewObject = { ...wanted, version, metadata: null, userMetadata: null };
  // Asked before the body is read, so a caller without the right costs no disk. Type, size and
  // metadata are still unknown here and stand as null.
  await assertMayPut(db, wanted.as, object, wanted.upsert);

  let id = '';
  await files.add(
    version,
    (path) => receive(call, bucket, sizeLimit(bucket, settings), path),
    async ({ userMetadata, ...arrived }) => {
      const complete = { ...object, userMetadata, metadata: metadataOf(version, arrived) };
      // The row is written as the caller, not as the service, so the database judges the write by
      // the caller's own rights.
      id = await asCaller(db, wanted.as, (tx) => putObject(tx, complete, wanted.upsert));
    },
  );
  if (wanted.upsert) await files.sweep();
  return { Id: id, Key: `${wanted.bucket}/${wanted.name}` };
}

/** The client sends bytes as they are, and what a page holds as a file in a form. */
async function receive({ headers, stream }: Call, bucket: Bucket, limit: number, path: string): Promise<Arrived> {
  // The type is checked before the file is filled, so a refused type writes nothing.
  const keep: Keep = (type, bytes) => {
    assertType(bucket, type);
    return fillFile(path, bytes, limit);
  };
  const type = headers['content-type'] ?? 'application/octet-stream';
  const boundary = /^multipart\/form-data;.*boundary=(?:"([^"]+)"|([^;\s]+))/i.exec(type);
  if (boundary) return receiveForm(readParts(stream, boundary[1] ?? boundary[2] ?? ''), keep);
  // This spares reading a body that declares itself too large. Without the header the comparison
  // is with NaN and lets it pass, so `fillFile` gets the limit as well. A form skips this check
  // because its length counts the fields and boundaries too.
  if (Number(headers['content-length']) > limit) throw tooLarge();
  const metadata = headers['x-metadata'];
  return {
    type,
    size: await keep(type, stream),
    cacheControl: headers['cache-control'] ?? null,
    userMetadata: typeof metadata === 'string' ? readMetadata(Buffer.from(metadata, 'base64').toString()) : null,
  };
}

async function receiveForm(parts: ReturnType<typeof readParts>, keep: Keep): Promise<Arrived> {
  const fields = new Map<string, string>();
  let file: { type: string; size: number } | null = null;
  for await (const part of parts) {
    if (fields.size > MAX_FIELDS) throw badRequest('The form holds too many fields'); // they are kept in memory
    // A part without a name goes on as the file even when `isFile` is false.
    if (!part.isFile && part.name !== '') fields.set(part.name, await readText(part.bytes, MAX_FIELD));
    else if (file) throw badRequest('Only one file can be uploaded at a time');
    else file = { type: part.type, size: await keep(part.type, part.bytes) };
  }
  if (!file) throw badRequest('The form holds no file');
  // Read after the loop, since fields may come before or after the file. A `cacheControl` of 3600
  // becomes `max-age=3600`.
  const [seconds, metadata] = [fields.get('cacheControl'), fields.get('metadata')];
  return {
    ...file,
    cacheControl: seconds ? `max-age=${seconds}` : null,
    userMetadata: metadata === undefined ? null : readMetadata(metadata),
  };
}

function readMetadata(text: string): object {
  try {
    const value: unknown = JSON.parse(text);
    // Arrays pass too, but null needs its own test because its typeof is 'object'.
    if (typeof value === 'object' && value !== null) return value;
  } catch {
    // refused below, like every other value that is no object
  }
  throw badRequest('metadata must be an object');
}

function metadataOf(version: string, { type, size, cacheControl }: Omit<Arrived, 'userMetadata'>) {
  return {
    eTag: `"${version}"`,
    size,
    mimetype: type,
    cacheControl: cacheControl && /^[\w=, -]+$/.test(cacheControl) ? cacheControl : 'no-cache',
    lastModified: new Date().toISOString(),
    contentLength: size,
    httpStatusCode: 200,
  };
}

/** The service takes only names that every store and every address can carry. */
export function assertKey(name: string) {
  // `\w` is ASCII only here, so `é` is refused, and the `+` refuses an empty name.
  if (!/^[\w/!\-.*'() &$@=;:+,?]+$/.test(name) || name.length > 1024) throw badKey(name);
}

function assertType({ allowed_mime_types: allowed }: Bucket, type: string) {
  // `Text/Plain; charset=utf-8` is compared as `text/plain`.
  const given = type.split(';', 1)[0]?.trim().toLowerCase() ?? '';
  const fits = (pattern: string) =>
    pattern === '*/*' || pattern === given || (pattern.endsWith('/*') && given.startsWith(pattern.slice(0, -1)));
  // A bucket with no list, or an empty one, takes every type.
  if (allowed?.length && !allowed.some((pattern) => fits(pattern.toLowerCase()))) throw wrongType(type);
}

function sizeLimit({ file_size_limit: own }: Bucket, settings: Settings) {
  // Null means no limit of the bucket's own; `Number(null)` would be 0 and refuse everything. The
  // smaller limit wins.
  return Math.min(own === null ? Infinity : Number(own), settings.storage.maxFileSize);
}
