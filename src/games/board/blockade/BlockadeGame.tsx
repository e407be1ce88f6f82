/*
 * Runs a blockade game on screen: Playing while it is active, Over once it isn't. Cells and walls
 * exist in two forms, as the board stores them and as the viewer sees them; what comes from the
 * screen is turned into the board's form before it is checked or sent, and the other way round for
 * drawing. useHand keeps the user's unsent choice, tied to the number of moves made, and is the
 * one way a step or wall is sent. Board draws for both screens.
 */
import { useRef, useState } from 'react';
import { humanError } from '@/backend/client/humanError';
import { report } from '@/backend/client/report';
import { useOfflineOver } from '@/backend/client/useOfflineOver';
import { useServerTime } from '@/backend/client/useServerTime';
import { counted } from '@/counted';
import { GM_VOICE_STRIP_H } from '@/games/kit/gm/GMVoiceStrip';
import { TriviaScope } from '@/games/kit/look/gameLook';
import { LeaveSheet } from '@/games/kit/trivia/sheets';
import type { ControllerProps } from '@/games/sessions/live/gameProps';
import { secondsLeft } from '@/games/sessions/model/circleGame';
import { refusalLine, refusalOf } from '@/games/sessions/model/refusals';
import { useRoomWins } from '@/games/sessions/voice/useRoomWins';
import { BkBoardView, type CellTone, useBoardSide, type WallPlaces } from './BkBoardView';
import { type BkMode, BkPlay } from './BkPlay';
import { BkResult } from './BkResult';
import { bkStep, bkWall } from './blockade';
import {
  BK_N,
  cellFromView,
  cellToView,
  checkWall,
  ofSeat,
  pathOf,
  rotateWall,
  targets,
  wallAt,
  wallFromView,
  wallToView,
} from './blockadeRules';
import {
  againOf,
  type BkView,
  placeAbove,
  placesBeside,
  resultOf,
  standingOf,
  turnLine,
  viewOf,
  wallPlace,
  wallWords,
} from './blockadeView';

type Props = ControllerProps['blockade'];

/** What the rest of the screen needs of its height, with the voice strip and the phone's bars. */
const AROUND = 470;

/**
 * Playing and Over are separate components, so mode, proposal and error are gone as soon as the
 * game ends.
 */
export function BlockadeGame(props: Props) {
  const { game, headToHead } = props;
  return (
    <TriviaScope mode={headToHead ? 'couple' : 'group'}>
      {game.status === 'active' ? <Playing {...props} /> : <Over {...props} />}
    </TriviaScope>
  );
}

/** What the user has in hand. It holds for one state of the board, and the next one begins anew. */
type Hand = {
  /**
   * The number of moves in the game for which this hand holds.
   */
  moves: number;
  mode: BkMode;
  /** As the user sees the board. */ proposal: number | null;
  sending: boolean;
};

const emptyHand = (moves: number): Hand => ({ moves, mode: 'move', proposal: null, sending: false });

/**
 * Keeps the hand and the last error, and sends moves one at a time. A hand for another number of
 * moves is passed over during render, so a new board never shows an old proposal, not even for one
 * frame.
 */
function useHand({ game, refresh }: Pick<Props, 'game' | 'refresh'>) {
  const { moves } = game;
  const [held, setHeld] = useState(() => emptyHand(moves));
  /** It shows until the game has made this many moves. */
  const [error, setError] = useState<{ line: string; until: number } | null>(null);
  useOfflineOver(error?.line, () => setError(null));
  // A ref, because state changes only with the next render, and a second tap before that would
  // send the move twice.
  const isSending = useRef(false);

  // May be called late, by a function from an older render. Say a move is sent at 7 and the
  // refresh brings 8: if the user has already chosen something at 8, the late change from 7 leaves
  // it alone. A hand older than this render's board is replaced by an empty one before the change
  // is applied.
  const change = (to: Partial<Hand>) =>
    setHeld((now) => (now.moves > moves ? now : { ...(now.moves === moves ? now : emptyHand(moves)), ...to }));

  async function send(step: 'step' | 'wall', move: () => Promise<void>) {
    if (isSending.current) return;
    isSending.current = true;
    change({ sending: true });
    setError(null);
    try {
      await move();
      await refresh(); // the feed may miss the change, and nothing else gives the board back
    } catch (why) {
      report(why, `blockade.${step}`);
      await refresh(); // the move may have counted all the same
      // The refusal for a move made on a board that has since changed.
      const isLate = refusalOf(why) === 'not_this_question';
      const fallback = "That move didn't go through. Try again.";
      const line = isLate ? 'The board moved. Look again.' : (refusalLine(why) ?? humanError(why, fallback));
      // A late move's line must outlast the refresh that brings the new board: sent at 7, it still
      // shows at 8 and is gone at 9. Other errors go with the first new move.
      setError({ line, until: isLate ? moves + 1 : moves });
    }
    isSending.current = false;
    change({ sending: false });
  }
  // `change` and `send` belong to this render's number of moves.
  return {
    ...(held.moves === moves ? held : emptyHand(moves)),
    error: error && moves <= error.until ? error.line : null,
    change,
    clearError: () => setError(null),
    send,
  };
}

