/**
 * Holds what is known of each emoji without its pictures, and finds the emoji for a word. The keys
 * of `table` are the names, and the type, the list of names and part of the lookup map all come
 * from them, so a new emoji begins as a row there. `liveEmojiFor` trims and lower-cases its word
 * and asks the map, which knows names and aliases alike.
 */
export type LiveEmojiKind = 'feeling' | 'reaction' | 'couple';

/**
 * `as const` keeps each `kind` a literal; as a mere string it would not fit `LiveEmojiKind` in
 * `EMOJI_TABLE`.
 */
const table = {
  calm: { kind: 'feeling', ms: 3000, label: 'Calm' },
  restless: { kind: 'feeling', ms: 2000, label: 'Restless' },
  sensitive: { kind: 'feeling', ms: 3000, label: 'Sensitive' },
  low: { kind: 'feeling', ms: 3000, label: 'Low' },
  tired: { kind: 'feeling', ms: 3000, label: 'Tired' },
  excited: { kind: 'feeling', ms: 2000, label: 'Excited' },
  stressed: { kind: 'feeling', ms: 2000, label: 'Stressed' },
  happy: { kind: 'feeling', ms: 2000, label: 'Happy' },
  love: { kind: 'reaction', ms: 2000, label: 'Love' },
  laugh: { kind: 'reaction', ms: 2000, label: 'Laughing' },
  wow: { kind: 'reaction', ms: 2500, label: 'Wow' },
  sad: { kind: 'reaction', ms: 2500, label: 'Sad' },
  hug: { kind: 'reaction', ms: 2500, label: 'Hug' },
  gotit: { kind: 'reaction', ms: 2000, label: 'Got it' },
  fire: { kind: 'reaction', ms: 2000, label: 'Fire' },
  thanks: { kind: 'reaction', ms: 2500, label: 'Thank you' },
  party: { kind: 'reaction', ms: 2000, label: 'Party' },
  okay: { kind: 'reaction', ms: 2000, label: 'Okay' },
  homesafe: { kind: 'reaction', ms: 2500, label: 'Home safe' },
  couple: { kind: 'couple', ms: 2000, label: 'Us' },
} as const;

export type LiveEmojiName = keyof typeof table;

/** The set without its pictures, which `tools/liveEmoji.ts` draws. `ms` is the length of a loop. */
export const EMOJI_TABLE: Record<LiveEmojiName, { kind: LiveEmojiKind; ms: number; label: string }> = table;

/**
 * In the order of the table, which is also the order `LiveEmojiKit` shows. The cast is needed
 * because `Object.keys` returns plain strings.
 */
export const LIVE_EMOJI_NAMES = Object.keys(table) as LiveEmojiName[];

/** Other words for them. The first six are feelings as the backend names them. */
export const LIVE_EMOJI_ALIAS: Record<string, LiveEmojiName> = {
  steady: 'calm',
  wired: 'restless',
  tender: 'sensitive',
  flat: 'tired',
  buzzing: 'excited',
  frayed: 'stressed',
  peaceful: 'calm',
  anxious: 'stressed',
  loved: 'love',
  heart: 'love',
  ok: 'okay',
  thank: 'thanks',
  'thank you': 'thanks',
  'got it': 'gotit',
  'home safe': 'homesafe',
  "i'm home": 'homesafe',
  'home now': 'homesafe',
  us: 'couple',
};

/**
 * Names come after the aliases, so a name would win over an alias spelt the same. Keys have to be
 * lower case and trimmed, or no word finds them: ' Thank You ' is looked up as 'thank you' and
 * gives `thanks`. A Map has no inherited keys, so 'constructor' finds nothing.
 */
const names = new Map<string, LiveEmojiName>([
  ...Object.entries(LIVE_EMOJI_ALIAS),
  ...LIVE_EMOJI_NAMES.map((name) => [name, name] as const),
]);

/** The emoji for a word, in whatever letters. */
export const liveEmojiFor = (word?: string | null): LiveEmojiName | null =>
  names.get(word?.trim().toLowerCase() ?? '') ?? null;
