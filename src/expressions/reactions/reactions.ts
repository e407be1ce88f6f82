import { report } from '@/backend/client/report';
import { microsOf } from '@/backend/models/time';
import type { MessageCache } from '@/rooms/cache/messageCache.types';
import { createStore } from '@/store';
import { groupReactions, isReactionEmoji, nextReaction, type Reaction, type ReactionGroup } from './reaction';

const SAVE_AFTER_MS = 600;

type Calls = Pick<MessageCache, 'readCachedReactions' | 'saveCachedReactions'> & {
  readReactions(roomId: string, messageIds: readonly string[]): Promise<Reaction[]>;
  setReaction(messageId: string, emoji: string | null): Promise<void>;
  onReaction(roomId: string, onChange: (reaction: Reaction) => void, onGap: () => void): () => void;
};

/** Steps count what was learnt since the chat opened: they tell what came first, which no phone's clock does. */
type Known = Reaction & { step: number };

type Change = Pick<Reaction, 'emoji'>;

/** The user's own changes to one message. */
type Own = {
  /** The newest, until the backend has answered. */
  waiting: Change | null;
  /** The one that is on its way. The feed can be quicker than the answer. */
  sent: (Change & { isHeard: boolean }) | null;
  /** The last one that the backend took, until the feed or a read tells of it. */
  taken: (Change & { step: number }) | null;
};

/**
 * The reactions to the messages of an open chat. However late, doubled or out of order answers and feed arrive, they come
 * to show what the backend holds. The user's own changes show at once.
 */