/**
 * Works out what the user may do now and hands it to BkPlay as texts and callbacks. The verdict on
 * a proposed wall is derived anew in each render and not stored.
 */
function Playing(props: Props) {
  const { game, me, nameOf, right, strip, onLeave, onBack } = props;
  const view = viewOf(game, me, nameOf);
  const { board, mySeat, viewSeat, rival, isMine } = view;
  const hand = useHand(props);
  const error = hand.error ?? props.error; // of leaving, too
  // Which way a dragged wall lies, 1 or 2. It is kept apart from the hand, so it outlasts a move.
  const [kind, setKind] = useState(1);
  const [isLeaving, setLeaving] = useState(false);
  const now = useServerTime(game.timed);
  const isWalling = isMine && hand.mode === 'wall';
  // While a move is on its way the mode and the proposal stay in sight, but nothing can be
  // pressed, dragged or dropped.
  const isFree = isMine && !hand.sending;

  const proposal = isWalling ? hand.proposal : null;
  // From here on in the board's own form, which checkWall, pathOf and bkWall work with; `proposal`
  // stays as the user sees it.
  const wall = proposal === null ? null : wallFromView(proposal, viewSeat);
  const check = wall === null ? null : checkWall(board, mySeat, wall);
  const words = check && wallWords(check, rival);
  const canDrop = isFree && wall !== null && !!check?.ok;

  // The number of moves goes along, which ties the step to the board the user was looking at.
  const stepTo = (cell: number) =>
    void hand.send('step', () => bkStep(game.id, game.moves, cellFromView(cell, viewSeat)));
  const drop = () => void (wall !== null && hand.send('wall', () => bkWall(game.id, game.moves, wall)));
  function rotate() {
    // 3 - 1 is 2 and 3 - 2 is 1. The kind turns together with the proposal, or the next drag would
    // lay the wall the old way round.
    setKind(3 - kind);
    if (proposal !== null) hand.change({ proposal: rotateWall(proposal) });
  }

  // The rival's way as if the wall already lay there. A wall that isn't allowed gets none.
  const detour = wall !== null && check?.ok && rival ? pathOf([...board.walls, wall], rival.cell, rival.seat) : null;
  // Keyed by cells as the viewer sees them. Targets need the move mode and a detour needs a
  // proposed wall, so the two don't meet in one render.
  const marked = new Map<number, CellTone>();
  if (isMine && hand.mode === 'move') {
    for (const cell of targets(board, mySeat)) marked.set(cellToView(cell, viewSeat), 'target');
  }
  for (const cell of detour ?? []) marked.set(cellToView(cell, viewSeat), 'detour');

  const seconds = secondsLeft(game, now);
  const turnName = game.turn === null ? 'Someone' : nameOf(game.turn);
  const hint = isWalling ? 'Drag on the board to lay a wall in the gaps.' : null;
  // An error takes the place of the chip and of the hint. The separate clock appears just when an
  // error or the hint has displaced turnLine, which is given the seconds itself.
  return (
    <>
      <BkPlay
        me={me}
        rival={rival}
        rivalLine={rival ? `· ${counted(ofSeat(board.left, rival.seat), 'wall')} · ${rival.way} to go` : ''}
        title={isWalling ? 'Drag to place' : isMine ? 'Your move' : `${turnName}’s move`}
        sub={error ?? hint ?? turnLine(view, seconds)}
        clock={seconds !== null && (error ?? hint) !== null ? `${seconds} s` : null}
        chip={words && !error ? { ok: !!check?.ok, label: words.label } : null}
        caption={words?.caption ?? null}
        board={
          <Board
            {...props}
            view={view}
            marked={marked}
            proposed={proposal}
            onCell={isFree && hand.mode === 'move' ? stepTo : undefined}
            onDrag={isFree && isWalling ? (x, y) => hand.change({ proposal: wallAt(x, y, kind) }) : undefined}
            places={
              isFree && isWalling
                ? placesOf(view, proposal, words?.label ?? null, (next) => {
                    // Codes below 200 lie one way, the others the other way. Taking over the kind
                    // lets a later drag go on with the wall as it lies.
                    setKind(next < 200 ? 1 : 2);
                    hand.change({ proposal: next });
                  })
                : undefined
            }
          />
        }
        wallsLeft={ofSeat(board.left, mySeat)}
        wallsEach={board.wallsEach}
        mode={isMine ? hand.mode : 'move'}
        onMode={
          isMine
            ? (mode) => {
                // Changing between step and wall starts afresh, without the old error or proposal.
                hand.clearError();
                hand.change({ mode, proposal: null });
              }
            : undefined
        }
        proposing={proposal !== null}
        onRotate={rotate}
        onDrop={canDrop ? drop : undefined}
        onClose={onLeave && (() => setLeaving(true))}
        onBack={mySeat === 0 ? onBack : undefined}
        right={right}
        strip={strip}
      />
      <LeaveSheet
        open={isLeaving && !!onLeave}
        body={leavingCosts(props)}
        onCancel={() => setLeaving(false)}
        onLeave={() => {
          setLeaving(false);
          onLeave?.();
        }}
      />
    </>
  );
}

