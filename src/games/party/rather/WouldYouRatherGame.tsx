/*
 * Runs one game on screen and decides which of four views to show. A game that is no longer active
 * gets the results. An active one gets the choosing view until the round is revealed and its picks
 * have been read, then either the guessing view, for a couple on different sides, or the split.
 * The picks, the time passed in the stage and the player's own choice come from three hooks, while
 * local state holds a failure, a running switch and the typed guess. Requests go out from here,
 * and the views only receive values and callbacks.
 */
import { useState } from 'react';
import { humanError } from '@/backend/client/humanError';
import { report } from '@/backend/client/report';
import { useOfflineOver } from '@/backend/client/useOfflineOver';
import { counted } from '@/counted';
import { TriviaScope } from '@/games/kit/look/gameLook';
import { PlayFrame } from '@/games/party/page/PlayFrame';
import { labelled, peopleOf, waitingIn } from '@/games/party/rounds/people';
import { secondsLeft, shownPicks } from '@/games/party/rounds/stage';
import { sentenceFor, useChoice } from '@/games/party/rounds/useChoice';
import { useSideLists } from '@/games/party/rounds/useSideLists';
import { useStage } from '@/games/party/rounds/useStage';
import type { ControllerProps } from '@/games/sessions/live/gameProps';
import { hasAnswered, isSeated } from '@/games/sessions/model/circleGame';
import { wrNext, wrPick, wrPicks, wrSwitch } from './wouldYouRather';
import { WrChoose } from './WrChoose';
import { WrDisagree } from './WrDisagree';
import { eitherOf, type RatherQuestion } from './wrQuestions';
import { WrResults } from './WrResults';
import {
  questionAt,
  type RatherPick,
  revealed,
  splitOf,
  WR_DEFENCE_MS,
  WR_PICK_MS,
  WR_ROUNDS,
  WR_SPLIT_MS,
  type WrSide,
} from './wrRules';
import { WrSplit } from './WrSplit';

/**
 * One shared array, so the hook is handed the same object on every render.
 */
const NO_PICKS: readonly RatherPick[] = [];
/**
 * Used when questionAt has nothing for the round, so the indexes below need no check: 0 and 1 are
 * the two sides in full, 2 and 3 their short labels.
 */
const NO_QUESTION: RatherQuestion = ['', '', '', ''];
/**
 * Rounds count from 0, so -1 matches none of them and this value is never taken for a guess of the
 * current round.
 */
const NO_GUESS = { round: -1, words: '', sent: false };