export function createReactions(roomId: string | null, me: string | null, calls: Calls) {
  const groups = createStore<ReadonlyMap<string, readonly ReactionGroup[]>>(new Map());
  const newest = createStore<Reaction | null>(null);
  const known = new Map<string, Map<string, Known>>(); // by message and person
  const own = new Map<string, Own>();
  const met = new Set<string>(); // the messages that the chat has loaded
  const stale = new Set<string>(); // those to read, or to read again
  const read = new Set<string>(); // those that the backend has told of
  const unsaved = new Set<string>();
  let step = 0;
  let isOpen = false;
  let isReading = false;
  let saving: ReturnType<typeof setTimeout> | undefined;

  const knownOn = (messageId: string): Known[] => [...(known.get(messageId)?.values() ?? [])];

  function take(reaction: Reaction, at: number) {
    const people = known.get(reaction.messageId) ?? new Map<string, Known>();
    const held = people.get(reaction.userId);
    if (held && microsOf(held.createdAt) > microsOf(reaction.createdAt)) return;
    known.set(reaction.messageId, people.set(reaction.userId, { ...reaction, step: at }));
  }

  function learn(reaction: Reaction) {
    take(reaction, step);
    const mine = reaction.userId === me ? own.get(reaction.messageId) : undefined;
    if (mine?.sent?.emoji === reaction.emoji) mine.sent.isHeard = true;
    if (mine?.taken?.emoji === reaction.emoji) mine.taken = null;
  }

  function groupsOn(messageId: string): ReactionGroup[] {
    const reactions = knownOn(messageId).sort((a, b) => microsOf(a.createdAt) - microsOf(b.createdAt));
    const change = own.get(messageId)?.waiting ?? own.get(messageId)?.taken;
    if (!me || !change) return groupReactions(reactions, me);
    const others = reactions.filter(({ userId }) => userId !== me);
    return groupReactions([...others, { userId: me, emoji: change.emoji }], me);
  }

  /** Messages whose reactions are the same as before keep their list, so that only the others are drawn anew. */
  function show(messageIds: Iterable<string>) {
    const next = new Map(groups.get());
    let hasChanged = false;
    for (const id of messageIds) {
      const now = groupsOn(id);
      unsaved.add(id);
      if (JSON.stringify(now) === JSON.stringify(next.get(id) ?? [])) continue;
      next.set(id, now);
      hasChanged = true;
    }
    if (hasChanged) groups.set(next);
    clearTimeout(saving);
    if (isOpen) saving = setTimeout(save, SAVE_AFTER_MS);
  }

  function save() {
    clearTimeout(saving);
    const ids = [...unsaved].filter((id) => read.has(id));
    unsaved.clear();
    if (!roomId || !me || ids.length === 0) return;
    const reactions = ids.flatMap(knownOn).flatMap(({ messageId, userId, emoji, createdAt }) => {
      return isReactionEmoji(emoji) ? [{ messageId, userId, emoji, createdAt }] : [];
    });
    void calls.saveCachedReactions(me, roomId, ids, reactions);
  }

  async function showCached(room: string, owner: string) {
    const cached = await calls.readCachedReactions(owner, room);
    const unread = cached.filter(({ messageId }) => !read.has(messageId));
    for (const reaction of unread) take(reaction, 0);
    show(unread.map(({ messageId }) => messageId));
  }

  /** What the backend no longer tells of, and was not heard since it was asked, is gone. */
  function answered(messageIds: readonly string[], reactions: readonly Reaction[], askedAt: number) {
    for (const id of messageIds) {
      read.add(id);
      for (const { userId, step: at } of knownOn(id)) if (at <= askedAt) known.get(id)?.delete(userId);
      const mine = own.get(id);
      if (mine?.taken && mine.taken.step <= askedAt) mine.taken = null;
    }
    step++;
    reactions.forEach(learn);
    show(messageIds);
  }

  async function readStale() {
    if (!roomId || isReading) return;
    isReading = true;
    while (isOpen && stale.size > 0) {
      const ids = [...stale];
      const askedAt = step;
      stale.clear();
      try {
        answered(ids, await calls.readReactions(roomId, ids), askedAt);
      } catch (error) {
        report(error, 'thread.reactions.read');
        for (const id of ids) stale.add(id); // for the next occasion
        break;
      }
    }
    isReading = false;
  }

  function readAll() {
    for (const id of met) stale.add(id);
    void readStale();
  }

  function hear(reaction: Reaction) {
    const { messageId, userId, emoji } = reaction;
    const emojiNow = () => known.get(messageId)?.get(userId)?.emoji;
    const before = emojiNow();
    step++;
    learn(reaction);
    show([messageId]);
    if (userId !== me && met.has(messageId) && isReactionEmoji(emoji) && emoji !== before && emoji === emojiNow()) {
      newest.set(reaction);
    }
  }

  /** Sends the newest change until there is none. Whoever taps on meanwhile leaves it one to send next. */
  async function send(messageId: string, mine: Own) {
    while (mine.waiting) {
      const change = mine.waiting;
      const sent = (mine.sent = { ...change, isHeard: false });
      try {
        await calls.setReaction(messageId, change.emoji);
        mine.taken = sent.isHeard ? null : { ...change, step: ++step };
      } catch (error) {
        report(error, 'thread.reactions.set');
        stale.add(messageId); // the backend may have taken it all the same
      }
      mine.sent = null;
      if (mine.waiting === change) mine.waiting = null;
    }
    show([messageId]);
    void readStale();
  }

  const mineOn = (messageId: string) => groupsOn(messageId).find(({ mine }) => mine)?.emoji ?? null;

  return {
    roomId,
    me,
    groups,
    /** What somebody else has just put under a message that the chat has loaded. */
    newest,

    start(): () => void {
      if (!roomId) return () => {};
      isOpen = true;
      if (me) void showCached(roomId, me);
      const release = calls.onReaction(roomId, hear, readAll);
      void readStale();
      return () => {
        isOpen = false;
        release();
        save();
      };
    },

    /** Takes the messages that the chat has loaded, and reads the reactions to new ones. */
    follow(messageIds: readonly string[]) {
      for (const id of messageIds) {
        if (!met.has(id)) stale.add(id);
        met.add(id);
      }
      void readStale();
    },

    /** Sets the user's reaction, changes it, or takes it back when it is this emoji already. */
    react(messageId: string, emoji: string) {
      if (!me) return;
      const mine = own.get(messageId) ?? { waiting: null, sent: null, taken: null };
      mine.waiting = { emoji: nextReaction(mineOn(messageId), emoji) };
      own.set(messageId, mine);
      show([messageId]);
      if (!mine.sent) void send(messageId, mine);
    },
  };
}
