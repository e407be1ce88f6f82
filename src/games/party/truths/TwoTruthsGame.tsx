/*
 * Runs the game from writing through guessing and reveal to the results, choosing one page for
 * each render. The stage comes from the board, the lines and guesses from useSideLists, and
 * useStage gives the time passed in the stage and is handed tlNext to move on. A player's progress
 * tells who is finished: 1 or more means written, and more than round + 1 means guessed in this
 * round. useOwnLines keeps the unsaved text and is called on every render, even when another page
 * shows.
 */
import { useEffect, useState } from 'react';
import { report } from '@/backend/client/report';
import { useFailure } from '@/backend/client/useFailure';
import { minuteClock } from '@/clock';
import { TriviaScope } from '@/games/kit/look/gameLook';
import { PlayFrame } from '@/games/party/page/PlayFrame';
import { labelled, peopleOf } from '@/games/party/rounds/people';
import { secondsLeft } from '@/games/party/rounds/stage';
import { sentenceFor, useChoice } from '@/games/party/rounds/useChoice';
import { useSideLists } from '@/games/party/rounds/useSideLists';
import { useStage } from '@/games/party/rounds/useStage';
import type { ControllerProps } from '@/games/sessions/live/gameProps';
import { isSeated, seatOf } from '@/games/sessions/model/circleGame';
import { useDraft } from '@/rooms/drafts';
import { TlGuess } from './TlGuess';
import { TlResults } from './TlResults';
import { TlReveal } from './TlReveal';
import {
  linesOf,
  nameList,
  pickersLine,
  revealWords,
  stageOf,
  TL_GUESS_MS,
  TL_NUMBERS,
  TL_REVEAL_MS,
  TL_WRITE_MS,
  type TlNumber,
  type TruthGuess,
  type TruthLine,
  turnOf,
  writerOf,
} from './tlRules';
import { TlWrite } from './TlWrite';
import { tlGuess, tlGuesses, tlLines, tlNext, tlWrite } from './twoTruths';

/**
 * One object for the whole module, so `first` is the same on every render.
 */
const NOTHING: { lines: readonly TruthLine[]; guesses: readonly TruthGuess[] } = { lines: [], guesses: [] };
/** When lines are saved unasked: a moment early, for the server takes them only a second longer. */
const BELL_MS = TL_WRITE_MS - 300;
/**
 * Looked up by stage, so the order must stay that of stageOf: write, guess, reveal.
 */
const LENGTHS = [TL_WRITE_MS, TL_GUESS_MS, TL_REVEAL_MS] as const;

/**
 * Both are read side by side and handed over together. If either read fails, the whole promise
 * rejects, so lines never arrive without their guesses.
 */
async function readAll(gameId: string) {
  const [lines, guesses] = await Promise.all([tlLines(gameId), tlGuesses(gameId)]);
  return { lines, guesses };
}

