/*
 * Runs a whole local backend and talks to it through the public client, to check who may sign in,
 * hear changes, open files and join channels. The tests share that backend, so each makes people
 * and rooms of its own. Listeners must be joined before the change they wait for. To prove that
 * somebody heard nothing, a test ends with an event they may hear and then checks that nothing
 * came before it.
 */
import { randomUUID } from 'node:crypto';
import { readdir } from 'node:fs/promises';
import { createClient, type RealtimePostgresChangesPayload } from '@supabase/supabase-js';
import { afterAll, beforeAll, expect, it } from 'vitest';
import { WebSocket } from 'ws';
import { startBackend, type Backend } from '../../local/backend';
import { people, room, type Person, type TestRoom } from './kit';

let backend: Backend;
// The first test asks for a sign-up and then a code for the same address at once, so the interval
// between mails has to be tiny.
beforeAll(async () => void (backend = await startBackend({ settings: { auth: { mailInterval: 0.001 } } })));
afterAll(() => backend.close());

/**
 * Every call makes a separate client, so one test can hold several people, or several sessions of
 * one person, side by side.
 */
const newClient = () => createClient(backend.url, backend.anonKey, { realtime: { transport: WebSocket as never } });

it("opens no account to a stranger who signed up with somebody's address before they did", async () => {
  const email = 'ada@velmora.example';
  const stranger = { email, password: 'known to a stranger' };
  expect((await newClient().auth.signUp(stranger)).error).toBeNull();
  const owner = newClient();
  await owner.auth.signInWithOtp({ email });
  // The sign-in below works only if the first mail listed is the one that carries the valid code.
  const [mail] = await backend.mailbox.list(email);
  expect((await owner.auth.verifyOtp({ email, token: mail?.code ?? '', type: 'email' })).error).toBeNull();

  const setup = async () => (await owner.rpc('sign_in_setup')).data;
  // Proving the address must have dropped the password that was set before the proof. The owner
  // has an account now, but still has to choose a password.
  expect(await setup()).toMatchObject({ email_proved: true, has_password: false, done: false });
  expect((await newClient().auth.signInWithPassword(stranger)).error).toMatchObject({ code: 'invalid_credentials' });
  expect((await owner.auth.updateUser({ password: 'known to its owner' })).error).toBeNull();
  expect(await setup()).toMatchObject({ done: true });
  // Tried again because setting a new password must not revive the old one.
  expect((await newClient().auth.signInWithPassword(stranger)).error).toMatchObject({ code: 'invalid_credentials' });
});

async function signedIn({ email }: Person) {
  const client = newClient();
  await client.auth.signInWithPassword({ email, password: 'evening-light' });
  return client;
}

/** What somebody's phone hears of these tables from now on. */
async function listen(person: Person, ...tables: string[]) {
  // The caller gets this very array and the handler goes on pushing to it, which is why tests poll
  // it after `listen` has returned.
  const heard: RealtimePostgresChangesPayload<Record<string, unknown>>[] = [];
  const channel = (await signedIn(person)).channel('everything');
  for (const table of tables) {
    // Handlers for database changes are sent along when the channel joins, so they have to be
    // added before `subscribe`.
    channel.on('postgres_changes', { event: '*', schema: 'public', table }, (change) => heard.push(change));
  }
  // A channel counts as subscribed before its feed of database changes is running. The system
  // message for `postgres_changes` says that the feed is ready; a change made earlier could be
  // missed.
  await new Promise<void>((joined) =>
    channel.on('system', {}, ({ extension }) => extension === 'postgres_changes' && joined()).subscribe(),
  );
  return heard;
}

