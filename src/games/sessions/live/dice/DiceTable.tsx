/*
 * Draws the roll on the table with its caption, for games that have begun. `dice` says which
 * seat's roll lies there, and the faces are looked up in the game by that seat.
 */
import { DiceStage } from '@/games/kit/pieces/DiceStage';
import { facesOf, hasRolled, isLive, isSeated, neverBegan } from '../../model/circleGame';
import type { Play } from '../play';

/** The latest roll, as it falls. */
export function DiceTable({ play }: { play: Play }) {
  const { game, me, busy, nameOf, dice } = play;
  if (game.status === 'open' || neverBegan(game)) return null;
  const { roll, rolling } = dice;
  const faces = roll && facesOf(game, roll.seat);
  // Together with `busy` this sets the dice rolling, so another call under way doesn't move them
  // once the user has rolled.
  const isDue = isLive(game) && isSeated(game, me) && !hasRolled(game, me);

  function caption() {
    if (!roll || !faces) return `Nobody has rolled yet.${isDue ? ' Your roll.' : ''}`;
    const user = game.players[roll.seat] ?? null;
    if (!rolling) return `${nameOf(user)} rolled ${faces[0]} and ${faces[1]}.`;
    return user !== null && user === me ? 'Your roll…' : `${nameOf(user)}'s roll…`;
  }
  return (
    <DiceStage
      faces={faces}
      rollKey={roll?.key ?? null}
      landed={!roll?.fresh}
      rolling={busy && isDue}
      onLanded={rolling ? dice.land : undefined}
      caption={caption()}
    />
  );
}
