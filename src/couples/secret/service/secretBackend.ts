/*
 * Keeps the published keys and the waiting envelopes in Supabase for the secret chat service.
 * Errors are thrown on to the caller, except for a repeated insert. `onSecret` carries no rows: it
 * only signals that `waiting` is worth asking again, also after a gap or a new join.
 */
import { supabase } from '@/backend/client/supabase';
import { followRows } from '@/backend/realtime/rowFeed';
import { BATCH, type SecretBackend } from './secretService';

const DUPLICATE = '23505';

/** The server's side of the chat: two keys, and envelopes until they are taken. */
export const secretBackend: SecretBackend = {
  async readKey(userId) {
    const { data, error } = await supabase
      .from('secret_keys')
      .select('device_id, public_key')
      .eq('user_id', userId)
      .maybeSingle();
    if (error) throw error;
    // Without a row `data` is null, and so is the answer: no key is published.
    return data && { device: data.device_id, pub: data.public_key };
  },

  async publish({ device, pub }) {
    const { error } = await supabase.rpc('publish_secret_key', { p_device: device, p_key: pub });
    if (error) throw error;
  },

  async send(room, id, envelope) {
    const { error } = await supabase.from('secret_messages').insert({ id, constellation_id: room, envelope });
    // The id is there already when an earlier try arrived but its answer was lost, so that counts
    // as sent.
    if (error && error.code !== DUPLICATE) throw error;
  },

  // Null starts before every time, since PostgreSQL sorts `-infinity` first. Later batches pass
  // the `created` of the last row they saw.
  async waiting(room, me, after) {
    const { data, error } = await supabase
      .from('secret_messages')
      .select('id, envelope, created_at')
      .eq('constellation_id', room)
      .neq('sender_user_id', me)
      .gt('created_at', after ?? '-infinity')
      .order('created_at')
      .limit(BATCH);
    if (error) throw error;
    return data.map(({ id, envelope, created_at }) => ({ id, envelope, created: created_at }));
  },

  async remove(id) {
    const { error } = await supabase.from('secret_messages').delete().eq('id', id);
    if (error) throw error;
  },
};

/** Calls back whenever something may wait. */
export const onSecret = (room: string, changed: () => void): (() => void) =>
  followRows({
    name: `secret_messages:${room}`,
    table: 'secret_messages',
    changes: ['INSERT'],
    filter: `constellation_id=eq.${room}`,
    onRow: changed,
    onGap: changed,
    onJoin: changed,
  });
