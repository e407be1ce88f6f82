/*
 * Drives the storage service through the Supabase client, and with bare requests where the client
 * would hide a header, a status or a broken body. One host, its database and its folder serve the
 * whole run, and objects stay behind from test to test. That is why tests compare the folder with
 * how it was before, use names of their own or bring in a new person. Several look at the folder
 * on disk as well as at the answers, since rows and bytes have to come and go together.
 */
import { randomUUID } from 'node:crypto';
import { readdir, writeFile } from 'node:fs/promises';
import { request } from 'node:http';
import { join } from 'node:path';
import { afterAll, beforeAll, describe, expect, it } from 'vitest';
import { typeHeaders } from './downloads';
import { createFiles } from './files';
import { createStorage } from './service';
import { sign } from './signatures';
import { hostServices, type Host } from '../kit';

let host: Host;
let anna: ReturnType<Host['person']>;
let ben: ReturnType<Host['person']>;

/** Everybody has a folder of their own; the friends read all folders; only `notes` may be changed. */
const policies = (friends: string[]) => `
  insert into storage.buckets (id, name, file_size_limit, allowed_mime_types) values
    ('media', 'media', 52428800, null), ('small', 'small', 1000, '{image/*}'), ('notes', 'notes', null, null);
  insert into storage.buckets (id, name, public) values ('open', 'open', true);
  create policy own_read on storage.objects for select to authenticated using (
    (storage.foldername(name))[1] = (select auth.uid())::text or (select auth.uid()) = any ('{${friends.join()}}'));
  create policy own_add on storage.objects for insert to authenticated
    with check ((storage.foldername(name))[1] = (select auth.uid())::text);
  create policy own_remove on storage.objects for delete to authenticated
    using ((storage.foldername(name))[1] = (select auth.uid())::text);
  create policy own_change on storage.objects for update to authenticated
    using (bucket_id = 'notes' and (storage.foldername(name))[1] = (select auth.uid())::text);`;

beforeAll(async () => {
  host = await hostServices((ground) => ({ 'storage/v1': createStorage(ground) }));
  [anna, ben] = [host.person(), host.person()];
  // The policies name both friends by id, so the two have to exist before this runs.
  await host.ground.db.exec(policies([anna.id, ben.id]));
});
afterAll(() => host.close());

/**
 * Takes anything that holds a client, so that a sender without a session fits as well as a person.
 */
const media = ({ client }: { client: ReturnType<Host['clientOf']> }) => client.storage.from('media');
/**
 * The names are versions, not object names, so tests can count or compare them but not look for a
 * path.
 */
const filesKept = () => readdir(join(host.ground.folder, 'storage'));
const jpeg = { contentType: 'image/jpeg' };

/** A bare request, for what the client hides: headers, statuses, broken-off bodies. */
const ask = (path: string, init?: RequestInit) => fetch(`${host.ground.origin()}/storage/v1${path}`, init);

