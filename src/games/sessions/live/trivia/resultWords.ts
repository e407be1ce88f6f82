/**
 * Words the outcome of a trivia game from plain scores, for the headline and for each card.
 */
type Scored = { userId: string; score: number };
type NameOf = (userId: string) => string;

/** The words over the result of a trivia game. */
export function resultWords(people: readonly Scored[], user: string | null, nameOf: NameOf) {
  // The 0 keeps an empty list from giving -Infinity.
  const best = Math.max(0, ...people.map(({ score }) => score));
  const top = people.filter(({ score }) => score === best).map(({ userId }) => userId);
  const isTop = user !== null && top.includes(user);
  const tie = top.length > 1;
  // Ties come before the user's win: with 7, 7, 5 even those at 7 get won: false, and callers must
  // look at tie as well.
  if (tie) {
    const line = isTop ? 'Rematch to settle it.' : `${top.map(nameOf).join(' and ')} share it.`;
    return { head: "It's a tie!", line, won: false, tie };
  }
  if (isTop) return { head: 'You won!', line: 'Bragging rights until the next round.', won: true, tie };
  return { head: `${nameOf(top[0] ?? '')} wins`, line: 'So close. Run it back?', won: false, tie };
}

/** What one person's card adds to their score. */
export function resultNote(score: number, best: number, tie: boolean): string {
  if (score < best) return `${best - score} behind`;
  return tie ? 'Tied for first' : 'Winner';
}
