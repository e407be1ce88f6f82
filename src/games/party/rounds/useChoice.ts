import { useState } from 'react';
import { humanError } from '@/backend/client/humanError';
import { useOfflineOver } from '@/backend/client/useOfflineOver';
import { report } from '@/backend/client/report';
import type { CircleGame } from '@/backend/models/game';
import { refusalLine } from '@/games/sessions/model/refusals';

type Failure = { sentence: string; /** The server said no, so it can't have counted. */ isRefused: boolean };
type Choice<Pick> = { round: number; pick: Pick; failure: Failure | null };

export const sentenceFor = (error: unknown, fallback: string): string =>
  refusalLine(error) ?? humanError(error, fallback);

type Options = {
  game: CircleGame;
  /** Whether the row shows that the user has chosen in its round. */
  hasChosen: (game: CircleGame) => boolean;
  refresh: () => Promise<void>;
};

/**
 * What the user chooses in each round. It shows at once, and is taken back when it fails, unless the game tells that it
 * counted and only its answer was lost.
 */
export function useChoice<Pick>({ game, hasChosen, refresh }: Options) {
  const [choice, setChoice] = useState<Choice<Pick> | null>(null);
  useOfflineOver(choice?.failure?.sentence, () => setChoice(null));
  const { round } = game;
  const failure = choice?.failure;
  const isFailed = !!failure && (failure.isRefused || !hasChosen({ ...game, round: choice.round }));
  return {
    picked: choice?.round === round && !isFailed ? choice.pick : null,
    /** Stays until the next choice, also in later rounds. */
    error: isFailed ? failure.sentence : null,
    forget: () => setChoice(null),
    async choose(pick: Pick, send: () => Promise<void>, where: string, fallback: string): Promise<void> {
      setChoice({ round, pick, failure: null });
      try {
        await send();
      } catch (error) {
        report(error, where);
        const sentence = sentenceFor(error, fallback);
        setChoice({ round, pick, failure: { sentence, isRefused: refusalLine(error) !== null } });
        await refresh();
      }
    },
  };
}
