/*
 * Turns a finished game into the words, rows and buttons of the result page. Only a game with
 * status "won" has a winner; without one the page says that the game ended, and why. The button
 * for another game carries the user's consent over before it starts anything.
 */
import type { ControllerProps } from '@/games/sessions/live/gameProps';
import { HcResult } from './HcPages';
import { carryHcConsent, hasHcConsent } from './hotColdData';
import { clock, hiderOf, nextHider, resultRows, rowValue } from './hotColdRules';

/** How a game of hot and cold ended. */
export function HcOver({ game, me, nameOf, onAgain, againLabel, onBack, busy, error }: ControllerProps['hotcold']) {
  const hider = hiderOf(game);
  const youOr = (userId: string) => (userId === me ? 'You' : nameOf(userId));
  const hiderName = hider && youOr(hider);
  const winner = game.status === 'won' ? (game.winners[0] ?? null) : null;
  // The number in board[1] counts from 1, so 3 reads scores[2]. When it is missing the index
  // becomes -1, which finds nothing, and the clock is given 0.
  const lasted = clock(game.scores[(game.board[1] ?? 0) - 1] ?? 0);
  const next = nextHider(game);
  const nextLabel = next === null ? 'Play again' : next === me ? 'You hide next' : `${nameOf(next)} hides next`;
  const stopped = game.endedBy ? `${hiderName} stopped hiding.` : 'Nobody was found this time.';
  // Asked after the line above, which would read "null stopped hiding." without a hider.
  const endedSub = hiderName === null ? 'Nobody hid this time.' : stopped;
  const words =
    winner === null
      ? {
          kicker: 'Hot & Cold',
          title: 'This game ended',
          sub: endedSub,
        }
      : {
          kicker: winner === hider ? 'Nobody found them' : 'Found them first',
          title: winner === me ? 'You win' : `${nameOf(winner)} wins`,
          sub: `${hiderName ?? 'The hider'} lasted ${lasted}`,
        };
  function again(start: () => void) {
    // Who never said yes is asked in the next game.
    if (hasHcConsent(game.id, game.circleId, me)) carryHcConsent(game.circleId, me);
    // Comes last, so that the consent is already carried over when the next game starts.
    start();
  }
  return (
    <HcResult
      {...words}
      winner={winner === null ? null : { userId: winner, name: youOr(winner) }}
      me={me}
      rows={resultRows(game).map((row) => ({
        person: { userId: row.userId, name: youOr(row.userId) },
        value: rowValue(row),
        muted: row.state !== 'found',
      }))}
      againLabel={againLabel ?? nextLabel}
      onAgain={onAgain && (() => again(onAgain))}
      onDone={onBack}
      busy={busy}
      error={error}
    />
  );
}
