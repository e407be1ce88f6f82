import type { DgFeedEntry, DgVerdict } from './dgRules';

export type DgFeedLine = {
  key: string;
  /** Nobody, where the game speaks. */ who: string | null;
  text: string;
  state: DgVerdict;
};

/** What the others guess, as the drawer or a guesser reads it. */
export const feedLines = (
  feed: readonly DgFeedEntry[],
  youOr: (userId: string) => string,
  isDrawer: boolean,
): DgFeedLine[] =>
  feed.map(({ userId, body, verdict, points }, index) => {
    const who = youOr(userId);
    const right = isDrawer ? `${who} guessed it · +${points}` : `${who} got it`;
    return { key: `${index} ${userId}`, who, text: verdict === 'right' ? right : (body ?? ''), state: verdict };
  });
