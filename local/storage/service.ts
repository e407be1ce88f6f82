/*
 * Answers the storage addresses: it picks a branch from the method and the first words of the
 * path, settles as whom the database is asked, and leaves rows to `objects` and bytes to `files`.
 * Plain addresses act as the caller, so policies decide. Public and signed ones act as the
 * service, after the bucket or the token has been checked. Errors thrown on the way pass through
 * `handle`, which puts those of Postgres into the service's words.
 */
import { randomUUID } from 'node:crypto';
import { join } from 'node:path';
import { SERVICE, type Caller } from '../database/caller';
import type { Answer, Call } from '../http';
import type { Ground, Service } from '../service';
import { readBody, readLifetime, readListing, readNames } from './bodies';
import { serve } from './downloads';
import { createFiles } from './files';
import * as objects from './objects';
import { inServiceWords, noBucket, noObject, refusal } from './refusals';
import { FAULTS, sign, verify } from './signatures';
import { assertKey, upload } from './uploads';

const UPLOAD_LIFETIME = 2 * 3600;

/** First words of an address under `/object` that are no bucket. */
const WORDS = ['sign', 'upload', 'public', 'authenticated', 'info', 'list'];

export function createStorage(ground: Ground): Service {
  const { db, secret } = ground;
  const files = createFiles(db, join(ground.folder, 'storage'));
  // Null when the token names no user, as with a bare key.
  const ownerOf = ({ claims }: Caller) => (typeof claims.sub === 'string' ? claims.sub : null);

  async function route(call: Call): Promise<Answer> {
    const [area, ...path] = call.path;
    const verb = call.method === 'HEAD' ? 'GET' : call.method;
    if (area === 'bucket' && verb === 'GET' && path.length < 2) return readBuckets(call, path[0]);
    if (area !== 'object') return noRoute(call);
    // The word is taken off, so that `path` then begins with the bucket: `GET
    // /object/public/media/a.jpg` gives the case `GET public` and `media`, `a.jpg`. Without such a
    // word the first part is the bucket itself.
    const word = WORDS.includes(path[0] ?? '') ? path.shift() : undefined;
    switch (word ? `${verb} ${word}` : verb) {
      case 'GET':
      case 'GET authenticated':
        return download(call, placeOf(path), call.caller);
      case 'GET public':
        return download(call, await publicPlace(path), SERVICE);
      case 'GET sign': {
        const place = placeOf(path);
        // Has to come before the download, which reads as the service and so asks no policy.
        verify('read', `${place.bucket}/${place.name}`, call.query.get('token'), secret);
        return download(call, place, SERVICE);
      }
      case 'GET info':
        // Here a second word may follow, which has to go before the rest can be read as a place.
        if (path[0] === 'public') return describe(await publicPlace(path.slice(1)), SERVICE);
        return describe(placeOf(path[0] === 'authenticated' ? path.slice(1) : path), call.caller);
      case 'POST':
      case 'PUT': {
        const upsert = verb === 'PUT' || call.headers['x-upsert'] === 'true';
        const wanted = { ...placeOf(path), upsert, owner: ownerOf(call.caller), as: call.caller };
        return { status: 200, body: await upload(ground, files, call, wanted) };
      }
      case 'POST upload':
        // The order matters: `shift` takes `sign` off before `placeOf` reads the same array.
        return path.shift() === 'sign' ? signUpload(call, placeOf(path)) : noRoute(call);
      case 'PUT upload': {
        if (path.shift() !== 'sign') return noRoute(call);
        const place = placeOf(path);
        const grant = verify('upload', `${place.bucket}/${place.name}`, call.query.get('token'), secret);
        // The right to store was tried when the address was signed. The sender may have no
        // session, so owner and upsert come from the grant, not from this request.
        const as: Caller = { role: 'service_role', claims: { role: 'service_role', sub: grant.owner } };
        const stored = await upload(ground, files, call, { ...place, upsert: grant.upsert, owner: grant.owner, as });
        return { status: 200, body: stored };
      }
      case 'POST sign':
        // `sign/media/a.jpg` names one object; `sign/media` alone expects the names in the body.
        return path.length > 1 ? signOne(call, placeOf(path)) : signMany(call, path[0] ?? '');
      case 'POST list':
        return {
          status: 200,
          body: await objects.listObjects(db, call.caller, path[0] ?? '', await readListing(call)),
        };
      case 'DELETE':
        return remove(call, path);
      default:
        return noRoute(call);
    }
  }

  async function readBuckets({ caller }: Call, id?: string): Promise<Answer> {
    const buckets = await objects.readBuckets(db, caller, id ?? null);
    // A bucket hidden by a policy looks the same as one that doesn't exist.
    if (id !== undefined && !buckets[0]) throw noBucket();
    return { status: 200, body: id === undefined ? buckets : (buckets[0] as object) };
  }

  // A private bucket is answered like a missing one, so the address doesn't tell that it exists.
  async function publicPlace(path: string[]) {
    const place = placeOf(path);
    if (!(await objects.findBucket(db, place.bucket)).public) throw noBucket();
    return place;
  }

  // Row and bytes are read one after the other, so a replacement can come between them. The limit
  // of three keeps a row whose file is missing for good from being read forever.
  async function download(call: Call, { bucket, name }: objects.Place, reader: Caller): Promise<Answer> {
    for (let tries = 0; tries < 3; tries++) {
      const answer = await serve(files, call, await objects.findObject(db, reader, bucket, name));
      if (answer) return answer; // otherwise the object was replaced a moment ago: read its row again
    }
    throw noObject();
  }

  async function describe({ bucket, name }: objects.Place, reader: Caller): Promise<Answer> {
    const object = await objects.findObject(db, reader, bucket, name);
    const body = {
      id: object.id,
      name: object.name,
      version: object.version,
      bucket_id: object.bucket_id,
      size: object.metadata?.size,
      content_type: object.metadata?.mimetype,
      cache_control: object.metadata?.cacheControl,
      etag: object.version && `"${object.version}"`,
      metadata: object.user_metadata,
      last_modified: object.updated_at,
      created_at: object.created_at,
    };
    return { status: 200, body };
  }

  // The token holds the same `bucket/name` that the address spells out, because `verify` compares
  // the two.
  const readAddress = (url: string, lifetime: number) =>
    `/object/sign/${url}?token=${sign({ kind: 'read', url }, lifetime, secret)}`;

  async function signOne(call: Call, { bucket, name }: objects.Place): Promise<Answer> {
    const lifetime = readLifetime(await readBody(call));
    // The row isn't used: this throws when the caller may not read the object.
    await objects.findObject(db, call.caller, bucket, name);
    return { status: 200, body: { signedURL: readAddress(`${bucket}/${name}`, lifetime) } };
  }

  async function signMany(call: Call, bucket: string): Promise<Answer> {
    const body = await readBody(call);
    const [lifetime, paths] = [readLifetime(body), readNames(body, 'paths')];
    const found = new Set((await objects.findObjects(db, call.caller, bucket, paths)).map((object) => object.name));
    // Goes by the names asked for, so the answers keep their order, and one missing object doesn't
    // spoil the others.
    const signed = paths.map((path) =>
      found.has(path)
        ? { error: null, path, signedURL: readAddress(`${bucket}/${path}`, lifetime) }
        : { error: 'Either the object does not exist or you do not have access to it', path, signedURL: null },
    );
    return { status: 200, body: signed };
  }

  async function signUpload(call: Call, { bucket, name }: objects.Place): Promise<Answer> {
    assertKey(name);
    const upsert = call.headers['x-upsert'] === 'true';
    const owner = ownerOf(call.caller);
    const object = { bucket, name, owner, version: randomUUID(), metadata: null, userMetadata: null };
    // Tries the insert and rolls it back, so that a refusal comes now and not after the sender has
    // begun. The version made above names no file.
    await objects.assertMayPut(db, call.caller, object, upsert);
    const url = `${bucket}/${name}`;
    const token = sign({ kind: 'upload', url, owner, upsert }, UPLOAD_LIFETIME, secret);
    return { status: 200, body: { url: `/object/upload/sign/${url}?token=${token}`, token } };
  }

  async function remove(call: Call, path: string[]): Promise<Answer> {
    // `DELETE /object/media/a.txt` removes one object and answers 404 when nothing went; `DELETE
    // /object/media` takes names from the body and answers just those removed.
    const one = path.length > 1 ? placeOf(path) : null;
    const names = one ? [one.name] : readNames(await readBody(call), 'prefixes');
    const removed = await objects.removeObjects(db, call.caller, path[0] ?? '', names);
    // After the rows, because a file may go only when no row names it.
    await files.sweep();
    if (one && removed.length === 0) throw noObject();
    return { status: 200, body: one ? { message: 'Successfully deleted' } : removed };
  }

  return {
    async handle(call) {
      try {
        return await route(call);
      } catch (error) {
        throw inServiceWords(error);
      }
    },
    badToken: (fault) => refusal(403, 'Unauthorized', FAULTS[fault]),
    // True for addresses that bring their own proof, a signed token or a public bucket. It has to
    // agree with the branches of `route` that don't act as the caller.
    open({ method, path: [area, word, next] }) {
      if (area !== 'object') return false;
      if (method === 'PUT') return word === 'upload' && next === 'sign';
      const reads = method === 'GET' || method === 'HEAD';
      return reads && (word === 'sign' || word === 'public' || (word === 'info' && next === 'public'));
    },
    start: () => files.sweep({ atStart: true }),
  };
}

/**
 * A true HTTP 404, unlike the refusals, which send 400 and keep the 404 in the body.
 */
const noRoute = ({ method, path }: Call): Answer => ({
  status: 404,
  body: { statusCode: '404', error: 'Not Found', message: `Route ${method}:/${path.join('/')} not found` },
});

/**
 * `media`, `a`, `b.jpg` becomes bucket `media` and name `a/b.jpg`. A bucket without a name is no
 * place and throws.
 */
function placeOf([bucket = '', ...name]: string[]): objects.Place {
  if (name.length === 0) throw noObject();
  return { bucket, name: name.join('/') };
}
