/*
 * Lists the taken seats of a game in seat order, with each player's hex, name and a slot on the
 * right. That slot holds the sum of a roll once there is one, and the speaking dot otherwise.
 * Words and sum come from the same helper, so they change together.
 */
import { Text } from '@/design/type/Text';
import { SpeakingDot } from '@/games/kit/board/dots';
import { GlassCard } from '@/games/kit/gold/GlassCard';
import { ListRow } from '@/games/kit/gold/ListRow';
import { SeatHex } from '@/games/kit/gold/SeatHex';
import { facesOf, neverBegan } from '../../model/circleGame';
import type { Play } from '../play';

/** Who plays, by seat. At dice also what each of them has rolled. */
export function Roster({ play }: { play: Play }) {
  const { game, me, nameOf, plainName, seatColours, voice, dice } = play;
  // A dice game that ended in its lobby has no rolls to tell; without neverBegan everyone in it
  // would be listed as 'Not rolled yet'.
  const hasDice = game.kind === 'dice' && game.status !== 'open' && !neverBegan(game);
  // The seat is noted before empty places drop out, because colours and dice are looked up by it:
  // ['ada', null, 'sam'] gives seats 0 and 2, not 0 and 1.
  const seats = game.players.flatMap((userId, seat) => (userId ? [{ userId, seat }] : []));
  if (seats.length === 0) return null;

  const rollOf = (seat: number) => {
    // Checked before the board is read, so faces that are already there stay hidden while this
    // seat's dice still move.
    if (dice.rolling && dice.roll?.seat === seat) return { words: 'Rolling…', sum: null };
    const faces = facesOf(game, seat);
    return faces
      ? { words: `${faces[0]} and ${faces[1]}`, sum: faces[0] + faces[1] }
      : { words: 'Not rolled yet', sum: null };
  };
  return (
    <GlassCard style={{ overflow: 'hidden' }}>
      {seats.map(({ userId, seat }, at) => {
        const roll = hasDice ? rollOf(seat) : null;
        return (
          <ListRow
            key={userId}
            icon={<SeatHex userId={userId} name={plainName(userId)} me={me} />}
            title={nameOf(userId)}
            detail={roll ? roll.words : seat === 0 ? 'Started it' : undefined}
            right={
              roll?.sum ? (
                <Text variant="display.2" tabular>
                  {roll.sum}
                </Text>
              ) : (
                <SpeakingDot colour={seatColours[seat] ?? null} speaking={voice.talking.includes(userId)} />
              )
            }
            last={at === seats.length - 1}
          />
        );
      })}
    </GlassCard>
  );
}
