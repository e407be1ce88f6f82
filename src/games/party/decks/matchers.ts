/** Whether two picked the same of a pair. */
export const ratherMatch = (a: unknown, b: unknown): boolean => a === b;

/** Each says "me" or "you" from their own side, so two different picks name the same person. */
export const likelyAgree = (a: unknown, b: unknown): boolean => a !== b;

/** How many of the picks are right. */
export const triviaScore = (answers: readonly number[], picks: readonly number[]): number =>
  picks.filter((pick, index) => pick === answers[index]).length;

/** Whether a guess comes close to the answer: the same words, or one within the other, whatever the punctuation. */
export function guessClose(a: string, b: string): boolean {
  const [one, other] = [bare(a), bare(b)];
  return one !== '' && other !== '' && (one.includes(other) || other.includes(one));
}

const bare = (text: string): string =>
  text
    .toLowerCase()
    .replace(/[^\p{L}\p{N} ]/gu, '')
    .replace(/ +/g, ' ')
    .trim();