describe('uploading', () => {
  it('stores bytes, type and cache control, however the client sends them', async () => {
    // Fifteen bytes repeated to 450,000, full of line breaks and dashes like those around the
    // parts of a form, so a reader that cuts at the wrong place loses some.
    const bytes = Buffer.from('\r\n--a photo\r\n\r\n'.repeat(30_000));
    const metadata = { by: 'Änna' };
    // The client sends a buffer as the bare body and a blob inside a form, so the two rounds take
    // different ways through the upload.
    for (const body of [bytes, new Blob([bytes], { type: 'image/jpeg' })]) {
      const path = `${anna.id}/${randomUUID()} (1).jpg`;
      const stored = await media(anna).upload(path, body, { ...jpeg, cacheControl: '60', metadata });
      expect(stored).toMatchObject({ error: null, data: { path, fullPath: `media/${path}` } });
      const read = await media(ben).download(path);
      // Compared outside `expect`, so that a failure doesn't print both texts in full.
      expect((await read.data?.text()) === bytes.toString()).toBe(true);
      expect((await media(ben).info(path)).data).toMatchObject({
        id: stored.data?.id,
        name: path,
        size: bytes.length,
        contentType: 'image/jpeg',
        cacheControl: 'max-age=60',
        metadata,
      });
    }
  });

  it('never overwrites without being asked to, and tells what is in the way', async () => {
    const path = `${anna.id}/note.txt`;
    const notes = anna.client.storage.from('notes');
    await notes.upload(path, 'first');
    const again = await notes.upload(path, 'second');
    expect(again.error).toMatchObject({ status: 400, statusCode: '409', message: 'The resource already exists' });
    expect(await (await notes.download(path)).data?.text()).toBe('first');

    const before = (await filesKept()).length;
    expect((await notes.upload(path, 'third', { upsert: true })).error).toBeNull();
    expect(await (await notes.download(path)).data?.text()).toBe('third');
    // One file came and one went, so the count is the same although the version is new.
    expect(await filesKept()).toHaveLength(before); // the replaced bytes are gone

    // Anna may add to `media` but has no right to update there. The upsert is refused, and the
    // first bytes have to outlive the attempt.
    const mediaPath = `${anna.id}/fixed.txt`;
    await media(anna).upload(mediaPath, 'first');
    const refused = await media(anna).upload(mediaPath, 'second', { upsert: true }); // no policy lets media change
    expect(refused.error).toMatchObject({ statusCode: '403' });
    expect(await (await media(anna).download(mediaPath)).data?.text()).toBe('first');
  });

  it('lets one of two uploads of a name win whole', async () => {
    const path = `${anna.id}/race.bin`;
    const before = (await filesKept()).length;
    // Each body is one letter three million times over, so a file mixed from two senders would
    // match none of them.
    const bodies = ['a', 'b', 'c', 'd'].map((letter) => Buffer.alloc(3_000_000, letter));
    const answers = await Promise.all(bodies.map((body) => media(anna).upload(path, body)));
    // Collects the places of the uploads without an error: if just the second succeeded, this is
    // `[1]`.
    const winners = answers.flatMap((answer, n) => (answer.error ? [] : [n]));
    expect(winners).toHaveLength(1);
    const kept = await (await media(anna).download(path)).data?.text();
    expect(kept === bodies[winners[0] ?? -1]?.toString()).toBe(true);
    // Four files may have been begun, but the three losers have to take theirs away again.
    expect(await filesKept()).toHaveLength(before + 1);
  });

  it('refuses what the policies, the bucket or the service refuse, and keeps no bytes of it', async () => {
    const before = await filesKept();
    const small = anna.client.storage.from('small');
    // Far over the 1000 bytes that `small` allows, and of a type that it takes, so the size alone
    // is at fault.
    const form = new Blob([Buffer.alloc(2_000_000)], { type: 'image/png' });
    const unsized = new Blob([Buffer.alloc(2_000_000)]).stream(); // its length is known only at the end
    const crowded = new FormData();
    for (let n = 0; n < 20; n++) crowded.set(`field ${n}`, 'x');
    crowded.set('', new Blob(['x']));
    // All of these uploads start here and run side by side. The client turns a refusal into a
    // result instead of a rejection, so they can wait to be looked at one by one.
    const refusals = [
      [media(ben).upload(`${anna.id}/x.jpg`, 'x'), '403', /^new row violates row-level security policy$/],
      [host.clientOf().storage.from('media').upload(`${anna.id}/x.jpg`, 'x'), '403', /row-level security/],
      [small.upload(`${anna.id}/x.txt`, 'x'), '415', /mime type text\/plain.* is not supported/],
      [small.upload(`${anna.id}/x.png`, form), '413', /^The object exceeded the maximum allowed size$/],
      [small.upload(`${anna.id}/x.png`, unsized, { contentType: 'image/png' }), '413', /exceeded/],
      [anna.client.storage.from('none').upload(`${anna.id}/x.jpg`, 'x'), '404', /^Bucket not found$/],
      [media(anna).upload(`${anna.id}/a~b`, 'x'), '400', /Invalid key/],
      [media(anna).upload(`${anna.id}/crowded`, crowded), '400', /too many fields/],
    ] as const;
    for (const [answer, statusCode, message] of refusals) {
      expect((await answer).error).toMatchObject({ statusCode, message: expect.stringMatching(message) });
    }
    // Asked once at the end, when each answer is in, so a file left by one of the refusals shows
    // here.
    expect(await filesKept()).toEqual(before);
  });

  it('leaves nothing of an upload that breaks off', async () => {
    const before = await filesKept();
    const path = `/storage/v1/object/media/${anna.id}/broken.bin`;
    // Announces a million bytes, of which half are sent, so the server is still waiting when the
    // line breaks.
    const headers = { authorization: `Bearer ${anna.token}`, apikey: host.ground.anonKey, 'content-length': 1e6 };
    const sending = request(host.ground.origin() + path, { method: 'POST', headers });
    // Destroying the request raises an error on it, which would end the test run if nobody
    // listened.
    sending.on('error', () => {});
    sending.write(Buffer.alloc(500_000));
    // Waits until the file is there, so that the break falls in the middle of writing and not
    // before it.
    await expect.poll(filesKept).toHaveLength(before.length + 1);
    sending.destroy();
    // The server learns of the break a little later, so the folder is asked until it is as before.
    await expect.poll(filesKept).toEqual(before);
    expect((await media(anna).exists(`${anna.id}/broken.bin`)).data).toBe(false);
  });

  it('leaves nothing of an upload whose sender hung up before its turn', async () => {
    const before = await filesKept();
    const headers = { authorization: `Bearer ${anna.token}`, apikey: host.ground.anonKey, 'content-length': 1e6 };
    const path = `/storage/v1/object/media/${anna.id}/left.bin`;
    // The open transaction keeps the upload waiting for the database, and the sender is gone by
    // the time it gets in.
    await host.ground.db.transaction(async () => {
      const sending = request(host.ground.origin() + path, { method: 'POST', headers }).on('error', () => {});
      sending.write('the first bytes');
      await new Promise((resolve) => setTimeout(resolve, 200)); // the embedded database lets nobody else in meanwhile
      sending.destroy();
    });
    await media(anna).upload(`${anna.id}/next.bin`, 'x'); // by its end the other one has had its turn
    // The one file more belongs to `next.bin`; the upload that was left adds none.
    await expect.poll(filesKept).toHaveLength(before.length + 1);
    // Selects no columns: each row, though empty, would stand for a file still on the list.
    const strays = await host.ground.db.query('select from storage.stray_files');
    expect(strays.rows).toEqual([]);
  });
});