it('tells the members of a room, and no stranger, that a check-in was answered', async () => {
  const [ann, ben, cleo, stranger] = await people(backend.db, 'Ann', 'Ben', 'Cleo', 'Stray');
  const circle = await room(backend.db, 'friends', [ann, ben, cleo]);
  const own = await room(backend.db, 'friends', [stranger, cleo]);
  // Both listeners are ready before the first flare is sent. Cleo is in both rooms and the
  // stranger in one, so Cleo's list shows what the stranger's must lack.
  const [toCleo, toStranger] = [await listen(cleo, 'flares'), await listen(stranger, 'flares')];
  const ask = (by: Person, where: TestRoom, whom: Person) =>
    by.ask(`select send_flare($1, $2, 'home_safe', 'Home safe?')`, [where.id, where.member[whom.id]]);
  await ask(ann, circle, ben);
  await ben.ask(`update flares set answer = 'Home now'`);
  await ask(stranger, own, cleo); // changes are told in their order
  // Three changes: the flare to Ben, his answer, and the flare in the other room. Cleo hears the
  // first two as a member, though neither was meant for her.
  await expect.poll(() => toCleo).toHaveLength(3);
  expect(toCleo[1]).toMatchObject({ eventType: 'UPDATE', new: { constellation_id: circle.id, answer: 'Home now' } });
  // Matching an array compares its length too, so a change leaked from the first room would fail
  // here as an extra entry.
  await expect.poll(() => toStranger).toMatchObject([{ new: { constellation_id: own.id } }]);
});

it('tells members that words were deleted, without the words, and strangers nothing at all', async () => {
  const [ann, ben, stranger] = await people(backend.db, 'Ann', 'Ben', 'Stray');
  const circle = await room(backend.db, 'friends', [ann, ben]);
  const tables = ['messages', 'message_reactions'];
  const [toBen, toStranger] = [await listen(ben, ...tables), await listen(stranger, ...tables)];
  const say = (body: string) =>
    ann.ask<{ id: string }>(
      'insert into messages (constellation_id, sender_member_id, body) values ($1, $2, $3) returning id',
      [circle.id, circle.member[ann.id], body],
    );
  const [secret] = await say('Meet me at the crane');
  await ben.ask('select set_reaction($1, $2)', [secret?.id, '❤️']);
  // The message and the reaction to it. Waiting for both keeps them from arriving after the list
  // is emptied.
  await expect.poll(() => toBen).toHaveLength(2);
  // Empties the array in place, since the handlers hold on to this one; a new array would stay
  // empty for good.
  toBen.length = 0;
  await ann.ask('select delete_message_for_everyone($1)', [secret?.id]);
  await say('What I said next');
  await ann.ask('select delete_my_account()');
  await expect.poll(() => toBen).toHaveLength(4);
  await ben.ask('select leave_constellation($1)', [circle.id]); // and with him the room and all its rows
  // Only updates are searched for the words. The insert of the second message rightly carries its
  // text, so looking through everything would fail.
  const told = toBen.filter(({ eventType }) => eventType === 'UPDATE');
  // `old` is checked as well, because an update can carry the former row beside the new one, and
  // `told` is searched with both.
  expect(told[0]).toMatchObject({ new: { id: secret?.id, body: null }, old: { id: secret?.id } });
  expect(JSON.stringify(told)).not.toMatch(/crane|said next/);
  const own = await room(backend.db, 'friends', [stranger]);
  await stranger.ask('insert into messages (constellation_id, sender_member_id, body) values ($1, $2, $3)', [
    own.id,
    own.member[stranger.id],
    'Nobody here',
  ]);
  // Ben's leaving and all the deletions came before this message, so once it has arrived, anything
  // leaked from them would stand ahead of it.
  await expect.poll(() => toStranger).not.toEqual([]);
  expect(toStranger).toMatchObject([{ new: { body: 'Nobody here' } }]); // changes are told in their order
});

