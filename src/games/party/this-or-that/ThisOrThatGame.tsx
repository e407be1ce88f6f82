/*
 * Runs one game of this or that, from the picking through each reveal to the results. The board
 * tells whether the round is revealed, and that decides how long the stage lasts, which picks are
 * read and which page shows. A pick goes through useChoice to ttPick, while useStage is handed
 * ttNext for moving the game on. The game's own state and the local choice are both consulted, so
 * a pick counts on the page before the game reports it.
 */
import { TriviaScope } from '@/games/kit/look/gameLook';
import { peopleOf, waitingIn } from '@/games/party/rounds/people';
import { secondsLeft, shownPicks } from '@/games/party/rounds/stage';
import { useChoice } from '@/games/party/rounds/useChoice';
import { useSideLists } from '@/games/party/rounds/useSideLists';
import { useStage } from '@/games/party/rounds/useStage';
import type { ControllerProps } from '@/games/sessions/live/gameProps';
import { hasAnswered, isSeated } from '@/games/sessions/model/circleGame';
import { brokenOff } from '@/games/sessions/model/gameLines';
import { ttNext, ttPick, ttPicks } from './thisOrThat';
import { TtPick } from './TtPick';
import { TtPlayFrame } from './TtPlayFrame';
import type { TtPair } from './ttPairs';
import { TtResults } from './TtResults';
import { TtReveal } from './TtReveal';
import {
  matchOf,
  pairAt,
  resultsOf,
  revealed,
  revealWords,
  TT_PICK_MS,
  TT_REVEAL_MS,
  TT_ROUNDS,
  type TtPickRow,
  type TtSide,
} from './ttRules';

const NO_PICKS: readonly TtPickRow[] = [];
/**
 * Used when the board has no pair for the round, so that the pages below still get two strings.
 */
const NO_PAIR: TtPair = ['', ''];

/** This or that: everybody picks a side of each pair within seconds, and sees who matches. */
export function ThisOrThatGame(props: ControllerProps['thisorthat']) {
  const { game, me, couple, nameOf, refresh } = props;
  const { board, round } = game;
  const isRevealed = revealed(board);
  // The same length goes to useStage and to secondsLeft, so the countdown and the move to the next
  // stage keep to one clock.
  const lengthMs = isRevealed ? TT_REVEAL_MS : TT_PICK_MS;
  const {
    lists: picks,
    isRead,
    isOfRound,
  } = useSideLists(game, {
    read: ttPicks,
    first: NO_PICKS,
    where: 'thisOrThat.picks',
    stage: isRevealed,
  });
  const passed = useStage({ game, me, lengthMs, next: ttNext, where: 'thisOrThat.next', refresh });
  const choice = useChoice<TtSide>({ game, hasChosen: (now) => hasAnswered(now, me), refresh });
  const mode = couple ? 'couple' : 'group';

  if (game.status !== 'active') {
    return (
      <TriviaScope mode={mode}>
        <TtResults
          {...props}
          broken={brokenOff(game, me, nameOf)}
          summary={resultsOf(board, shownPicks(picks, round, isRevealed), me)}
          isRead={isRead}
        />
      </TriviaScope>
    );
  }

  const people = peopleOf(game, nameOf);
  const pair = pairAt(board, round) ?? NO_PAIR;
  // Without a start time nothing is left, and that also keeps canPick false.
  const left = game.roundAt === null ? 0 : secondsLeft(lengthMs, passed);
  const waiting = waitingIn(game, people);
  const others = people.filter(({ userId }) => userId !== me);
  // This compares objects, not ids: it relies on waitingIn handing back the very entries of
  // people.
  const done = others.filter((person) => !waiting.includes(person));
  const isPlayer = isSeated(game, me);
  const hasPicked = hasAnswered(game, me);
  // Both hasPicked and choice.picked are needed: the first knows of a pick the game has recorded,
  // the second of one made here that the game doesn't show yet.
  const canPick = isPlayer && !hasPicked && choice.picked === null && !isRevealed && left > 0;

  // The order matters. An error comes before everything else, and people without a seat get a
  // plain count. Only then is the user a player, and the counts are about the others.
  function status(): string {
    if (choice.error) return choice.error;
    if (!isPlayer) return `Watching · ${people.length - waiting.length} of ${people.length} picked`;
    if (done.length === 0) {
      const isMine = hasPicked || choice.picked !== null;
      const names = waiting.filter(({ userId }) => userId !== me).map(({ name }) => name);
      return isMine ? `Waiting on ${names.join(', ')}` : 'Pick before the time runs out';
    }
    // Somebody is done by now, so with two people it must be the partner, who is named. With five
    // people of whom two others have picked, the line below says "2 of 4 others picked".
    if (people.length === 2) return `${done[0]?.name} already picked`;
    return `${done.length} of ${people.length - 1} others picked`;
  }
  const onPick = (side: TtSide) =>
    void choice.choose(
      side,
      () => ttPick(game.id, round, side),
      'thisOrThat.pick',
      "Your pick didn't count. Try again.",
    );

  // The reveal waits until the picks belong to this round. Until then the pick page stays up, but
  // can't be pressed, since isRevealed already rules out canPick. The round as key gives each pair
  // a fresh page. The frame gets null for the seconds during a reveal, while the line under it
  // still counts down with left.
  return (
    <TriviaScope mode={mode}>
      <TtPlayFrame
        at={round}
        left={isRevealed ? null : left}
        onLeave={props.onLeave}
        onBack={isPlayer ? undefined : props.onBack}
        leaving={couple ? 'The game ends for you both.' : 'The others keep playing. Below two people, the game ends.'}
        right={props.right}
        strip={props.strip}
      >
        {isRevealed && isOfRound ? (
          <TtReveal
            people={people}
            me={me}
            {...revealWords(picks, round, pair, { players: people.length, me, nameOf })}
            marks={Array.from({ length: TT_ROUNDS }, (_, at) => {
              // No mark for rounds still to come, nor for those without any pick. In round 2 only
              // the marks at 0, 1 and 2 can be filled.
              if (at > round || !picks.some((pick) => pick.round === at)) return null;
              return matchOf(picks, at) === null ? 'wrong' : 'right';
            })}
            next={`${round + 1 >= TT_ROUNDS ? 'Results' : 'Next'} in ${left}…`}
          />
        ) : (
          <TtPick
            key={round}
            pair={pair}
            picked={choice.picked}
            onPick={canPick ? onPick : undefined}
            status={status()}
          />
        )}
      </TtPlayFrame>
    </TriviaScope>
  );
}