describe('signed addresses', () => {
  it('open one object for reading, without a key, until they expire', async () => {
    const path = `${anna.id}/signed 1.txt`;
    await media(anna).upload(path, 'hello');
    // Ben signs Anna's object, which he may read as a friend. The file name for the download is
    // added by the client and isn't part of what the token proves.
    const { data } = await media(ben).createSignedUrl(path, 60, { download: 'Grüße.txt' });
    const answer = await fetch(data?.signedUrl ?? '');
    expect([answer.status, await answer.text()]).toEqual([200, 'hello']);
    // The name travels as percent-encoded UTF-8: `ü` is the bytes C3 BC and `ß` is C3 9F.
    expect(answer.headers.get('content-disposition')).toBe("attachment; filename*=UTF-8''Gr%C3%BC%C3%9Fe.txt");

    // Points the address at another object but keeps the token, whose `url` then no longer
    // matches.
    const other = data?.signedUrl.replace('signed%201', 'race').replace('.txt?', '.bin?') ?? '';
    expect(await (await fetch(other)).json()).toMatchObject({ error: 'InvalidSignature' });
    const url = `media/${path}`;
    // Signed with the right key but ended a second ago, so the answer has to speak of time and not
    // of a bad signature.
    const over = sign({ kind: 'read', url }, -1, host.ground.secret);
    const late = await ask(`/object/sign/${url}?token=${over}`);
    expect(late.status).toBe(400);
    expect(await late.json()).toMatchObject({ error: 'InvalidJWT', message: '"exp" claim timestamp check failed' });
  });

  it('are given only to who may read, one by one in a list', async () => {
    const path = `${anna.id}/listed.txt`;
    await media(anna).upload(path, 'hello');
    // Somebody new is not among the friends in the policy, so the object looks missing to them.
    const outsider = host.person();
    expect((await media(outsider).createSignedUrl(path, 60)).error).toMatchObject({ status: 400, statusCode: '404' });
    // The list as a whole succeeds; the refusal stands in the entry of the path that it concerns.
    const { data } = await media(anna).createSignedUrls([path, 'no/such'], 60);
    const refused = 'Either the object does not exist or you do not have access to it';
    expect(data).toMatchObject([
      { path, error: null },
      { path: 'no/such', signedUrl: null, error: refused },
    ]);
    expect(await (await fetch(data?.[0]?.signedUrl ?? '')).text()).toBe('hello');
  });

  it('take one upload from a sender with nothing but the public key', async () => {
    const path = `${anna.id}/background.mp4`;
    // Ben may read Anna's folder but not add to it, and that shows when he asks for the address,
    // before anything is sent.
    expect((await media(ben).createSignedUploadUrl(path)).error).toMatchObject({ statusCode: '403' });
    const { data } = await media(anna).createSignedUploadUrl(path);
    // Carries no session, just the public key, so the right to store can come from the token
    // alone.
    const send = () =>
      fetch(data?.signedUrl ?? '', {
        method: 'PUT',
        body: 'video',
        headers: { apikey: host.ground.anonKey, 'content-type': 'video/mp4' },
      });
    const sent = await send();
    expect([sent.status, await sent.json()]).toMatchObject([200, { Key: `media/${path}` }]);
    // The token is still valid the second time. What stops it is the object now in place, because
    // the grant was signed without upsert.
    const again = await send();
    expect([again.status, await again.json()]).toEqual([
      400,
      { statusCode: '409', error: 'Duplicate', message: 'The resource already exists' },
    ]);
    // Signing tries the insert too, so a name that is taken gets no new address.
    expect((await media(anna).createSignedUploadUrl(path)).error).toMatchObject({ statusCode: '409' });
    expect((await media(anna).remove([path])).data).toHaveLength(1); // it belongs to who asked for the address

    const second = await media(anna).createSignedUploadUrl(`${anna.id}/second.txt`);
    const { token = '', path: name = '' } = second.data ?? {};
    expect((await media({ client: host.clientOf() }).uploadToSignedUrl(name, token, new Blob(['x']))).error).toBeNull();
    const read = await media(anna).createSignedUrl(name, 60);
    // The same object and a valid token, moved to the address for uploads: `url` matches, but the
    // grant's kind is `read`.
    const asUpload = read.data?.signedUrl.replace('/object/sign/', '/object/upload/sign/') ?? '';
    const misused = await fetch(asUpload, { method: 'PUT', body: 'y' });
    expect(await misused.json()).toMatchObject({ error: 'InvalidSignature' }); // an address for reading writes nothing
  });
});

