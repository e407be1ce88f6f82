import type { Session } from '@supabase/supabase-js';
import { supabase } from '@/backend/client/supabase';
import { setOwner } from '@/backend/data/owner';
import { exportChat, readHistory } from '@/details/export/exportChat';
import { createListeners } from '@/listeners';
import { openChat } from '@/rooms/thread/openChat';
import { queueText } from '@/rooms/thread/queueing';

export type Place = { id: string; memberId: string };
type Chat = ReturnType<typeof openChat> & { close(): void };

const open = new Map<string, Chat>();
const chatIn = ({ id }: Place): Chat => {
  const chat = open.get(id);
  if (!chat) throw new Error('The chat is not open.');
  return chat;
};

const now = () => performance.timeOrigin + performance.now(); // the same in every window
const told = createListeners<[body: unknown]>();

/** When it came true, asked whenever something has changed. */
const momentOf = (follow: (listener: (body?: unknown) => void) => () => void, isSo: (body?: unknown) => boolean) =>
  new Promise<number>((resolve) => {
    const release = follow((body) => {
      if (!isSo(body)) return;
      release();
      resolve(now());
    });
  });

/** The engine of the chats without any screen, and beside it what it is measured against: the client alone. */
const chats = {
  async start(session: Session): Promise<void> {
    await supabase.auth.setSession(session);
    setOwner(session.user.id);
  },
  /** Opens a chat, anew when it is open. Answers the milliseconds until its first page is in. */
  async open(place: Place): Promise<number> {
    open.get(place.id)?.close();
    const chat = openChat(place.id);
    const { state } = chat.thread;
    const served = momentOf(state.subscribe, () => state.get().served);
    const began = now();
    open.set(place.id, { ...chat, close: chat.start() });
    chat.outbox.join(place.memberId);
    return (await served) - began;
  },
  /** Reads all that is older, and answers the milliseconds that each page took. */
  async readAll(place: Place): Promise<number[]> {
    const { thread } = chatIn(place);
    const times: number[] = [];
    while (thread.state.get().hasOlder) {
      const began = now();
      await thread.loadOlder();
      times.push(now() - began);
    }
    return times;
  },
  /** Puts a chat into an archive. Answers the milliseconds until it was read, and until all was done. */
  async export({ id }: Place): Promise<[read: number, done: number]> {
    const began = now();
    const history = await readHistory(id);
    const read = now() - began;
    await exportChat({ room: { kind: 'friends' }, title: 'Evening', history, withMedia: false, onProgress() {} });
    return [read, now() - began];
  },
  /** Writes a text, and answers when. */
  send(place: Place, body: string): number {
    const began = now();
    queueText(chatIn(place).outbox.add, body);
    return began;
  },
  /** When the chat holds the text. */
  arrival(place: Place, body: string): Promise<number> {
    const { state } = chatIn(place).thread;
    return momentOf(state.subscribe, () => state.get().messages.at(-1)?.body === body);
  },

  /** Has the client hear of a room's messages. */
  follow: ({ id }: Place) =>
    new Promise<void>((resolve) => {
      const wanted = {
        event: 'INSERT',
        schema: 'public',
        table: 'messages',
        filter: `constellation_id=eq.${id}`,
      } as const;
      const channel = supabase.channel('bare');
      channel.on('postgres_changes', wanted, (change) => void told.tell(change.new.body));
      channel.on('system', {}, () => resolve()).subscribe();
    }),
  /** The same as `send` and `arrival`, by the client alone. */
  async insert({ id, memberId }: Place, body: string): Promise<number> {
    const began = now();
    const row = { constellation_id: id, sender_member_id: memberId, body };
    const { error } = await supabase.from('messages').insert(row);
    if (error) throw error;
    return began;
  },
  telling: (_: Place, body: string): Promise<number> => momentOf(told.add, (heard) => heard === body),
};

export type Chats = typeof chats;
Object.assign(globalThis, { chats });
