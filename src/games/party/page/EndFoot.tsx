/*
 * Stacks an error, a button to play again and a way back, in that order. The first two show only
 * when given; while busy, the start button is disabled but the way back stays open.
 */
import { SecondaryPill, StartPill } from '@/games/kit/trivia/triviaButtons';
import { TriviaLine } from '@/games/kit/trivia/TriviaLine';

type Props = {
  onAgain?: () => void;
  againLabel?: string;
  busy: boolean;
  error: string | null;
  backLabel: string;
  onBack: () => void;
};

/** What one can do once a game is over. */
export function EndFoot({ onAgain, againLabel = 'Play again', busy, error, backLabel, onBack }: Props) {
  return (
    <>
      {error && <TriviaLine tone="error">{error}</TriviaLine>}
      {onAgain && <StartPill label={busy ? 'Starting…' : againLabel} onPress={onAgain} disabled={busy} />}
      <SecondaryPill label={backLabel} onPress={onBack} />
    </>
  );
}