it('shows a game to the members as it goes, and to them alone', async () => {
  const [ann, ben, stranger] = await people(backend.db, 'Ann', 'Ben', 'Stray');
  const circle = await room(backend.db, 'friends', [ann, ben]);
  const own = await room(backend.db, 'friends', [stranger]);
  const [toBen, toStranger] = [await listen(ben, 'circle_games'), await listen(stranger, 'circle_games')];
  const [hers, his] = [await signedIn(ann), await signedIn(ben)];
  const { data: game } = await hers.rpc('start_circle_game', { p_circle: circle.id, p_kind: 'dice', p_timed: true });
  await his.rpc('join_circle_game', { p_game: game });
  await hers.rpc('begin_circle_game', { p_game: game });
  expect((await his.rpc('roll_circle_dice', { p_game: game })).data).toHaveLength(2);
  // A refused roll must leave no trace: the count of four changes below has no room for a fifth.
  expect((await his.rpc('roll_circle_dice', { p_game: game })).error).toMatchObject({ message: 'already_rolled' });
  await stranger.ask(`select start_circle_game($1, 'ayo')`, [own.id]);
  await expect.poll(() => toStranger).toMatchObject([{ new: { kind: 'ayo' } }]); // changes are told in their order
  await expect.poll(() => toBen).toHaveLength(4);
  // The entries follow the calls: start, join, begin, roll. Joining leaves status and moves at
  // 'open' and 0 but is still told, so the first two look alike. A delete has an empty `new`,
  // would map to false and fail the comparison.
  expect(toBen.map((change) => 'status' in change.new && [change.new.status, change.new.moves])).toEqual([
    ['open', 0],
    ['open', 0],
    ['active', 0],
    ['active', 1],
  ]);
  // The property must be absent altogether; a null under that name would fail too.
  expect(toBen[0]?.new).not.toHaveProperty('began');
});

