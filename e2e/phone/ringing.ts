import { createClient } from '@supabase/supabase-js';
import WebSocket from 'ws';
import type { Backend } from '../../local/backend';
import type { Phone } from './fake/phone';
import { PASSWORD } from './world';

/** Ada's and Noor's. */
export const ROOM = 'd14ec001-0000-4000-8000-000000000000';

/** The newest push of a kind, as a phone gets it. */
export async function pushOf({ db }: Backend, kind: string) {
  type Row = { data: Record<string, string>; tag: string; channel: string | null; title: string; body: string };
  const { rows } = await db.query<Row>('select * from private.push_outbox where kind = $1 order by id desc', [kind]);
  const { data = {}, tag = '', channel, title = '', body: message = '' } = rows[0] ?? {};
  return { ...data, tag, ...(channel && { title, message, channelId: channel }) };
}

/** Noor calls Ada, as her app does, until the test says what becomes of it. */
export async function callAda(backend: Backend, ringId: string, callKind: 'audio' | 'video' = 'audio') {
  const { url, anonKey } = backend;
  const noor = createClient(url, anonKey, { realtime: { transport: WebSocket as never } });
  await noor.auth.signInWithPassword({ email: 'noor@velmora.test', password: PASSWORD });
  const { data: members } = await noor.from('memberships').select('user_id').eq('constellation_id', ROOM);
  const to = (members ?? []).map(({ user_id }) => String(user_id)).toSorted();
  const call = { ringId, to, callKey: `dm:${to.join(':')}`, mode: 'direct' };
  const say = async (message: object) =>
    await noor.rpc('relay_signal', { p_topic: `ring:${ROOM}`, p_event: 'ring', p_payload: { ...call, ...message } });
  const ring = () => say({ kind: 'ring', userId: '-', name: 'Noor', callKind, people: [] });
  let timer: ReturnType<typeof setInterval> | undefined;
  /** Wakes Ada's phone, and answers the push that it gets. */
  async function wake(kind: 'call' | 'call-cancel', why = 'gone') {
    await noor.functions.invoke('ring', { body: { ...call, kind, roomId: ROOM, media: callKind, why } });
    return pushOf(backend, kind);
  }
  /** Says no more, and takes nothing back. */
  const fallSilent = () => clearInterval(timer);
  return {
    wake,
    fallSilent,
    async repeat() {
      await ring();
      timer = setInterval(ring, 1_000);
    },
    async giveUp() {
      fallSilent();
      await say({ kind: 'cancel', why: 'hung-up' });
    },
  };
}

export async function answerVideo(phone: Phone) {
  await phone.see('Answer');
  await new Promise((resolve) => setTimeout(resolve, 1_000)); // a press counts once the ring can be seen
  await phone.press('Answer video call');
}
