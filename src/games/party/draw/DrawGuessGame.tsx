/*
 * Runs a drawing game on the user's device: the board's stage and the user's seat decide which of
 * four views is shown. DrawGuessGame holds the clock, the word, the feed and the drawing, and
 * hands them to each view in one bundle, so they outlive a change of view. The views send picks,
 * strokes, undos, clears and guesses for the current game and round. Picks, guesses, undos and
 * clears go through useSending, one at a time, while strokes go to the drawing directly.
 */
import { useState } from 'react';
import { report } from '@/backend/client/report';
import { useFailure } from '@/backend/client/useFailure';
import { nextSeat } from '@/games/board/party-table/partyMaths';
import { TriviaScope } from '@/games/kit/look/gameLook';
import { StartPill } from '@/games/kit/trivia/triviaButtons';
import { TriviaLine } from '@/games/kit/trivia/TriviaLine';
import { EndFoot } from '@/games/party/page/EndFoot';
import { PlayFrame } from '@/games/party/page/PlayFrame';
import { NextLine } from '@/games/party/page/reveal';
import { labelled } from '@/games/party/rounds/people';
import { secondsLeft } from '@/games/party/rounds/stage';
import { sentenceFor } from '@/games/party/rounds/useChoice';
import { useSideLists } from '@/games/party/rounds/useSideLists';
import { useStage } from '@/games/party/rounds/useStage';
import type { ControllerProps } from '@/games/sessions/live/gameProps';
import { isSeated } from '@/games/sessions/model/circleGame';
import { brokenOff } from '@/games/sessions/model/gameLines';
import { createStore, useStore } from '@/store';
import { DgDraw } from './DgDraw';
import { DgGuess } from './DgGuess';
import { DgPick } from './DgPick';
import { DgRound } from './DgRound';
import {
  clockOf,
  DG_DRAW_MS,
  type DgFeedEntry,
  type DgStroke,
  type DgWord,
  drawerOf,
  drawerPointsOf,
  drawerSeat,
  encodeStroke,
  gotOf,
  guessersOf,
  levelOf,
  type Point,
  roundsOf,
  slotsOf,
  spanOf,
  stageOf,
  tableOf,
} from './dgRules';
import { dgClear, dgFeed, dgGuess, dgNext, dgPick, dgStroke, dgUndo, dgWord } from './drawGuess';
import { type DgFeedLine, feedLines } from './feedLines';
import { useDrawing } from './useDrawing';

type Props = ControllerProps['draw'];
/**
 * What is read apart from the game itself. `word` is null until a reading has come.
 */
type Side = { word: DgWord | null; feed: readonly DgFeedEntry[] };

/**
 * Stands in before the first reading and whenever the reading held is of another round.
 */
const NOTHING: Side = { word: null, feed: [] };
/**
 * Given to guessers while a word is being picked, so that nothing from the drawing shows during
 * that stage.
 */
const NO_STROKES = createStore<readonly DgStroke[]>([]);
/** From when on the hint shows a letter. */
const HINT_MS = 40_250;
const FAILED = "That didn't go through. Try again.";
const LEAVING = 'The others keep playing. Below two people, the game ends where it stands.';

async function readSide(gameId: string): Promise<Side> {
  // Both are asked for at once. If either fails, the whole reading fails, so a new word is never
  // paired with a feed that didn't load.
  const [word, feed] = await Promise.all([dgWord(gameId), dgFeed(gameId)]);
  return { word, feed };
}

/** Draw and guess: one draws a word, and the others write what they see. */
export function DrawGuessGame(props: Props) {
  const { game, me, refresh } = props;
  const stage = stageOf(game.board);
  const lengthMs = spanOf(stage);
  const passed = useStage({ game, me, lengthMs, next: dgNext, where: 'draw.next', refresh });
  // Turns true 40.25 s into the 80 s of drawing. It is part of the `on` key below, which therefore
  // changes at that moment even if nobody has made a move.
  const isHintDue = stage === 'draw' && passed >= HINT_MS;
  const { lists } = useSideLists(game, {
    read: readSide,
    first: NOTHING,
    where: 'draw.read',
    stage: `${stage} ${drawerSeat(game.board)}`, // when the drawer leaves before picking, the next one has their round
    on: `${game.moves} ${isHintDue}`,
  });
  const drawing = useDrawing(game, me);

  // After a round moves on, the lists may still hold the earlier one. Feed entries carry no round,
  // so the word's round vouches for both, and without a match both are dropped.
  const side = lists.word?.round === game.round ? lists : NOTHING;
  // Without a start time there is nothing to count down. A late tick can't go below zero: 81 000
  // ms into drawing gives 0, not -1000.
  const left = game.roundAt === null ? 0 : Math.max(0, lengthMs - passed);
  // drawerOf gives null for an empty seat, so without the first check someone with no id would
  // count as the drawer.
  const isDrawer = me !== null && drawerOf(game.players, game.board) === me;
  const view = { ...props, ...side, left, drawing };
  // The order of the tests matters. A game that isn't active shows the reveal whatever its stage,
  // and everyone but the drawer gets Guessing during the pick too. The keys mount a view afresh
  // for each round, so a level, an ink or a half-written guess doesn't carry over, even if no
  // reveal was rendered in between.
  return (
    <TriviaScope mode="group">
      {game.status !== 'active' || stage === 'reveal' ? (
        <Reveal {...view} />
      ) : !isDrawer ? (
        <Guessing key={game.round} {...view} />
      ) : stage === 'pick' ? (
        <Picking key={game.round} {...view} />
      ) : (
        <Drawing key={game.round} {...view} />
      )}
    </TriviaScope>
  );
}