it('opens no bucket and no channel of a room to a stranger who knows every name there', async () => {
  const [ann, ben, stranger] = await people(backend.db, 'Ann', 'Ben', 'Stray');
  const circle = await room(backend.db, 'friends', [ann, ben]);
  const [hers, his, theirs] = [await signedIn(ann), await signedIn(ben), await signedIn(stranger)];
  const photo = (words: string) => new Blob([words], { type: 'image/jpeg' });
  const id = randomUUID();
  // One file for each bucket, with the folders each one expects: the owner alone, or the room and
  // then the owner. The keys stand in alphabetical order because they are compared with the sorted
  // bucket ids below.
  const paths = new Map([
    ['avatars', `${ann.id}/1.jpg`],
    ['media', `${circle.id}/${ann.id}/1.jpg`],
    ['moments', `${circle.id}/${ann.id}/${id}.jpg`],
    ['stickers', `${ann.id}/1.webp`],
  ]);
  const { rows: buckets } = await backend.db.query<{ id: string }>('select id from storage.buckets order by id');
  // Fails when a bucket is added without a path here, so no bucket can escape the checks that
  // follow.
  expect(buckets.map((bucket) => bucket.id)).toEqual([...paths.keys()]);
  // Gives the file's text, or null when the download is refused, so one comparison covers both
  // access and content.
  const hold = async (client: typeof hers, bucket: string, path: string) =>
    (await (await client.storage.from(bucket).download(path)).data?.text()) ?? null;
  for (const [bucket, path] of paths) {
    const file = bucket === 'stickers' ? new Blob(['seen'], { type: 'image/webp' }) : photo('seen');
    expect((await hers.storage.from(bucket).upload(path, file)).error).toBeNull();
  }
  // An upload alone shows a file to nobody else. The profile, the message and the moment each
  // point to their file, and that is what opens it to Ben.
  await hers
    .from('profiles')
    .update({ photo_path: paths.get('avatars') })
    .eq('id', ann.id);
  const message = { constellation_id: circle.id, sender_member_id: circle.member[ann.id], kind: 'photo' };
  await hers.from('messages').insert({ ...message, media_path: paths.get('media') });
  const moment = { p_id: id, p_constellation: circle.id, p_kind: 'photo', p_media_path: paths.get('moments') };
  const to = [circle.member[ben.id]];
  await hers.rpc('post_moment', { ...moment, p_caption: null, p_duration_ms: null, p_recipients: to });

  for (const [bucket, path] of paths) {
    // Ben gets three of the four files; stickers stay with their owner. The bucket's name is on
    // both sides so that a failure says which one it was.
    expect([bucket, await hold(his, bucket, path)]).toEqual([bucket, bucket === 'stickers' ? null : 'seen']);
    const files = theirs.storage.from(bucket);
    // Swaps Ann's id for the stranger's. For avatars and stickers that is the stranger's own
    // folder, so copy and move cannot be refused merely for their destination.
    const own = path.replace(ann.id, stranger.id);
    const tries = {
      open: await files.download(path),
      sign: await files.createSignedUrl(path, 60),
      signAll: (await files.createSignedUrls([path], 60)).data?.[0],
      list: (await files.list(path.slice(0, path.lastIndexOf('/')))).data?.length,
      overwrite: await files.update(path, photo('mine')),
      replace: await files.upload(path, photo('mine'), { upsert: true }),
      signUpload: await files.createSignedUploadUrl(path, { upsert: true }),
      copy: await files.copy(path, own),
      move: await files.move(path, own),
      remove: (await files.remove([path])).data,
    };
    const refused = { error: expect.anything() };
    // Every try has to come back with an error, except `list` and `remove`: those answer with an
    // empty result when no row may be touched, so their entries override the general one.
    expect([bucket, tries]).toMatchObject([
      bucket,
      {
        ...Object.fromEntries(Object.keys(tries).map((name) => [name, refused])),
        list: 0,
        remove: [],
      },
    ]);
    // Ann still reads the old content, which shows that none of the tries replaced, moved or
    // removed the file, whatever they answered.
    expect([bucket, await hold(hers, bucket, path)]).toEqual([bucket, 'seen']);
  }

  const heard: unknown[] = [];
  const join = (client: typeof hers, name: string) =>
    new Promise<string>((answer) => {
      // The promise keeps the first status it is given, so it resolves with a refusal just as with
      // a success; later statuses change nothing.
      const channel = client.channel(name, { config: { private: true } });
      channel.on('broadcast', { event: '*' }, (told) => heard.push(told)).subscribe(answer);
    });
  const families = ['typing', 'ring', 'watch', 'beacon', 'call', 'score'].map((family) => `${family}:${circle.id}`);
  for (const topic of [...families, 'rooms']) {
    // Each member has an address of their own for a topic, such as `typing:<room>@<Ben>`. The
    // stranger is tried on that and on the bare topic.
    const inbox = `${topic}@${ben.id}`;
    expect([topic, await join(his, inbox)]).toEqual([topic, 'SUBSCRIBED']);
    expect([topic, await join(theirs, inbox), await join(theirs, topic)]).toEqual([
      topic,
      'CHANNEL_ERROR',
      'CHANNEL_ERROR',
    ]);
    // Sends over HTTP without having joined. Whether the call itself fails does not matter, so
    // errors are swallowed; what counts is that nothing turns up in `heard`.
    await theirs
      .channel(inbox, { config: { private: true } })
      .httpSend('typing', { by: ann.id })
      .catch(() => {});
  }
  // The sender names the bare topic, and Ben hears it at his own address. Coming after the
  // stranger's sends, it also marks the point by which those would have arrived.
  await hers.rpc('relay_signal', { p_topic: families[0], p_event: 'typing', p_payload: { text: 'from a member' } });
  await expect.poll(() => heard).toHaveLength(1); // what the stranger sent went nowhere
  expect(heard).toMatchObject([{ payload: { text: 'from a member' } }]);
  for (const client of [hers, his, theirs]) await client.removeAllChannels();
});

