/*
 * Draws tic-tac-toe or connect four as a grid of buttons and hands a press on through `onMove`. It
 * keeps no moves itself: a piece appears once a new `board` comes in. GameBoard works out the
 * size, the owner's words and whether a press counts, then passes them to Square or Slot, which
 * take the same props. A winning line is struck across the cells with the same size and gaps, and
 * moves by others are put into words.
 */
import { StyleSheet, View } from 'react-native';
import { Press } from '@/design/motion/Press';
import { useArrowKeys } from '@/platform/keys/arrowKeys';
import { ownColours } from '@/platform/screen/ownColours';
import { edged } from '@/ui/dev2/buttonLook';
import { MarkPop, OMark, XMark } from '../gm/marks';
import { WinFlash, WinStrike } from '../gm/wins';
import { useGM } from '../look/gameLook';
import type { BoardFit } from './boardSize';
import { useSpokenMove } from './useSpokenMove';
import { type Board, type LineKind, type WinningLine, dropRow, gridOf, winningLine } from './lineRules';

type Props = {
  kind: LineKind;
  board: Board;
  fit: BoardFit;
  /** The user's seat, 1 or 2; 0 for those who only watch. */
  myMark?: number;
  /** The user may move now. */
  myTurn: boolean;
  /** Gets the square of tic-tac-toe, or the column of connect four. */
  onMove: (move: number) => void;
  /**
   * Without it, the marks are called X and O.
   */
  nameOf?: (mark: number) => string;
};

/**
 * Strike reads the gap as well, so the line stays on the cells' centres when it changes. Slot's
 * `hitSlop` of 3 on either side just closes connect four's gap of 6.
 */
const SPACING = { tictactoe: { gap: 8, padding: 0 }, connect4: { gap: 6, padding: 10 } };

/** Tic-tac-toe or connect four, with its winning line. The server decides what counts. */
export function GameBoard({ kind, board, fit, myMark = 0, myTurn, onMove, nameOf }: Props) {
  const { raised, rule, figure } = useGM();
  const { cols, rows } = gridOf(kind);
  const { gap, padding } = SPACING[kind];
  // Rounded down so that a row never outgrows the board: at a width of 300, tic-tac-toe gets (300
  // - 16) / 3, so 94, and connect four (300 - 20 - 36) / 7, so 34. A width too small for the gaps
  // gives 0, not a negative size.
  const side = Math.max(0, Math.floor((fit.width - 2 * padding - gap * (cols - 1)) / cols));
  const line = winningLine(kind, board);
  const Cell = kind === 'tictactoe' ? Square : Slot;

  useSpokenMove(board, (before) => {
    // Looks for a cell that was empty before and now holds a mark other than the user's, so the
    // user's own move is not announced. For those who watch, `myMark` is 0 and both seats' moves
    // are.
    const at = board.findIndex((value, cell) => value !== 0 && value !== myMark && before[cell] === 0);
    if (at < 0) return null;
    const place = kind === 'tictactoe' ? `square ${at + 1}` : `column ${(at % cols) + 1}`;
    return `${nameOf?.(board[at] ?? 0) ?? (board[at] === 1 ? 'X' : 'O')}: ${place}`;
  });

  function ownerOf(value: number) {
    // Must come before the comparison with `myMark`, which is 0 for those who watch: an empty cell
    // would otherwise be "yours".
    if (value === 0) return 'empty';
    if (value === myMark) return 'yours';
    return nameOf ? `${nameOf(value)}'s` : value === 1 ? 'X' : 'O';
  }

  return (
    <View
      {...useArrowKeys({ grid: true })}
      accessibilityLabel={kind === 'tictactoe' ? 'Tic-tac-toe board' : 'Connect four board'}
      role="group"
      style={[styles.board, { width: fit.width, padding }, kind === 'connect4' && ownColours]}
    >
      {kind === 'connect4' && <View style={[styles.frame, edged(raised, rule)]} />}
      <View style={{ gap }}>
        {Array.from({ length: rows }, (_, row) => (
          <View key={row} style={[styles.row, { gap }]}>
            {Array.from({ length: cols }, (__, col) => {
              // Cells are numbered row by row from the top left: in connect four, row 2 and column
              // 3, both from 0, are cell 2 * 7 + 3 = 17.
              const at = row * cols + col;
              const value = board[at] ?? 0;
              // In connect four the whole column takes a press while it has room, even on a piece
              // that already lies there.
              const takes = kind === 'tictactoe' ? value === 0 : dropRow(board, col) !== null;
              return (
                <Cell
                  key={col}
                  at={at}
                  value={value}
                  side={side}
                  mine={value === (myMark || 1)}
                  isLit={!!line?.cells.includes(at)}
                  owner={ownerOf(value)}
                  onMove={myTurn && takes ? onMove : undefined}
                />
              );
            })}
          </View>
        ))}
        {line && <Strike key={line.cells.join()} kind={kind} line={line} side={side} color={figure} />}
      </View>
    </View>
  );
}