/** Would you rather: everybody picks a side, the room sees how it is split, and the smaller side defends itself. */
export function WouldYouRatherGame(props: ControllerProps['rather']) {
  const { game, me, couple, nameOf, refresh, onGuess } = props;
  const { board, round } = game;
  const isRevealed = revealed(board);
  // The same flag picks the length of the stage and the list to read, so the clock and the picks
  // change over together.
  const lengthMs = isRevealed ? WR_SPLIT_MS : WR_PICK_MS;
  const {
    lists: picks,
    isRead,
    isOfRound,
    reload,
  } = useSideLists(game, {
    read: wrPicks,
    first: NO_PICKS,
    where: 'rather.picks',
    stage: isRevealed,
    on: game.moves,
  });
  // In milliseconds, since it is compared with WR_DEFENCE_MS and counted down from WR_SPLIT_MS
  // further on.
  const passed = useStage({ game, me, lengthMs, next: wrNext, where: 'rather.next', refresh });
  const choice = useChoice<WrSide>({ game, hasChosen: (now) => hasAnswered(now, me), refresh });
  /** Why a guess failed, or the switch in a round. */
  const [failure, setFailure] = useState<{ sentence: string; switchIn?: number } | null>(null);
  useOfflineOver(failure?.sentence, () => setFailure(null));
  // Stays true until the picks are read again, not just until the switch is answered.
  const [isSwitching, setSwitching] = useState(false);
  // The guess carries its round, so a new round starts empty without an effect that resets it.
  const [typed, setTyped] = useState(NO_GUESS);
  const mode = couple ? 'couple' : 'group';
  const people = peopleOf(game, nameOf);

  // This return has to stay below every hook above, because React needs the same hooks in the same
  // order on each render, also on the one where the game ends.
  if (game.status !== 'active') {
    return (
      <TriviaScope mode={mode}>
        <WrResults {...props} people={people} picks={shownPicks(picks, round, isRevealed)} isRead={isRead} />
      </TriviaScope>
    );
  }

  const question = questionAt(board, round) ?? NO_QUESTION;
  const youOr = labelled(me, nameOf);
  // A failed guess has no switchIn, and undefined equals no pick's round, so its sentence stays. A
  // failed switch loses its sentence once the picks show that it counted after all.
  const hasSwitched = (inRound: number | undefined) =>
    me !== null && picks.some((pick) => pick.round === inRound && pick.userId === me && pick.switched);
  // A switch may have counted although its answer was lost.
  const problem = (hasSwitched(failure?.switchIn) ? null : failure?.sentence) ?? choice.error;
  // Round 0 reads as 1. The cap keeps the first number from passing WR_ROUNDS.
  const at = `${Math.min(round + 1, WR_ROUNDS)} of ${WR_ROUNDS}`;
  const isPlayer = isSeated(game, me);
  const frame = {
    onLeave: props.onLeave,
    onBack: isPlayer ? undefined : props.onBack,
    leaving: couple ? 'The game ends for you both.' : 'The others keep playing. Below two people, the game ends.',
    right: props.right,
    strip: props.strip,
  };

  // Also covers the moment after the reveal when the picks still belong to another stage or round.
  // Going on then would show a split from the wrong list. Picking is already closed by that time,
  // since onPick below needs an unrevealed round.
  if (!isRevealed || !isOfRound) {
    const waiting = waitingIn(game, people);
    // With five people and two still waiting, three have picked.
    const count = people.length - waiting.length;
    const hasPicked = hasAnswered(game, me);
    // The order matters: a problem hides everything else, and a watcher is never told to tap. A
    // local choice counts as picked even before the game itself shows the answer.
    const status = (): string => {
      if (problem) return problem;
      if (!isPlayer) return `Watching · ${count} of ${people.length} picked`;
      if (!hasPicked && choice.picked === null) {
        return count === 0 ? 'Tap a side' : `Tap a side · ${counted(count, 'has', 'have')} picked`;
      }
      // The user is left out, because their own pick can still be on its way while the game lists
      // them as waiting.
      const names = waiting.filter(({ userId }) => userId !== me).map(({ name }) => name);
      return names.length ? `Waiting on ${names.join(', ')}` : 'Everyone has picked';
    };
    // An old failure is cleared first, since it would otherwise stay in front of any error of this
    // new choice.
    const onPick = (side: WrSide) => {
      setFailure(null);
      void choice.choose(side, () => wrPick(game.id, round, side), 'rather.pick', "Your pick didn't count. Try again.");
    };
    return (
      <TriviaScope mode={mode}>
        <PlayFrame {...frame} at={at}>
          <WrChoose
            key={round}
            a={question[0]}
            b={question[1]}
            picked={choice.picked}
            onPick={isPlayer && !isRevealed && !hasPicked && choice.picked === null ? onPick : undefined}
            status={status()}
          />
        </PlayFrame>
      </TriviaScope>
    );
  }

  const left = secondsLeft(WR_SPLIT_MS, passed);
  // Both views after the reveal show this line, and a problem takes the place of the countdown. In
  // the last round, where round + 1 equals WR_ROUNDS, it announces the results.
  const next = problem ?? `${round + 1 >= WR_ROUNDS ? 'The results' : 'Next question'} in ${left}…`;
  const labels = [question[2], question[3]] as const;
  // Null for somebody who let the round pass without picking.
  const pickOf = (userId: string | undefined) =>
    picks.find((pick) => pick.round === round && pick.userId === userId) ?? null;
  const mine = me === null ? null : pickOf(me);
  const partner = people.find(({ userId }) => userId !== me);
  const theirs = partner ? pickOf(partner.userId) : null;

  // Both must have picked, and differently. A couple that agrees, or where one of them didn't
  // pick, falls through to the split below, as does a watcher.
  if (couple && me !== null && partner && mine && theirs && mine.side !== theirs.side) {
    // Words typed in another round are dropped here, during the render.
    const guess = typed.round === round ? typed : { ...NO_GUESS, round };
    const send = async (post: (text: string) => Promise<void>) => {
      setTyped({ ...guess, sent: true }); // at once, or two quick presses would post it twice
      setFailure(null);
      try {
        await post(guess.words.trim());
      } catch (error) {
        report(error, 'rather.guess');
        // Reopens the field only if the state still belongs to the round that was sent. A guess
        // begun in a later round is left as it is.
        setTyped((now) => (now.round === round ? { ...now, sent: false } : now));
        setFailure({ sentence: humanError(error, "Your guess didn't send. Try again.") });
      }
    };
    return (
      <TriviaScope mode={mode}>
        <WrDisagree
          frame={{ ...frame, at: `${nameOf(me)} & ${partner.name} · ${at}` }}
          question={`…${eitherOf(question[0], question[1])}`}
          mine={labels[mine.side]}
          theirs={labels[theirs.side]}
          me={{ userId: me, name: nameOf(me) }}
          partner={partner}
          guess={guess.words}
          onGuess={(words) => setTyped({ round, words, sent: false })}
          onSend={onGuess && (() => void send(onGuess))}
          sent={guess.sent}
          next={next}
        />
      </TriviaScope>
    );
  }

  const { sides, pctA, minority } = splitOf(picks, round);
  // The first person on the smaller side speaks for it. Undefined when there is no smaller side,
  // and then no defence is shown.
  const defender = minority === null ? undefined : sides[minority][0];
  // The picks are read again after a failure too, because the switch may have counted although its
  // answer was lost. Only then is the button released, so it can't come back on the strength of
  // the old list.
  async function change() {
    setFailure(null);
    choice.forget();
    setSwitching(true);
    try {
      await wrSwitch(game.id, round);
    } catch (error) {
      report(error, 'rather.switch');
      setFailure({ sentence: sentenceFor(error, "You're still on your side. Try again."), switchIn: round });
    }
    await reload();
    setSwitching(false);
  }
  // One switch per round, only for a player who has picked, and only while the countdown runs. The
  // label on the button names the other side: somebody on side 0 is offered labels[1].
  const canSwitch = isPlayer && mine && !mine.switched && left > 0 && !isSwitching;
  // The empty round is tested first, since it would also pass the next test and read as everybody
  // agreeing.
  const head = (): string => {
    if (sides[0].length + sides[1].length === 0) return 'Nobody picked';
    if (sides[0].length === 0 || sides[1].length === 0) return couple ? 'You agree' : 'Everyone agrees';
    return minority === null ? 'Right down the middle' : 'The room is split';
  };
  const personOf = (userId: string) => ({ userId, name: nameOf(userId) });
  return (
    <TriviaScope mode={mode}>
      <PlayFrame {...frame} at={at}>
        <WrSplit
          head={head()}
          labels={labels}
          pctA={pctA}
          sides={[sides[0].map(personOf), sides[1].map(personOf)]}
          me={me}
          defence={
            defender !== undefined && minority !== null && passed < WR_DEFENCE_MS
              ? {
                  line: `${defender === me ? 'You’re' : `${youOr(defender)} is`} defending “${labels[minority].toLowerCase()}”`,
                  left: secondsLeft(WR_DEFENCE_MS, passed),
                }
              : null
          }
          onDefence={props.onVoice}
          onSwitch={canSwitch ? () => void change() : undefined}
          switchLabel={`Switch to “${labels[mine?.side === 0 ? 1 : 0].toLowerCase()}”`}
          next={next}
        />
      </PlayFrame>
    </TriviaScope>
  );
}