/** Two truths and a lie: everybody writes three lines, and the others guess which one is made up. */
export function TwoTruthsGame(props: ControllerProps['truths']) {
  const { game, me, nameOf, refresh } = props;
  const { round, players, progress } = game;
  const stage = stageOf(game.board);
  const { lists, isRead, isOfRound } = useSideLists(game, {
    read: readAll,
    first: NOTHING,
    where: 'truths.read',
    stage,
    on: game.moves,
  });
  const { lines, guesses } = lists;
  // Milliseconds into the current stage: 5,000 of the 20,000 for guessing makes a `share` of 0.25
  // below.
  const passed = useStage({ game, me, lengthMs: LENGTHS[stage], next: tlNext, where: 'truths.next', refresh });
  // Progress is kept by seat, not by user. Somebody without an entry counts as 0, that is, as not
  // having written.
  const doneOf = (userId: string | null) => progress[seatOf(game, userId)] ?? 0;
  const choice = useChoice<TlNumber>({
    game,
    // Tests the game it is given, not the one from this render. In round 0 a player who has only
    // written stands at 1, which is not above 0 + 1; at 2 the guess has counted.
    hasChosen: (now) => (now.progress[seatOf(now, me)] ?? 0) > now.round + 1,
    refresh,
  });
  const isPlayer = isSeated(game, me);
  const isLocked = isPlayer && doneOf(me) >= 1;
  // Open only to a seated player who hasn't saved yet, and only in the writing stage. The last
  // argument turns true at 79,700 ms and sets off the save at the bell.
  const own = useOwnLines(props, stage === 0 && isPlayer && !isLocked, passed >= BELL_MS);
  const people = peopleOf(game, nameOf);
  const youOr = labelled(me, nameOf);

  // Must stay below the hooks. The status changes while this component is mounted, and React needs
  // the same hooks called in the same order on each render.
  if (game.status !== 'active') {
    return (
      <TriviaScope mode="group">
        <TlResults {...props} {...lists} isRead={isRead} />
      </TriviaScope>
    );
  }

  // A seated player gets no onBack, only the onLeave that the writing and guessing pages add;
  // somebody watching can go back freely.
  const frame = {
    onBack: isPlayer ? undefined : props.onBack,
    leaving: 'The others keep playing. Below two people, the game ends.',
    right: props.right,
    strip: props.strip,
  };
  // A failed save hides a failed guess, which is why onPick first calls `forgive`.
  const problem = own.error ?? choice.error;

  if (stage === 0) {
    const others = people.filter(({ userId }) => userId !== me);
    const done = others.filter(({ userId }) => doneOf(userId) >= 1);
    const waiting = others.filter((person) => !done.includes(person)).map(({ name }) => name);
    const saved = linesOf(lines, me);
    // Progress and lines arrive separately, so a player can be locked before the saved lines are
    // here. Until all three are, the page goes on showing the typed ones.
    const isSaved = isLocked && saved.length === 3;
    const left = secondsLeft(TL_WRITE_MS, passed);
    // A problem comes before everything else. A player still writing sees no status, and only one
    // who has locked in is told who is missing.
    const status = (): string | null => {
      if (problem) return problem;
      if (!isPlayer) return `Watching · ${done.length} of ${people.length} written`;
      if (!isLocked) return null;
      return waiting.length ? `Waiting on ${nameList(waiting)}` : 'Everyone has written';
    };
    return (
      <TriviaScope mode="group">
        <TlWrite
          frame={{
            ...frame,
            at: `${minuteClock(left)} to write`,
            pill: true,
            onLeave: props.onLeave,
          }}
          lines={isSaved ? saved.map(({ body }) => body) : own.typed}
          lie={(isSaved && saved.find(({ lie }) => lie)?.n) || own.lie}
          onLine={own.onLine}
          onLie={own.onLie}
          done={done}
          doneLine={`${nameList(done.map(({ name }) => name))} ${done.length === 1 ? 'is' : 'are'} done`}
          me={me}
          onLock={own.onLock}
          locked={isLocked}
          status={status()}
        />
      </TriviaScope>
    );
  }

  // Null when the board's seat is empty or names nobody; the guessing page then shows its frame
  // with nothing inside.
  const writer = writerOf(players, game.board);
  const at = `Player ${round + 1} of ${Math.max(round + 1, people.length)}`; // somebody may have left after their turn
  const written = linesOf(lines, writer);

  // The reveal also waits for lists of this round. Until they arrive, the guessing page stays up
  // with its time full and no picking, so the lie is never worked out from an earlier round's
  // lists.
  if (stage === 1 || !isOfRound) {
    const guessers = people.filter(({ userId }) => userId !== writer);
    const guessed = guessers.filter(({ userId }) => doneOf(userId) > round + 1).length;
    const isMine = writer !== null && writer === me;
    // The progress check closes picking once a guess has counted, and `picked` closes it for a
    // choice that progress doesn't show yet.
    const canGuess = stage === 1 && isPlayer && !isMine && doneOf(me) <= round + 1 && choice.picked === null;
    const count = `${guessed} of ${guessers.length} guessed`;
    const onPick = (n: TlNumber) => {
      own.forgive();
      void choice.choose(n, () => tlGuess(game.id, round, n), 'truths.guess', "Your guess didn't count. Try again.");
    };
    return (
      <TriviaScope mode="group">
        <PlayFrame {...frame} at={at} onLeave={props.onLeave}>
          {writer !== null && (
            <TlGuess
              key={round}
              writer={{ userId: writer, name: nameOf(writer) }}
              title={isMine ? 'Your three' : `${nameOf(writer)} says…`}
              lines={written}
              me={me}
              picked={choice.picked}
              onPick={canGuess ? onPick : undefined}
              share={stage === 1 ? passed / TL_GUESS_MS : 1}
              status={problem ?? `${count} · ${isMine ? 'they’re looking at yours' : `${nameOf(writer)} is watching`}`}
            />
          )}
        </PlayFrame>
      </TriviaScope>
    );
  }

  const turn = turnOf(lines, guesses, writer);
  const { head, score } = revealWords(turn, writer, me, nameOf);
  return (
    <TriviaScope mode="group">
      <PlayFrame {...frame} at={at}>
        <TlReveal
          head={head}
          lines={written.map(({ n, body }) => {
            // If no lie is known, turn.lie is null and all three lines are drawn as true.
            const isLie = n === turn.lie;
            return { n, body, isLie, who: pickersLine(isLie, turn.picks[n].map(youOr)) };
          })}
          scoreLine={score}
          plus={turn.fooled.length}
          next={problem ?? `Next in ${secondsLeft(TL_REVEAL_MS, passed)}…`}
        />
      </PlayFrame>
    </TriviaScope>
  );
}

