import { type AccountStorage, openAccountStorage } from '@/backend/data/accountStorage';
import { createStore } from '@/store';
import { createTurns } from '@/turns';

const RECENT_MAX = 32;
const keyOf = (userId: string | null) => `velmora.emoji.recent.${userId}`;

/** One list with its reads and writes in order, also when one view of it takes over from another. */
const inTurn = createTurns();

/** What the user picked last, newest first, for as long as it is shown. */
export function createRecentEmoji() {
  const emoji = createStore<readonly string[]>([]);
  const kept = openAccountStorage();
  return {
    emoji,
    read: () => inTurn(async () => emoji.set(await readRecentEmoji(kept))),
    /** Puts it in front. */
    add: (picked: string) =>
      inTurn(async () => {
        emoji.set(withRecent(emoji.get(), picked));
        await rememberEmoji(kept, emoji.get());
      }),
  };
}

const withRecent = (list: readonly string[], emoji: string): string[] =>
  [emoji, ...list.filter((other) => other !== emoji)].slice(0, RECENT_MAX);

async function readRecentEmoji({ userId, read }: AccountStorage): Promise<string[]> {
  try {
    const text = await read(keyOf(userId));
    const list: unknown = text && JSON.parse(text);
    return Array.isArray(list) ? list.filter((one) => typeof one === 'string') : [];
  } catch {
    return [];
  }
}

/** A list that can't be kept still shows until its view closes. */
const rememberEmoji = ({ userId, write }: AccountStorage, list: readonly string[]): Promise<void> =>
  write(keyOf(userId), JSON.stringify(list)).catch(() => {});
