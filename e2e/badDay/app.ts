import { statusOf } from '@/account/authState';
import { createAccount } from '@/account/createAccount';
import { endOtherSessions } from '@/account/devices';
import { onBackOnline } from '@/backend/client/online';
import { currentStay } from '@/backend/data/owner';
import { createSecretChat } from '@/couples/secret/secretChat';
import { secretService } from '@/couples/secret/service/appSecrets';
import { onSecret } from '@/couples/secret/service/secretBackend';
import { createReactions } from '@/expressions/reactions/reactions';
import { onReaction, readReactions, setReaction } from '@/expressions/reactions/reactionsData';
import * as coupleGames from '@/games/sessions/data/coupleGames';
import { momentCalls } from '@/moments/outbox/momentCalls';
import { createMomentOutbox } from '@/moments/outbox/momentOutbox';
import * as events from '@/plans/data/events';
import * as goals from '@/plans/data/goals';
import * as lists from '@/plans/data/lists';
import { readCachedReactions, saveCachedReactions } from '@/rooms/cache/messageCache';
import { removeMember } from '@/rooms/members';
import { blockPerson } from '@/rooms/people/blocks';
import { createRooms } from '@/rooms/roomsStore';
import { openChat } from '@/rooms/thread/openChat';
import { queueText } from '@/rooms/thread/queueing';
import { sendLeft } from '@/rooms/thread/sendLeft';

const reactionCalls = { readReactions, setReaction, onReaction, readCachedReactions, saveCachedReactions };

/** A chat as its screen holds it. */
function showChat(roomId: string, me: string) {
  const chat = openChat(roomId);
  const reactions = createReactions(roomId, me, reactionCalls);
  const follow = () => reactions.follow(chat.thread.state.get().messages.map(({ id }) => id));
  const releases = [chat.start(), reactions.start(), chat.thread.state.subscribe(follow)];
  return { ...chat, reactions, close: () => releases.forEach((release) => release()) };
}

function openMoments() {
  const { userId: owner, isHere: isCurrent } = currentStay();
  return createMomentOutbox(momentCalls, { owner, isCurrent });
}

/** The app without its screens, as its providers hold it together: who is signed in, their rooms and every chat. */
export function openApp() {
  const { session, actions } = createAccount();
  const rooms = createRooms();
  const chats = new Map<string, ReturnType<typeof showChat>>();
  let me: string | undefined;
  let moments: ReturnType<typeof openMoments> | null = null;
  let leave = () => {};

  function showChats() {
    const known = me ? rooms.allRooms.get() : [];
    for (const [id, chat] of chats) {
      if (known.some((room) => room.id === id)) continue;
      chat.close();
      chats.delete(id);
    }
    for (const { id, memberId } of known) {
      if (!chats.has(id)) chats.set(id, showChat(id, me ?? ''));
      chats.get(id)?.outbox.join(memberId);
    }
  }

  function settle() {
    const state = session.state.get();
    const now = statusOf(state) === 'ready' ? state.session?.user.id : undefined;
    if (now === me) return;
    leave();
    me = now;
    if (!now) return;
    moments = openMoments();
    const releases = [rooms.allRooms.subscribe(showChats), rooms.start(now), sendLeft(rooms.allRooms), moments.start()];
    leave = () => {
      leave = () => {};
      me = undefined;
      moments = null;
      releases.forEach((release) => release());
      showChats();
    };
  }

  session.state.subscribe(settle);
  session.start();
  return {
    status: () => statusOf(session.state.get()),
    signIn: actions.signInWithPassword,
    endOtherSessions,
    rooms: rooms.allRooms,
    chats,

    /** Answers the id that the message will have. */
    write(roomId: string, text: string, replyTo?: string): string | undefined {
      const outbox = chats.get(roomId)?.outbox;
      return outbox && queueText(outbox.add, text, replyTo) ? outbox.items.get().at(-1)?.localId : undefined;
    },
    shareMoment(roomId: string, caption: string, recipients: string[]) {
      moments?.share({ kind: 'text', caption, captionAt: null, targets: [{ roomId, recipients }] });
      return moments !== null;
    },
    unsentMoments: () => moments?.items.get().length ?? 0,
    openSecretChat(room: string, partner: { userId: string; name: string }) {
      const chat = createSecretChat(
        { service: secretService(), listen: onSecret, onBackOnline },
        { me: me ?? '', room, partner },
      );
      return { ...chat, close: chat.start() };
    },
    removeMember,
    blockPerson,
    ...coupleGames,
    ...events,
    ...goals,
    ...lists,
  };
}

export type App = ReturnType<typeof openApp>;