type ViewProps = Props & Side & { /** Of the stage, in ms. */ left: number; drawing: ReturnType<typeof useDrawing> };

const roundLine = ({ round, board }: Props['game']) => `Round ${round} of ${roundsOf(board)}`;

/** What the user sends, one thing at a time, and the sentence for the last one that failed. */
function useSending() {
  const [isSending, setSending] = useState(false);
  const [status, setStatus] = useFailure();
  return {
    isSending,
    status,
    setStatus,
    // A failure of `run` is reported and becomes the status sentence instead of being thrown on,
    // so callers needn't catch it.
    async send(run: () => Promise<unknown>, where: string, fallback: string): Promise<void> {
      // What comes while another is under way is dropped, not queued.
      if (isSending) return;
      setSending(true);
      // Cleared before the attempt, so a retry that succeeds leaves no old sentence behind.
      setStatus(null);
      try {
        await run();
      } catch (error) {
        report(error, where);
        setStatus(sentenceFor(error, fallback));
      }
      // Reached after a failure as well, since the catch doesn't rethrow; otherwise the button
      // would stay disabled.
      setSending(false);
    },
  };
}

function Picking({ game, word, left, onLeave, right, strip, refresh }: ViewProps) {
  // Starts at the middle level, so a word is already picked once the words arrive.
  const [level, setLevel] = useState(2);
  const { isSending, status, send } = useSending();
  const words = word?.words ?? [];
  // Undefined until the words are read, which keeps the start button disabled.
  const picked = words[level - 1];
  const label = picked === undefined ? 'Pick one' : `Draw “${picked}” · ${DG_DRAW_MS / 1000} s`;
  // `finally` refreshes the game after a failed pick too, and still passes the error on to `send`.
  const pick = () => send(() => dgPick(game.id, game.round, level).finally(refresh), 'draw.pick', FAILED);
  return (
    <PlayFrame
      at={roundLine(game)}
      onLeave={onLeave}
      leaving={LEAVING}
      right={right}
      strip={strip}
      foot={
        <>
          <TriviaLine tone={status ? 'error' : 'clock'}>{status ?? `${clockOf(left)} to pick`}</TriviaLine>
          <StartPill
            label={isSending ? 'Starting…' : label}
            onPress={pick}
            disabled={isSending || picked === undefined}
          />
        </>
      }
    >
      <DgPick words={words} level={level} onLevel={setLevel} />
    </PlayFrame>
  );
}

function Drawing({ game, me, nameOf, word, feed, left, drawing, onLeave, right, strip }: ViewProps) {
  const [ink, setInk] = useState(1);
  const { status, setStatus, send } = useSending();
  const { id, round, board } = game;
  // A copy of the store whose `get` answers whether it is empty, so useStore reads a boolean
  // instead of the list. Undo and clear are left out while it is true.
  const isEmpty = useStore({ ...drawing.strokes, get: () => drawing.strokes.get().length === 0 });

  async function draw(points: readonly Point[], width: number, height: number) {
    const pts = encodeStroke(points, width, height);
    // A board without a size or a path without points encodes to nothing. A tap gives one x and
    // one y, so it passes.
    if (pts.length < 2) return;
    try {
      // Doesn't use `send`, which would drop a stroke drawn while an earlier one was still on its
      // way.
      await drawing.add(ink, pts, () => dgStroke(id, round, ink, pts));
    } catch (error) {
      report(error, 'draw.stroke');
      setStatus(sentenceFor(error, "That stroke didn't send."));
    }
  }
  // `inTurn` gets a function, not a promise already running, so the drawing decides when the call
  // starts.
  const undo = () => send(() => drawing.inTurn(() => dgUndo(id, round)), 'draw.undo', FAILED);
  const clear = () => send(() => drawing.inTurn(() => dgClear(id, round)), 'draw.clear', FAILED);
  // The word falls back to the one at the picked level, then to "…". Level 0, before a pick, looks
  // up index -1 and finds nothing. With 52 000 ms left, `frac` is 0.65.
  return (
    <DgDraw
      word={word?.word ?? word?.words?.[levelOf(board) - 1] ?? '…'}
      clock={clockOf(left)}
      frac={left / DG_DRAW_MS}
      strokes={drawing.strokes}
      ink={ink}
      onInk={setInk}
      onStroke={draw}
      onUndo={isEmpty ? undefined : undo}
      onClear={isEmpty ? undefined : clear}
      feed={feedLines(feed, labelled(me, nameOf), true)}
      status={status}
      onLeave={onLeave}
      leaving={LEAVING}
      right={right}
      strip={strip}
    />
  );
}