describe('buckets', () => {
  it('open their objects to everybody only when they are public', async () => {
    const path = `${anna.id}/open.txt`;
    // The same upload goes to both buckets, so the answers can differ only by whether the bucket
    // is public.
    for (const [bucket, status] of [
      ['open', 200],
      ['media', 400],
    ] as const) {
      const from = anna.client.storage.from(bucket);
      await from.upload(path, 'for all');
      // The bucket's name stands beside the status so that a failure tells which of the two it
      // was.
      expect([bucket, (await fetch(from.getPublicUrl(path).data.publicUrl)).status]).toEqual([bucket, status]);
    }
  });

  it('show themselves to the service alone', async () => {
    const service = host.clientOf({}, host.ground.serviceKey).storage;
    expect((await service.getBucket('small')).data).toMatchObject({ public: false, file_size_limit: 1000 });
    expect((await service.listBuckets()).data?.map(({ id }) => id)).toEqual(['media', 'notes', 'open', 'small']);
    // No policy here lets anybody read buckets. Asking for one ends as not found, while the list
    // below is merely empty.
    expect((await anna.client.storage.getBucket('small')).error).toMatchObject({ statusCode: '404' });
    expect((await anna.client.storage.listBuckets()).data).toEqual([]);
  });
});

describe('reading', () => {
  // Goes around the client to set headers such as `range` and to see the status as it was sent.
  const get = (path: string, headers: Record<string, string> = {}, method = 'GET') =>
    ask(`/object/authenticated/media/${path}`, {
      method,
      headers: { authorization: `Bearer ${anna.token}`, apikey: host.ground.anonKey, ...headers },
    });

  it('answers the part of a video that a player asks for', async () => {
    const path = `${anna.id}/video.mp4`;
    await media(anna).upload(path, '0123456789', { contentType: 'video/mp4' });
    // The object has ten bytes, 0 to 9. `-2` means the last two, and an end past 9 is cut to 9.
    // Several ranges at once get the whole object with status 200, and a start at 10 lies past the
    // end, which is 416.
    const cases = [
      ['bytes=0-0', 206, /^0$/, 'bytes 0-0/10'],
      ['bytes=2-4', 206, /^234$/, 'bytes 2-4/10'],
      ['bytes=7-', 206, /^789$/, 'bytes 7-9/10'],
      ['bytes=-2', 206, /^89$/, 'bytes 8-9/10'],
      ['bytes=8-99', 206, /^89$/, 'bytes 8-9/10'],
      ['bytes=0-1,4-5', 200, /^0123456789$/, null],
      ['bytes=10-', 416, /satisfiable/, 'bytes */10'],
    ] as const;
    for (const [range, status, body, contentRange] of cases) {
      const answer = await get(path, { range });
      expect([range, answer.status, answer.headers.get('content-range')]).toEqual([range, status, contentRange]);
      expect(await answer.text()).toMatch(body);
    }
    const head = await get(path, {}, 'HEAD');
    expect([head.status, head.headers.get('content-length'), head.headers.get('accept-ranges')]).toEqual([
      200,
      '10',
      'bytes',
    ]);
    const etag = head.headers.get('etag') ?? '';
    // The reader holds this version already, so no body is sent.
    expect((await get(path, { 'if-none-match': etag })).status).toBe(304);
    // The reader's part belongs to another version, so joining would mix two files: the range is
    // ignored and the whole is sent.
    expect((await get(path, { range: 'bytes=2-4', 'if-range': '"older"' })).status).toBe(200);
  });

  // Each row has the stored type and the one served. Where the second is undefined, the default
  // parameter takes the stored type, meaning that it is served unchanged.
  it.each([
    ['text/html', 'text/plain; charset=utf-8'],
    ['application/xhtml+xml; charset=utf-8', 'text/plain; charset=utf-8'],
    ['text/javascript', 'text/plain; charset=utf-8'],
    ['image/png, text/html', 'application/octet-stream'], // browsers take the last one
    ['image/svg+xml', 'image/svg+xml'],
    ['video/mp4', 'video/mp4'],
    ['text/plain;charset=UTF-8', 'text/plain;charset=UTF-8'],
    ['application/vnd.openxmlformats-officedocument.wordprocessingml.document', undefined],
  ])('serves %s so that it can not run on the origin of the app', (stored, served = stored) => {
    const headers = typeHeaders(stored);
    expect(headers).toMatchObject({ 'Content-Type': served, 'X-Content-Type-Options': 'nosniff' });
    // An SVG keeps its type because it has to show as a picture, so it alone among these rows gets
    // a policy with `sandbox`.
    expect(headers['Content-Security-Policy']?.includes('sandbox') ?? false).toBe(served === 'image/svg+xml');
  });

  it('refuses a session that is over, in its own words', async () => {
    // The object `x` doesn't exist, but the token is refused before that could matter.
    const answer = await get('x', { authorization: `Bearer ${host.tokenOf(anna.id, -1)}` });
    expect([answer.status, await answer.json()]).toMatchObject([400, { statusCode: '403', error: 'Unauthorized' }]);
  });
});