it('gives nothing more to a phone that was signed out from afar, and tells it to ask', async () => {
  const [ann, ben] = await people(backend.db, 'Ann', 'Ben');
  const circle = await room(backend.db, 'friends', [ann, ben]);
  // Two sessions of the same person; the first one ends the second.
  const [here, stolen] = [await signedIn(ann), await signedIn(ann)];
  // `index % 3` is 0 for avatars (0) and stickers (3), which use Ann's folder, and 1 or 2 for
  // media and moments, which use the room's folder.
  const files = ['avatars', 'media', 'moments', 'stickers'].map((bucket, index) => ({
    bucket,
    folder: index % 3 ? `${circle.id}/${ann.id}` : ann.id,
    file: () => new Blob(['seen'], { type: bucket === 'stickers' ? 'image/webp' : 'image/jpeg' }),
  }));
  for (const { bucket, folder, file } of files)
    expect((await here.storage.from(bucket).upload(`${folder}/1`, file())).error).toBeNull();
  const heard: unknown[] = [];
  await new Promise<void>((joined) =>
    stolen
      .channel(`rooms@${ann.id}`, { config: { private: true } })
      .on('broadcast', { event: 'rooms_changed' }, () => heard.push('rooms_changed'))
      .on('postgres_changes', { event: '*', schema: 'public', table: 'messages' }, (told) => heard.push(told))
      .on('system', {}, ({ extension }) => extension === 'postgres_changes' && joined())
      .subscribe(),
  );
  const { data: ended } = await here.rpc('end_other_sessions');
  expect(ended).toBe(1);
  // This signs in anew after the others were ended. It is the counterpart: once it has heard Ben's
  // message, the silence of the ended session means something.
  const hers = await listen(ann, 'messages');
  await ben.ask(`insert into messages (constellation_id, sender_member_id, body) values ($1, $2, 'Who reads this?')`, [
    circle.id,
    circle.member[ben.id],
  ]);
  await expect.poll(() => hers).toHaveLength(1);
  expect(heard).toEqual(['rooms_changed']);

  // Names are read from the catalog, so a table or function added later is tested without touching
  // this list.
  const { rows: tables } = await backend.db.query<{ name: string }>(
    `select relname as name from pg_class where relnamespace = 'public'::regnamespace and relkind = 'r'`,
  );
  // `proargnames` can also name output columns, so it is cut to the first `pronargs`, the inputs.
  // Each is passed as null, since the refusal has to come before any argument matters. Without
  // inputs the aggregate is null, hence the '{}'.
  const { rows: procedures } = await backend.db.query<{ name: string; given: Record<string, null> }>(
    `select proname as name, coalesce((select json_object_agg(n, null) from unnest(proargnames[:pronargs]) n), '{}') as given
     from pg_proc where pronamespace = 'public'::regnamespace and has_function_privilege('authenticated', oid, 'execute')`,
  );
  // The path is relative, so the tests must run from the root of the repository. Names that start
  // with an underscore or contain a dot are left out.
  const functions = (await readdir('supabase/functions')).filter((name) => !/^_|\./.test(name) && name !== 'sign-in');
  const answers = await Promise.all([
    ...tables.map(async ({ name }) => [name, (await stolen.from(name).select()).status]),
    ...procedures.map(async ({ name, given }) => [name, (await stolen.rpc(name, given)).status]),
    ...functions.map(async (name) => [
      name,
      (await stolen.functions.invoke(name, { body: { kind: 'message', roomId: circle.id } })).error?.context.status,
    ]),
  ]);
  // If the catalog queries found nothing, the check below would pass on an empty list; this
  // prevents that.
  expect(answers.length).toBeGreaterThan(100);
  expect(answers.filter(([, status]) => status !== 401)).toEqual([]);

  for (const { bucket, folder, file } of files) {
    const theirs = stolen.storage.from(bucket);
    const path = `${folder}/1`;
    const tries = [
      await theirs.download(path),
      await theirs.createSignedUrl(path, 60),
      await theirs.upload(`${folder}/2`, file()),
    ];
    expect([bucket, ...tries.map(({ error }) => error)]).toEqual([bucket, ...tries.map(() => expect.anything())]);
    expect([(await theirs.list(folder)).data, (await theirs.remove([path])).data]).toEqual([[], []]);
    // The remaining session still opens the file, so the removal tried above took nothing and
    // ending the others did not harm this one.
    expect((await here.storage.from(bucket).download(path)).error).toBeNull();
  }
  expect((await stolen.auth.refreshSession()).error).toMatchObject({ name: 'AuthSessionMissingError' });
});

it('answers once more to whoever deleted their account and never heard so', async () => {
  const [ann] = await people(backend.db, 'Ann');
  const client = await signedIn(ann);
  // The same client goes on after its account is gone. A repeated deletion and the list of uploads
  // still answer without error, so a phone that lost the first reply can finish; other calls get
  // 401, as checked below.
  for (const procedure of ['delete_my_account', 'my_uploads', 'delete_my_account']) {
    expect([procedure, (await client.rpc(procedure)).error]).toEqual([procedure, null]);
  }
  expect((await client.rpc('my_unread_rooms')).status).toBe(401);
});