/**
 * What the sheet says before the user leaves; it depends on the number of seats and, for two, on
 * whether turns are timed.
 */
function leavingCosts({ game }: Props): string {
  if (game.seats !== 2) return 'The others play on without you.';
  return game.timed ? 'Leaving now counts as a loss.' : 'Leaving ends the game for both of you.';
}

/** The places of a wall one after the other, beginning beside the rival. `proposal` is as the user sees the board. */
function placesOf(
  { board, viewSeat, rival }: BkView,
  proposal: number | null,
  does: string | null,
  propose: (wall: number) => void,
): WallPlaces {
  // In the board's own form. Without a rival the order begins at cell 40, the middle one of nine
  // by nine.
  const places = placesBeside(board.walls, rival?.cell ?? 40);
  // -1 when nothing is proposed, and also when the proposed wall isn't among the places.
  const at = proposal === null ? -1 : places.indexOf(wallFromView(proposal, viewSeat));
  function step(direction: 1 | -1) {
    // From nowhere, either direction leads to the first place: -1 + 1 is 0, and -2 is raised to 0.
    // Past the last place there is nothing, and the proposal stays.
    const next = places[Math.max(0, at + direction)];
    if (next !== undefined) propose(wallToView(next, viewSeat));
  }
  return {
    at: at + 1,
    of: places.length,
    said: proposal === null ? 'Nowhere yet' : `${wallPlace(proposal)}. ${does ?? ''}`,
    step,
    row(direction) {
      // There is no row to start from yet, so up and down both begin at the first place.
      if (proposal === null) return step(1);
      // Searches as the user sees the board, so that up is up for each seat; each code is turned
      // back to be looked up in the list.
      const next = placeAbove((code) => places.includes(wallFromView(code, viewSeat)), proposal, direction);
      if (next !== null) propose(next);
    },
  };
}

type BoardProps = Props & {
  view: BkView;
  /**
   * Keyed by the cell as the viewer sees it; a mark goes before the tone of the goal rows.
   */
  marked?: ReadonlyMap<number, CellTone>;
  proposed?: number | null;
  onCell?: (cell: number) => void;
  onDrag?: (x: number, y: number) => void;
  places?: WallPlaces;
};

function Board({ game, me, view, hasStrip, marked, proposed = null, onCell, onDrag, places }: BoardProps) {
  const { board, mySeat, viewSeat, players } = view;
  // Without a voice strip its height goes to the board.
  const side = useBoardSide(hasStrip ? AROUND : AROUND - GM_VOICE_STRIP_H);
  const tones = Array.from({ length: BK_N * BK_N }, (_, cell): CellTone => {
    const row = Math.floor(cell / BK_N);
    // The viewer's goal is the top row from any seat. The far row is tinted only in a game of two.
    return marked?.get(cell) ?? (row === 0 ? 'goal' : row === BK_N - 1 && game.seats === 2 ? 'rivalGoal' : 'plain');
  });
  // A wall's owner is found at the same index as its code. Those who watch have seat 0, so no wall
  // counts as theirs.
  return (
    <BkBoardView
      side={side}
      tones={tones}
      walls={board.walls.map((code, at) => ({
        key: `${code}:${at}`,
        code: wallToView(code, viewSeat),
        mine: mySeat > 0 && board.owners[at] === mySeat,
      }))}
      proposed={proposed}
      pawns={players.map(({ userId, name, cell }) => ({ person: { userId, name }, cell: cellToView(cell, viewSeat) }))}
      me={me}
      onCell={onCell}
      onDrag={onDrag}
      places={places}
    />
  );
}

/**
 * The final board is drawn without marks or callbacks, so it can't be played on. It leaves room
 * for the voice strip in any case.
 */
function Over(props: Props) {
  const { game, me, nameOf, headToHead, onAgain, againLabel, onBack, busy, error } = props;
  const view = viewOf(game, me, nameOf);
  // Hooks have to run in each render, so outside a head to head it is called with null instead of
  // being skipped.
  const wins = useRoomWins(headToHead ? game.circleId : null, 'blockade', 1);
  return (
    <BkResult
      {...resultOf(game, me, nameOf, view)}
      kicker={headToHead ? standingOf(wins, me, view.rival) : 'Blockade'}
      board={<Board {...props} view={view} hasStrip />}
      againLabel={againLabel ?? againOf(game, me, nameOf)}
      onAgain={onAgain}
      onDone={onBack}
      busy={busy}
      error={error}
    />
  );
}
