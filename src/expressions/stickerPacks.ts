/** A sticker that the app draws itself, in the colours of the phone that shows it. */
type PackSticker = {
  /**
   * Must differ within its pack, because packSticker takes the first match. Two packs may share an
   * id, since the pack is looked up first.
   */
  id: string;
  /** What it shows, for screen readers. */
  label: string;
  /** What is written on it. */
  words?: string;
};

/**
 * Its id must differ from those of the other packs: packSticker looks only into the first pack
 * that matches, even when the sticker isn't in it.
 */
type StickerPack = { id: string; title: string; stickers: readonly PackSticker[] };

export const STICKER_PACKS: readonly StickerPack[] = [
  {
    id: 'orbit',
    title: 'Orbit',
    stickers: [
      { id: 'mark', label: 'Two speech bubbles, the Velmora mark' },
      { id: 'rings', label: 'Orbit rings with a light at the centre' },
      { id: 'star', label: 'A star' },
      { id: 'heart', label: 'A heart' },
      { id: 'two-hearts', label: 'Two hearts' },
      { id: 'light-on', label: 'A light left on', words: 'Leaving my light on' },
      { id: 'close', label: 'Two lights close together', words: 'Close by' },
      { id: 'sparkle', label: 'A sparkle' },
    ],
  },
  {
    id: 'words',
    title: 'Warm words',
    stickers: [
      { id: 'home-safe', label: 'Home safe', words: 'Home safe' },
      { id: 'on-my-way', label: 'On my way', words: 'On my way' },
      { id: 'thinking-of-you', label: 'Thinking of you', words: 'Thinking of you' },
      { id: 'miss-you', label: 'Miss you', words: 'Miss you' },
      { id: 'love-you', label: 'Love you', words: 'Love you' },
      { id: 'proud-of-you', label: 'Proud of you', words: 'Proud of you' },
      { id: 'call-me', label: 'Call me?', words: 'Call me?' },
      { id: 'here-for-you', label: 'Here for you', words: 'Here for you' },
    ],
  },
  {
    id: 'night',
    title: 'Night sky',
    stickers: [
      { id: 'moon', label: 'A crescent moon' },
      { id: 'goodnight', label: 'Goodnight, with a moon', words: 'Goodnight' },
      { id: 'good-morning', label: 'Good morning, with the sun', words: 'Good morning' },
      { id: 'sleep-well', label: 'Sleep well, with stars', words: 'Sleep well' },
      { id: 'shooting-star', label: 'A shooting star' },
      { id: 'stars', label: 'Three stars' },
    ],
  },
];

/** A sticker with its pack's id; null when there is no such one. */
export function packSticker(pack: string, id: string): (PackSticker & { pack: string }) | null {
  // An unknown pack ends the search at the optional chaining, so it gives the same undefined as an
  // unknown sticker in a known pack.
  const sticker = STICKER_PACKS.find((one) => one.id === pack)?.stickers.find((one) => one.id === id);
  // A copy, so that adding the pack's id leaves the shared list as it is. For example, 'night'
  // with 'moon' gives the moon with pack 'night', and 'words' with 'moon' gives null.
  return sticker ? { ...sticker, pack } : null;
}
