/*
 * Looks for an emoji's animation in memory, then on disk, then at the service, and keeps what it
 * learns. An emoji can have several codes, tried in order: 'missing' leads on to the next code,
 * while null from the service means that nothing is known for now and ends the search. Loads of
 * the same emoji that overlap share one promise.
 */
import { report } from '@/backend/client/report';
import { files } from '@/platform/files/files';
import type { Files } from '@/platform/files/files.types';
import type { Animation } from '@/platform/pictures/vectorAnimation.types';
import { notoCodes, notoUrl } from '../emojiSequences';

const MOST_HELD = 32;
const MOST_CHARACTERS = 1_500_000;

type Kept = Pick<Files, 'cache' | 'readText' | 'remove' | 'size' | 'write'>;

/** The animations of emoji: each is fetched once, and so is the news that there is none. */
export function createEmojiAnimations(files: Kept, ask: (address: string) => Promise<Response>) {
  const held = new Map<string, Animation>();
  // Only loads under way; load takes its entry out when it ends, so a failed one can be tried
  // again.
  const loading = new Map<string, Promise<Animation | null>>();
  const fileOf = (code: string, ending: 'json' | 'none') => `${files.cache}noto-emoji/${code}.${ending}`;

  async function find(emoji: string): Promise<Animation | null> {
    for (const code of notoCodes(emoji)) {
      // Null from kept means that the disk knows nothing, so the service is asked. 'missing' isn't
      // null and saves the request.
      const found = (await kept(code)) ?? (await fetched(code));
      if (found !== 'missing') return found;
    }
    return null;
  }

  async function kept(code: string): Promise<Animation | 'missing' | null> {
    const [file, mark] = [fileOf(code, 'json'), fileOf(code, 'none')];
    const text = await files.readText(file).catch(() => null);
    const animation = animationOf(text ?? '');
    if (animation) return animation;
    if (text !== null) await files.remove(file).catch(() => {}); // it has broken
    // Compared with null, since a size of 0 still means that the mark is there.
    return (await files.size(mark).catch(() => null)) === null ? null : 'missing';
  }

  async function fetched(code: string): Promise<Animation | 'missing' | null> {
    const answer = await asked(code).catch(() => null);
    // Only these two statuses are remembered as a no. After a 500 or a lost connection no mark is
    // written, and the next load asks again.
    if (answer?.status === 403 || answer?.status === 404) {
      await files.write(fileOf(code, 'none'), '').catch(() => {});
      return 'missing';
    }
    const text = answer?.ok ? await answer.text().catch(() => '') : '';
    const animation = animationOf(text);
    if (animation) {
      await files.write(fileOf(code, 'json'), text).catch((error: unknown) => report(error, 'noto.cache'));
    }
    return animation;
  }

  // Async, so that an error thrown by notoUrl becomes a rejection, which fetched catches.
  const asked = async (code: string) => ask(notoUrl(code));

  async function load(emoji: string): Promise<Animation | null> {
    try {
      const animation = await find(emoji);
      if (animation) hold(emoji, animation);
      return animation;
    } catch (error) {
      report(error, 'noto.load');
      return null;
    } finally {
      loading.delete(emoji);
    }
  }

  function hold(emoji: string, animation: Animation) {
    held.set(emoji, animation);
    // A Map lists its keys in the order they were added, so the first is the oldest. Adding a 33rd
    // drops it.
    const [oldest] = held.keys();
    if (held.size > MOST_HELD && oldest !== undefined) held.delete(oldest);
  }

  return {
    /** The one in memory. */
    held: (emoji: string): Animation | null => held.get(emoji) ?? null,
    /** Null when there is none, or none for now. */
    load(emoji: string): Promise<Animation | null> {
      const known = held.get(emoji);
      if (known) return Promise.resolve(known);
      // This load is the function above, not the method it stands in.
      const pending = loading.get(emoji) ?? load(emoji);
      loading.set(emoji, pending);
      return pending;
    },
  };
}

function animationOf(text: string): Animation | null {
  // Checked before parsing, so that a huge text costs nothing more.
  if (text.length > MOST_CHARACTERS) return null;
  try {
    const value: unknown = JSON.parse(text);
    return isAnimation(value) ? value : null;
  } catch {
    return null;
  }
}

const isAnimation = (value: unknown): value is Animation =>
  typeof value === 'object' && value !== null && 'layers' in value && Array.isArray(value.layers);

/**
 * Sent without cookies. The arrow looks fetch up at each call, so one that is replaced later is
 * used too.
 */
export const emojiAnimations = createEmojiAnimations(files, (address) => fetch(address, { credentials: 'omit' }));
