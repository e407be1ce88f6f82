import { currentUserId } from '@/backend/client/currentUser';
import { storage } from '@/platform/storage';
import { createStore } from '@/store';
import { createTurns } from '@/turns';

const RECENT_MAX = 32;
const keyOf = (userId: string) => `velmora.emoji.recent.${userId}`;

/** One list with its reads and writes in order, also when one view of it takes over from another. */
const inTurn = createTurns();

/** What the user picked last, newest first, for as long as it is shown. */
export function createRecentEmoji() {
  const emoji = createStore<readonly string[]>([]);
  return {
    emoji,
    read: () => inTurn(async () => emoji.set(await readRecentEmoji())),
    /** Puts it in front. */
    add: (picked: string) =>
      inTurn(async () => {
        emoji.set(withRecent(emoji.get(), picked));
        await rememberEmoji(emoji.get());
      }),
  };
}

const withRecent = (list: readonly string[], emoji: string): string[] =>
  [emoji, ...list.filter((other) => other !== emoji)].slice(0, RECENT_MAX);

async function readRecentEmoji(): Promise<string[]> {
  try {
    const userId = await currentUserId();
    const text = userId && (await storage.read(keyOf(userId)));
    const list: unknown = text && JSON.parse(text);
    return Array.isArray(list) ? list.filter((one) => typeof one === 'string') : [];
  } catch {
    return [];
  }
}

/** A list that can't be kept still shows until its view closes. */
async function rememberEmoji(list: readonly string[]): Promise<void> {
  const userId = await currentUserId().catch(() => null);
  if (userId) await storage.write(keyOf(userId), JSON.stringify(list)).catch(() => {});
}
