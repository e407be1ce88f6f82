/*
 * Picks one of three views for a game of votes: the vote, the reveal of a round, or the closing
 * verdicts. The game's status and the flag in its board decide which. The tally read through
 * mlTally feeds barsOf for a single round and verdicts for the whole game, while votes go out
 * through mlVote and mlNext is handed to useStage. All hooks stand above the early return for a
 * finished game, because React needs them called in the same order at each render.
 */
import { counted } from '@/counted';
import { TriviaScope } from '@/games/kit/look/gameLook';
import { EndFoot } from '@/games/party/page/EndFoot';
import { PlayFrame } from '@/games/party/page/PlayFrame';
import { useChoice } from '@/games/party/rounds/useChoice';
import { labelled, peopleOf, waitingIn } from '@/games/party/rounds/people';
import { secondsLeft } from '@/games/party/rounds/stage';
import { useSideLists } from '@/games/party/rounds/useSideLists';
import { useStage } from '@/games/party/rounds/useStage';
import type { ControllerProps } from '@/games/sessions/live/gameProps';
import { hasAnswered, isSeated } from '@/games/sessions/model/circleGame';
import { brokenOff } from '@/games/sessions/model/gameLines';
import { MlReveal } from './MlReveal';
import { MlVerdicts } from './MlVerdicts';
import { MlVote } from './MlVote';
import { mlNext, mlTally, mlVote } from './mostLikely';
import { barsOf, ML_REVEAL_MS, ML_ROUNDS, type MlTallyRow, promptAt, revealed, verdicts } from './mlRules';
import { PromptBars } from './PromptBars';

/**
 * Kept outside the component so that each render hands useSideLists the same array, not a new one.
 */
const NO_VOTES: readonly MlTallyRow[] = [];

/** Most likely to: everybody votes for somebody at each prompt, and at the end each has a title. */
export function MostLikelyGame(props: ControllerProps['mostlikely']) {
  const { game, me, nameOf, refresh } = props;
  const { board, round } = game;
  const isRevealed = revealed(board);
  const tally = useSideLists(game, { read: mlTally, first: NO_VOTES, where: 'mostLikely.tally', stage: isRevealed });
  // Voting has no set length, hence null; only the reveal gets one, of 4 seconds.
  const passed = useStage({
    game,
    me,
    lengthMs: isRevealed ? ML_REVEAL_MS : null,
    next: mlNext,
    where: 'mostLikely.next',
    refresh,
  });
  const vote = useChoice<string>({ game, hasChosen: (now) => hasAnswered(now, me), refresh });
  const people = peopleOf(game, nameOf);

  if (game.status !== 'active') {
    const { onBack, onAgain, againLabel, busy, error } = props;
    // A round has one row for each target, so rounds are counted through a Set: three rows of
    // round 0 and one of round 1 make 2 prompts. With no rows at all the kicker falls back to
    // ML_ROUNDS.
    const prompts = new Set(tally.lists.map((row) => row.round)).size;
    // A broken-off game brings its own heading. If it has no tally rows either, the list stays
    // empty rather than naming every player without a vote.
    const broken = brokenOff(game, me, nameOf);
    return (
      <TriviaScope mode="group">
        <MlVerdicts
          head={
            broken ?? {
              kicker: `${counted(prompts || ML_ROUNDS, 'prompt')} · ${people.length} players`,
              title: 'The verdicts',
            }
          }
          rows={broken && prompts === 0 ? [] : verdicts(game.players, board, tally.lists)}
          isRead={tally.isRead}
          me={me}
          nameOf={nameOf}
          onBack={onBack}
          foot={<EndFoot {...{ onAgain, againLabel, busy, error, onBack }} backLabel="Back to games" />}
        />
      </TriviaScope>
    );
  }

  // `round` counts from 0, and a place in the board without a valid code gives an empty line
  // rather than an error.
  const line = promptAt(board, round)?.line ?? '';
  const { rows, total, winners, spotlight } = barsOf(tally.lists, round);
  const personOf = (userId: string) => ({ userId, name: nameOf(userId) }); // also of somebody who has left
  const youOr = labelled(me, nameOf);
  const left = secondsLeft(ML_REVEAL_MS, passed);
  const waiting = waitingIn(game, people);
  const voted = `${people.length - waiting.length} of ${people.length} voted`;
  const isPlayer = isSeated(game, me);
  // Besides a missing seat, the vote is closed by a shown result, by an answer that the game
  // already holds, and by a pick made here. The last covers the time until the game itself has the
  // answer.
  const canVote = isPlayer && !isRevealed && !hasAnswered(game, me) && vote.picked === null;

  // The order matters: a failed vote comes before all else, and somebody without a seat never
  // reads that the game waits on them. With 8 people and 2 missing, a player reads “6 of 8 voted ·
  // waiting on you, Sam”.
  function status(): string {
    if (vote.error) return vote.error;
    if (!isPlayer) return `Watching · ${voted}`;
    if (waiting.length === 0) return 'Everyone has voted';
    return `${voted} · waiting on ${waiting.map(({ userId, name }) => (userId === me ? 'you' : name)).join(', ')}`;
  }
  // The round goes along with the target, so a vote names the prompt that it was made for.
  const onPick = (target: string) =>
    void vote.choose(
      target,
      () => mlVote(game.id, round, target),
      'mostLikely.vote',
      "Your vote didn't count. Try again.",
    );

  // A revealed round stays on the vote view until the tally is of that round, or the reveal would
  // draw empty bars. The key on MlVote remounts it for each prompt, which drops whatever state it
  // held for the one before.
  return (
    <TriviaScope mode="group">
      <PlayFrame
        at={`Prompt ${Math.min(round + 1, ML_ROUNDS)} of ${ML_ROUNDS}`}
        onLeave={props.onLeave}
        onBack={isPlayer ? undefined : props.onBack}
        leaving="The others keep playing. Below three people, the game ends."
        right={props.right}
        strip={props.strip}
        under={<PromptBars at={round} />}
      >
        {isRevealed && tally.isOfRound ? (
          <MlReveal
            line={line}
            top={winners.map(personOf)}
            me={me}
            bars={rows.map(({ target, votes }) => ({ person: personOf(target), votes }))}
            total={total}
            spotlight={
              spotlight && {
                by: youOr(spotlight.by),
                picked: spotlight.picked === me ? 'you' : nameOf(spotlight.picked),
              }
            }
            next={`${round + 1 >= ML_ROUNDS ? 'The verdicts' : 'Next prompt'} in ${left}…`}
          />
        ) : (
          <MlVote
            key={round}
            line={line}
            people={people}
            me={me}
            picked={vote.picked}
            onPick={canVote ? onPick : undefined}
            status={status()}
          />
        )}
      </PlayFrame>
    </TriviaScope>
  );
}
