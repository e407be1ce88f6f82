/*
 * Plays on the real board in a browser, by pointer and by keyboard, and reads the result from the
 * buttons' spoken names. A small host keeps the board in state and lets one person move for both
 * seats, so a move by seat 1 reads as "yours" and one by seat 2 as Ada's.
 */
import { useState } from 'react';
import { expect, it } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { closeStages, show } from '@/testing/stage';
import { GameBoard } from './GameBoard';
import { boardSize } from './boardSize';
import { COLS, type LineKind, dropRow, gridOf } from './lineRules';

/** Two people at one phone, who take turns. */
function TwoPlay({ kind, cells }: { kind: LineKind; cells: string }) {
  const [board, setBoard] = useState(() => Array.from(cells, Number));
  // Seat 1 moves on an even number of pieces and seat 2 on an odd one, so the starting cells
  // decide who is next.
  const next = board.filter(Boolean).length % 2 ? 2 : 1;
  const fit = boardSize({ window: { width: 390, height: 800 }, ...gridOf(kind), gutter: 22, reserved: 100 });
  function move(n: number) {
    // Connect four reports a column, so the host finds the row where the piece lands, as row *
    // COLS + column.
    const cell = kind === 'tictactoe' ? n : (dropRow(board, n) ?? 0) * COLS + n;
    setBoard(board.map((value, at) => (at === cell ? next : value)));
  }
  return <GameBoard kind={kind} board={board} fit={fit} myMark={1} myTurn onMove={move} nameOf={() => 'Ada'} />;
}

const button = (name: string) => page.getByRole('button', { name, exact: true });

it('says whose each square is, and takes no taken one', async () => {
  show(<TwoPlay kind="tictactoe" cells="000000000" />);
  await button('Square 5, empty').click();
  await expect.element(button('Square 5, yours')).toBeDisabled();
  await button('Square 1, empty').click();
  await expect.element(button("Square 1, Ada's")).toBeDisabled();
  closeStages();
});

it('is one stop for the keyboard, with arrows that pass over what is taken, and tells where others move', async () => {
  show(<TwoPlay kind="tictactoe" cells="000010000" />);
  await expect.element(button('Square 1, empty')).toBeVisible();
  await userEvent.keyboard('{Tab}');
  await expect.element(button('Square 1, empty')).toHaveFocus();
  // Down goes from square 1 to 4, and right then skips the taken 5 and lands on 6.
  await userEvent.keyboard('{ArrowDown}{ArrowRight}');
  await expect.element(button('Square 6, empty')).toHaveFocus();
  await userEvent.keyboard('{Enter}');
  // One piece lay on the board, so this move is seat 2's, and moves by the other seat are the ones
  // announced.
  await expect.element(page.getByRole('status')).toHaveTextContent('Ada: square 6');
  await expect.element(button("Square 6, Ada's")).toBeVisible();
  closeStages();
});

it('drops a piece from anywhere in a column, until that is full', async () => {
  // The top row is empty and column 1 holds five pieces below it, leaving room for one more. Five
  // is odd, so Ada fills it.
  show(<TwoPlay kind="connect4" cells={`0000000${'1000000'.repeat(5)}`} />);
  await button('Drop a piece in column 1. empty, row 1').click();
  await expect.element(button("Drop a piece in column 1. Ada's, row 1")).toBeDisabled();
  await expect.element(button('Drop a piece in column 1. yours, row 6')).toBeDisabled();
  await button('Drop a piece in column 2. empty, row 1').click();
  // Pressed at row 1, the piece falls to row 6, and its button stays enabled because the column
  // still has room.
  await expect.element(button('Drop a piece in column 2. yours, row 6')).toBeEnabled();
  closeStages();
});