/**
 * Also serves those who only watch, who get a way back instead of a way to send, and the pick
 * stage, when slots and strokes are kept empty.
 */
function Guessing({ game, me, nameOf, word, feed, left, drawing, onLeave, onBack, right, strip }: ViewProps) {
  const [guess, setGuess] = useState('');
  const { isSending, status, send } = useSending();
  const drawer = drawerOf(game.players, game.board);
  const name = nameOf(drawer);
  const isPicking = stageOf(game.board) === 'pick';
  const isPlayer = isSeated(game, me);
  // A line without an author, for notices shown among the guesses. Its text is its key, which
  // works because the feed gets at most one such line.
  const said = (text: string): DgFeedLine => ({ key: text, who: null, text, state: 'wrong' });

  function submit() {
    const text = guess.trim();
    if (text === '') return;
    void send(
      async () => {
        await dgGuess(game.id, game.round, text);
        // `guess` is the text as it was when sent. If the field now holds something else it is
        // kept, and after a failure this line isn't reached, so the guess can be sent again.
        setGuess((now) => (now === guess ? '' : now)); // the next one may have been begun
      },
      'draw.guess',
      "Your guess didn't send. Try again.",
    );
  }
  // Null while a seated player may still guess, and for everyone during the pick.
  function done(): string | null {
    if (isPicking) return null;
    const mine = feed.find(({ userId, verdict }) => userId === me && verdict === 'right');
    if (mine) return `You got it · +${mine.points}`;
    return isPlayer ? null : 'Watching';
  }
  const lines = [...feedLines(feed, labelled(me, nameOf), false), ...(status ? [said(status)] : [])];
  return (
    <DgGuess
      drawer={{ userId: drawer ?? '', name }}
      me={me}
      clock={clockOf(left)}
      slots={isPicking ? [] : slotsOf(word?.hint ?? null)}
      strokes={isPicking ? NO_STROKES : drawing.strokes}
      feed={isPicking ? [said(`${name} is picking a word…`)] : lines}
      guess={guess}
      onGuess={setGuess}
      onSend={isPlayer && !isPicking ? submit : undefined}
      sending={isSending}
      done={done()}
      onLeave={onLeave}
      leaving={LEAVING}
      onBack={isPlayer ? undefined : onBack}
      right={right}
      strip={strip}
    />
  );
}

function Reveal({ game, me, nameOf, word, feed, left, ...end }: ViewProps) {
  const { board, players, round, scores } = game;
  const isOver = game.status !== 'active';
  const drawer = drawerOf(players, board);
  const points = drawerPointsOf(board);
  const youOr = labelled(me, nameOf);
  // Empty when the drawer's seat is vacant or they got no points; otherwise like " · You earn
  // +61".
  const earned = drawer && points > 0 ? ` · ${youOr(drawer)} ${drawer === me ? 'earn' : 'earns'} +${points}` : '';
  // Seats count from 1 and `players` from 0, hence the -1. False in the last round, which leaves
  // the foot empty.
  const next = round < roundsOf(board) && players[nextSeat(players, drawerSeat(board)) - 1];
  const nextLine = next && `${youOr(next)} ${next === me ? 'draw' : 'draws'} next · ${secondsLeft(left, 0)}…`;
  const { onAgain, againLabel, busy, error, onBack } = end;
  const broken = brokenOff(game, me, nameOf);
  const got = `${gotOf(board)} of ${guessersOf(players, board).length} got it${earned}`;
  const table = tableOf(players, scores, board, feed);
  const hasPlayed = table.some(({ total }) => total > 0);
  // The spread comes after `sub` and so replaces it when the game was broken off. In that case the
  // table is left out too if nobody has any points, as it would be all zeros.
  return (
    <DgRound
      top={isOver ? 'Final' : roundLine(game)}
      word={word?.word ?? null}
      sub={got}
      {...(broken && { broken, sub: word?.word ? `The last word was “${word.word}”.` : '' })}
      rows={(broken && !hasPlayed ? [] : table).map(({ userId, ...row }) => ({
        person: { userId, name: nameOf(userId) },
        ...row,
      }))}
      me={me}
      foot={
        isOver ? (
          <EndFoot {...{ onAgain, againLabel, busy, error, onBack }} backLabel="Done" />
        ) : (
          nextLine && <NextLine>{nextLine}</NextLine>
        )
      }
    />
  );
}
