/*
 * Draws three lists for the couple's games page: rounds the partner has already answered, prompts
 * to ask each other, and trivia packs. The first two choose their rows from the same answered data
 * through waitingRounds and offersOf. A press leads to a round or to a trivia pack, and nothing is
 * kept in state here.
 */
import { router } from 'expo-router';
import { roundKey, roundTitle } from '@/couples/data/rounds';
import { RoomList, RoomSection } from '@/couples/kit/cards';
import type { DayKey } from '@/dayKey';
import { Heart, Info, Smile, Swap } from '@/games/kit/glyphs/icons';
import { TRIVIA } from '@/games/party/decks/triviaPacks';
import { type Answered, offersOf, type Pair, waitingRounds } from './coupleRounds';
import { GameRow } from './GameRow';
import { openRound } from './TodayCard';

type Props = Pair & { today: DayKey; answered: Answered };

const openPack = (pack: string) => router.push({ pathname: '/couples/trivia/[pack]', params: { pack } });

export function WaitingForYou({ roomId, me, partner, today, answered }: Props) {
  // A round that is also in answered.mine has both answers, so its tag is 'See both'; otherwise it
  // is 'Your turn'. For a trivia round the prompt holds the pack's id, which is why it opens by
  // prompt and not by round key.
  const rounds = waitingRounds(answered, today, roomId, me);
  // With no rounds the heading goes too, so no empty section is left.
  if (rounds.length === 0) return null;
  return (
    <>
      <RoomSection title="Waiting for you" />
      <RoomList>
        {rounds.map((round, at) => (
          <GameRow
            key={round.round}
            icon={Heart}
            title={roundTitle(round, roomId)}
            detail={`${partner.name} has answered`}
            tag={answered.mine.has(round.round) ? 'See both' : 'Your turn'}
            onPress={() => (round.deck === 'trivia' ? openPack(round.prompt) : openRound(round.round))}
            last={at === rounds.length - 1}
          />
        ))}
      </RoomList>
    </>
  );
}

/**
 * Undefined, not an empty string, leaves the row without a tag.
 */
const turnTag = (offer: { isWaiting: boolean }) => (offer.isWaiting ? 'Your turn' : undefined);

export function AskEachOther({ me, today, answered }: Props) {
  // Any of the three can be missing, and its row is then left out.
  const { rather, likely, guess } = offersOf(answered, me);
  // The key for the day's question depends only on today, so it stays the same all day. The key
  // for two truths is made at the press from the time in base 36 (1296 would give '100'), so a
  // later press opens another round.
  return (
    <>
      <RoomSection title="Ask each other" />
      <RoomList>
        <GameRow icon={Info} title="What should we do today?" onPress={() => openRound(roundKey.moment(today))} />
        {rather && (
          <GameRow
            icon={Swap}
            title="Would you rather"
            detail={`${rather.prompt.a} or ${rather.prompt.b}?`}
            tag={turnTag(rather)}
            onPress={() => openRound(rather.round)}
          />
        )}
        {likely && (
          <GameRow
            icon={Heart}
            title="Who's more likely"
            detail={likely.prompt.text}
            tag={turnTag(likely)}
            onPress={() => openRound(likely.round)}
          />
        )}
        {guess && <GameRow icon={Smile} title="Guess my answer" onPress={() => openRound(guess.round)} />}
        <GameRow
          icon={Info}
          title="Two truths and a lie"
          onPress={() => openRound(roundKey.truths(me, Date.now().toString(36)))}
          last
        />
      </RoomList>
    </>
  );
}

export function TriviaPacks() {
  return (
    <>
      <RoomSection title="Trivia packs" />
      <RoomList>
        {TRIVIA.map(({ id, title, note }, at) => (
          <GameRow
            key={id}
            icon={Info}
            title={title}
            detail={note}
            onPress={() => openPack(id)}
            last={at === TRIVIA.length - 1}
          />
        ))}
      </RoomList>
    </>
  );
}