/**
 * What the user writes, which also outlives a look at something else. Three lines with a lie among them are saved at the
 * bell, although nobody has pressed.
 */
function useOwnLines({ game, refresh }: ControllerProps['truths'], isOpen: boolean, isOver: boolean) {
  // The game's id is part of each draft's key, so text typed for one game can't turn up in
  // another.
  const key = `truths.${game.id}`;
  const [one, setOne, clearOne] = useDraft(`${key}.1`);
  const [two, setTwo, clearTwo] = useDraft(`${key}.2`);
  const [three, setThree, clearThree] = useDraft(`${key}.3`);
  const [mark, setMark, clearMark] = useDraft(`${key}.lie`);
  const typed = [one, two, three];
  // The mark is stored as text. Anything but "1", "2" or "3", such as an empty draft, gives null,
  // and then nothing can be saved.
  const lie = TL_NUMBERS.find((n) => String(n) === mark) ?? null;
  const [isSaving, setSaving] = useState(false);
  const [error, setError] = useFailure();
  // Spaces alone don't count as a line, in keeping with the trimming in `save`.
  const isReady = lie !== null && typed.every((line) => line.trim() !== '');
  const canEdit = isOpen && !isSaving;

  // Saving closes editing, and it opens again only after the refresh that follows a failure, so
  // the user doesn't type into lines that turn out to be saved.
  async function save(marked: TlNumber) {
    setSaving(true);
    setError(null);
    try {
      await tlWrite(game.id, [one.trim(), two.trim(), three.trim()], marked);
    } catch (why) {
      report(why, 'truths.write');
      setError(sentenceFor(why, "Your three didn't save. Try again."));
      await refresh(); // they may have been saved, and only the answer was lost
    }
    setSaving(false);
  }
  // Runs when `isOver` changes, not on each keystroke. A save already under way has made `canEdit`
  // false, so the bell doesn't send a second one. The cleanup drops a save that hasn't started if
  // the component goes away first.
  useEffect(() => {
    if (!isOver || !canEdit || !isReady) return;
    const bell = setTimeout(() => save(lie));
    return () => clearTimeout(bell);
  }, [isOver]);

  const isWritten = stageOf(game.board) !== 0;
  // Drafts are cleared when writing ends, not when the save succeeds: the writing page still falls
  // back on them until the saved lines have been read.
  useEffect(() => {
    if (isWritten) for (const clear of [clearOne, clearTwo, clearThree, clearMark]) clear();
  }, [isWritten]);

  return {
    typed,
    lie,
    error,
    // Takes the old writing error away, so that a failed guess can show its own.
    forgive: () => setError(null),
    onLine: canEdit ? (n: TlNumber, text: string) => ({ 1: setOne, 2: setTwo, 3: setThree })[n](text) : undefined,
    onLie: canEdit ? (n: TlNumber) => setMark(String(n)) : undefined,
    onLock: canEdit && isReady ? () => void save(lie) : undefined,
  };
}