/**
 * One shape for both kinds of cell, which lets GameBoard choose the component once and render it
 * the same way.
 */
type CellProps = {
  at: number;
  value: number;
  side: number;
  /** Drawn in the user's colour; for those who watch, the first seat is. */
  mine: boolean;
  /** Part of the winning line. */
  isLit: boolean;
  /** Whose it is, in words. */
  owner: string;
  /** Absent where the user can't move. */
  onMove?: (move: number) => void;
};

function Square({ at, value, side, mine, isLit, owner, onMove }: CellProps) {
  const gm = useGM();
  // An empty square picks the X too, but draws no mark.
  const Mark = value === 2 ? OMark : XMark;
  const ground = isLit ? edged(gm.lit, gm.litRule) : edged(gm.raised, gm.rule);
  return (
    <WinFlash on={isLit}>
      <Press
        onPress={onMove && (() => onMove(at))}
        disabled={!onMove}
        accessibilityRole="button"
        accessibilityLabel={`Square ${at + 1}, ${owner}`}
        style={[
          styles.cell,
          { width: side, height: side, borderRadius: 22 },
          ground,
          isLit && { boxShadow: `0px 2px 6px ${gm.shadow(0.18)}` },
        ]}
      >
        <MarkPop on={value !== 0}>
          {value !== 0 && <Mark size={Math.round((side * 5) / 12)} color={mine ? gm.accInk : gm.oInk} />}
        </MarkPop>
      </Press>
    </WinFlash>
  );
}

function Slot({ at, value, side, mine, isLit, owner, onMove }: CellProps) {
  const gm = useGM();
  const { cols } = gridOf('connect4');
  // The move is the column, not the cell, so pressing cell 17 sends 3.
  const column = at % cols;
  // Seat 2's pieces carry this dot whoever looks on, so the two seats differ by more than colour.
  const dot = Math.round(side * 0.32);
  return (
    <MarkPop on={value !== 0}>
      <WinFlash on={isLit}>
        <Press
          onPress={onMove && (() => onMove(column))}
          disabled={!onMove}
          hitSlop={3}
          accessibilityRole="button"
          accessibilityLabel={`Drop a piece in column ${column + 1}. ${owner}, row ${Math.floor(at / cols) + 1}`}
          style={[
            styles.cell,
            { width: side, height: side, borderRadius: side / 2 },
            value === 0
              ? { backgroundColor: gm.pit, boxShadow: `inset 0px 2px 4px ${gm.pitInset}` }
              : { backgroundColor: mine ? gm.acc : gm.oFill },
            isLit && { borderWidth: 2, borderColor: gm.litRule },
          ]}
        >
          {value === 2 && (
            <View style={{ width: dot, height: dot, borderRadius: dot / 2, backgroundColor: gm.raised }} />
          )}
        </Press>
      </WinFlash>
    </MarkPop>
  );
}

type StrikeProps = { kind: LineKind; line: WinningLine; side: number; color: string };

/** Always drawn from the left, or from the top where the line stands upright. */
function Strike({ kind, line, side, color }: StrikeProps) {
  const { cols } = gridOf(kind);
  // From one cell's centre to the next. The strike lies inside the padding, in the same view as
  // the rows, so the padding is not added.
  const step = side + SPACING[kind].gap;
  // Takes the centres of the line's two ends. With a side of 94 the step is 102, so for cells 2, 4
  // and 6 the ends are (251, 47) and (47, 251), and sorting by x starts the strike at the lower
  // left.
  const [from, to] = [line.cells[0], line.cells.at(-1)]
    .map((cell = 0) => ({ x: (cell % cols) * step + side / 2, y: Math.floor(cell / cols) * step + side / 2 }))
    .sort((a, b) => a.x - b.x || a.y - b.y);
  if (!from || !to) return null;
  return <WinStrike from={from} to={to} color={color} thickness={kind === 'tictactoe' ? 10 : 8} />;
}

/**
 * The frame fills the board behind the cells because it is rendered before them.
 */
const styles = StyleSheet.create({
  board: { alignSelf: 'center', alignItems: 'center' },
  frame: { ...StyleSheet.absoluteFill, borderRadius: 22 },
  row: { flexDirection: 'row' },
  cell: { alignItems: 'center', justifyContent: 'center' },
});
