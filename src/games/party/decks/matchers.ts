/** Whether two picked the same of a pair. */
export const ratherMatch = (a: unknown, b: unknown): boolean => a === b;

/** Each says "me" or "you" from their own side, so two different picks name the same person. */
export const likelyAgree = (a: unknown, b: unknown): boolean => a !== b;

/** How many of the picks are right. */
export const triviaScore = (answers: readonly number[], picks: readonly number[]): number =>
  picks.filter((pick, index) => pick === answers[index]).length;

/**
 * Whether a guess comes close to the answer: the same letters, or one within the other, whatever the spaces, accents and
 * punctuation. A single letter is only close to itself.
 */
export function guessClose(a: string, b: string): boolean {
  const [one, other] = [bare(a), bare(b)];
  if ([...one].length < 2 || [...other].length < 2) return one !== '' && one === other;
  return one.includes(other) || other.includes(one);
}

const bare = (text: string): string =>
  text
    .toLowerCase()
    .normalize('NFD')
    .replace(/[^\p{L}\p{N}]/gu, '')
    .normalize('NFC'); // or a syllable of Hangul would count as several letters
