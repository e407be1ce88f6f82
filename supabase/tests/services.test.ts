import { createClient, type RealtimePostgresChangesPayload } from '@supabase/supabase-js';
import { afterAll, beforeAll, expect, it } from 'vitest';
import { WebSocket } from 'ws';
import { startBackend, type Backend } from '../../local/backend';
import { people, room, type Person, type TestRoom } from './kit';

let backend: Backend;
beforeAll(async () => void (backend = await startBackend({ settings: { auth: { mailInterval: 0.001 } } })));
afterAll(() => backend.close());

const newClient = () => createClient(backend.url, backend.anonKey, { realtime: { transport: WebSocket as never } });

it("opens no account to a stranger who signed up with somebody's address before they did", async () => {
  const email = 'ada@velmora.example';
  const stranger = { email, password: 'known to a stranger' };
  expect((await newClient().auth.signUp(stranger)).error).toBeNull();
  const owner = newClient();
  await owner.auth.signInWithOtp({ email });
  const [mail] = await backend.mailbox.list(email);
  expect((await owner.auth.verifyOtp({ email, token: mail?.code ?? '', type: 'email' })).error).toBeNull();

  const setup = async () => (await owner.rpc('sign_in_setup')).data;
  expect(await setup()).toMatchObject({ email_proved: true, has_password: false, done: false });
  expect((await newClient().auth.signInWithPassword(stranger)).error).toMatchObject({ code: 'invalid_credentials' });
  expect((await owner.auth.updateUser({ password: 'known to its owner' })).error).toBeNull();
  expect(await setup()).toMatchObject({ done: true });
  expect((await newClient().auth.signInWithPassword(stranger)).error).toMatchObject({ code: 'invalid_credentials' });
});

/** What somebody's phone hears of these tables from now on. */
async function listen(person: Person, ...tables: string[]) {
  const heard: RealtimePostgresChangesPayload<Record<string, unknown>>[] = [];
  const client = newClient();
  await client.auth.signInWithPassword({ email: person.email, password: 'evening-light' });
  const channel = client.channel('everything');
  for (const table of tables) {
    channel.on('postgres_changes', { event: '*', schema: 'public', table }, (change) => heard.push(change));
  }
  await new Promise<void>((joined) =>
    channel.on('system', {}, ({ extension }) => extension === 'postgres_changes' && joined()).subscribe(),
  );
  return heard;
}

it('tells the members of a room, and no stranger, that a check-in was answered', async () => {
  const [ann, ben, cleo, stranger] = await people(backend.db, 'Ann', 'Ben', 'Cleo', 'Stray');
  const circle = await room(backend.db, 'friends', [ann, ben, cleo]);
  const own = await room(backend.db, 'friends', [stranger, cleo]);
  const [toCleo, toStranger] = [await listen(cleo, 'flares'), await listen(stranger, 'flares')];
  const ask = (by: Person, where: TestRoom, whom: Person) =>
    by.ask(`select send_flare($1, $2, 'home_safe', 'Home safe?')`, [where.id, where.member[whom.id]]);
  await ask(ann, circle, ben);
  await ben.ask(`update flares set answer = 'Home now'`);
  await ask(stranger, own, cleo); // changes are told in their order
  await expect.poll(() => toCleo).toHaveLength(3);
  expect(toCleo[1]).toMatchObject({ eventType: 'UPDATE', new: { constellation_id: circle.id, answer: 'Home now' } });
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
  await expect.poll(() => toBen).toHaveLength(2);
  toBen.length = 0;
  await ann.ask('select delete_message_for_everyone($1)', [secret?.id]);
  await say('What I said next');
  await ann.ask('select delete_my_account()');
  await expect.poll(() => toBen).toHaveLength(4);
  await ben.ask('select leave_constellation($1)', [circle.id]); // and with him the room and all its rows
  const told = toBen.filter(({ eventType }) => eventType === 'UPDATE');
  expect(told[0]).toMatchObject({ new: { id: secret?.id, body: null }, old: { id: secret?.id } });
  expect(JSON.stringify(told)).not.toMatch(/crane|said next/);
  const own = await room(backend.db, 'friends', [stranger]);
  await stranger.ask('insert into messages (constellation_id, sender_member_id, body) values ($1, $2, $3)', [
    own.id,
    own.member[stranger.id],
    'Nobody here',
  ]);
  await expect.poll(() => toStranger).not.toEqual([]);
  expect(toStranger).toMatchObject([{ new: { body: 'Nobody here' } }]); // changes are told in their order
});