describe('keeping order', () => {
  it('lists a folder as the service shows it', async () => {
    // Somebody new, so that nothing from earlier tests shows up in the lists.
    const carl = host.person();
    for (const name of ['b.txt', 'a.txt', 'c/1.txt', 'c/2.txt', 'd_/1.txt', 'ab.txt']) {
      await media(carl).upload(`${carl.id}/${name}`, name);
    }
    const names = async (path: string, options?: object) =>
      (await media(carl).list(path, options)).data?.map((entry) => entry.name);
    // Folders come first, and `c` appears once although two objects lie in it.
    expect(await names(carl.id)).toEqual(['c', 'd_', 'a.txt', 'ab.txt', 'b.txt']);
    // Limit and offset count folders and objects together after sorting: `c` is skipped, then two
    // follow.
    expect(await names(carl.id, { limit: 2, offset: 1 })).toEqual(['d_', 'a.txt']);
    // The search looks at the start of the name and ignores case, so `A` finds both names with `a`
    // but not `b.txt`.
    expect(await names(carl.id, { search: 'A' })).toEqual(['a.txt', 'ab.txt']);
    // Folders have no time, so the tie between them is settled by name, also descending. The
    // objects follow from newest to oldest: `ab.txt` was stored last and `b.txt` first.
    expect(await names(carl.id, { sortBy: { column: 'created_at', order: 'desc' } })).toEqual([
      'd_',
      'c',
      'ab.txt',
      'a.txt',
      'b.txt',
    ]);
    // The folder is asked for with a slash at its end here, and its content is listed without the
    // folder's name.
    expect(await names(`${carl.id}/c/`)).toEqual(['1.txt', '2.txt']);
    expect(await names('')).toEqual([carl.id]); // folders of others don't show
    const { data } = await media(carl).list(carl.id, { limit: 3 });
    expect(data?.[0]).toEqual({
      name: 'c',
      id: null,
      created_at: null,
      updated_at: null,
      last_accessed_at: null,
      metadata: null,
    });
    // The third entry is `a.txt`. Each file holds its own name as content, which makes five bytes.
    expect(data?.[2]).toMatchObject({
      metadata: { size: 5, mimetype: 'text/plain;charset=UTF-8' },
      created_at: expect.stringMatching(/Z$/),
    });
  });

  it('removes what the caller may remove, bytes included, and answers just that', async () => {
    // Ben may read both but delete only his own, so hers shows that the right to read is not
    // enough.
    const [mine, hers] = [`${ben.id}/mine.txt`, `${anna.id}/hers.txt`];
    await media(ben).upload(mine, 'x');
    await media(anna).upload(hers, 'x');
    const before = (await filesKept()).length;
    const removed = await media(ben).remove([mine, hers, 'no/such']);
    expect(removed.data?.map((object) => object.name)).toEqual([mine]);
    expect(await filesKept()).toHaveLength(before - 1);
    // Removing by list what is no longer there is no error, just an empty answer.
    expect(await media(ben).remove([mine])).toEqual({ data: [], error: null });
  });

  it('clears up after a process that was killed between bytes and rows', async () => {
    const { db, folder } = host.ground;
    const path = `${anna.id}/kept.txt`;
    await media(anna).upload(path, 'kept');
    const before = await filesKept();
    const left = randomUUID();
    // Builds by hand what a killed process leaves: the file is announced as arriving and half
    // written, and no object names it.
    await db.query(`insert into storage.stray_files (version, arriving) values ($1, true)`, [left]);
    await writeFile(join(folder, 'storage', left), 'half');
    // A second service on the same database and folder stands for the restart. Its start also
    // sweeps files marked as arriving, which an ordinary sweep leaves alone.
    await createStorage(host.ground).start?.();
    expect(await filesKept()).toEqual(before);
    expect(await (await media(anna).download(path)).data?.text()).toBe('kept');
  });

  it('keeps the bytes when the answer to a kept row got lost', async () => {
    const { db, folder } = host.ground;
    const [version, name] = [randomUUID(), `${anna.id}/answerless.txt`];
    const metadata = { size: 4, mimetype: 'text/plain', cacheControl: 'no-cache' };
    // Calls `add` directly, because the failure has to fall after the row is written and before
    // `keep` returns.
    const adding = createFiles(db, join(folder, 'storage')).add(
      version,
      (path) => writeFile(path, 'kept'),
      async () => {
        await db.query(
          `insert into storage.objects (bucket_id, name, version, metadata) values ('media', $1, $2, $3)`,
          [name, version, JSON.stringify(metadata)],
        );
        // `add` now marks its entry and sweeps, but the row has already taken the version off the
        // list, so the file stays.
        throw new Error('the line broke');
      },
    );
    // The caller still hears of the failure, although row and bytes are both there.
    await expect(adding).rejects.toThrow('the line broke');
    expect(await (await media(anna).download(name)).data?.text()).toBe('kept');
  });

  it('lets SQL delete no objects, as on a hosted project', async () => {
    // `removeObjects` switches a setting on inside its own transaction before it deletes. This
    // statement doesn't, and is refused even though it comes straight from the host's database and
    // not from a caller.
    await expect(host.ground.db.exec('delete from storage.objects')).rejects.toMatchObject({ code: '42501' });
  });
});
