/*
 * Turns a stored game into what one person sees and reads. `viewOf` parses the board and measures
 * the players' ways; its result feeds the turn line and the ending, and its rival the wall texts
 * and the standing. Two more functions offer places for a wall and move between them. Nothing here
 * changes the game or talks to the server. Cells and walls in the view stay in the kept layout,
 * unturned, with `viewSeat` telling whose side to show.
 */
import type { CircleGame } from '@/backend/models/game';
import { counted } from '@/counted';
import { seatOf } from '@/games/sessions/model/circleGame';
import { forfeitLine } from '@/games/sessions/model/gameLines';
import type { RoomWins } from '@/games/sessions/voice/useRoomWins';
import { BK_N, distance, ofSeat, parseBoard, wallFits, type WallCheck, wallRect } from './blockadeRules';

type NameOf = (userId: string | null) => string;

/**
 * Someone who holds a seat and has a pawn on the board.
 */
type BkPlayer = {
  /**
   * Counts from 1, unlike the places in `game.players`.
   */
  seat: number;
  userId: string;
  name: string;
  cell: number;
  /** Steps to the goal. */ way: number;
};

/** A game as one person sees it. */
export function viewOf(game: CircleGame, me: string | null, nameOf: NameOf) {
  const board = parseBoard(game.board);
  // `seatOf` counts from 0 and gives -1 for someone without a seat, so adding 1 makes watchers 0.
  const mySeat = seatOf(game, me) + 1;
  const players = game.players.flatMap((userId, at): BkPlayer[] => {
    const cell = ofSeat(board.at, at + 1, -1);
    // Both checks are needed: a seat can have a pawn but no holder, and the board marks a missing
    // pawn with -1.
    if (!userId || cell < 0) return [];
    return [{ seat: at + 1, userId, name: nameOf(userId), cell, way: distance(board.walls, cell, at + 1) }];
  });
  return {
    board,
    /** 0 for those who watch, who see the board as seat 1 does. */
    mySeat,
    viewSeat: mySeat || 1,
    players,
    rival: nearest(players, mySeat),
    isMine: game.status === 'active' && mySeat > 0 && game.turn === me,
  };
}

export type BkView = ReturnType<typeof viewOf>;

/** Who of the others is closest to the goal; of two the earlier seat. */
const nearest = (players: readonly BkPlayer[], not: number): BkPlayer | null =>
  players
    .filter(({ seat }) => seat !== not)
    .reduce<BkPlayer | null>((best, player) => (best && best.way <= player.way ? best : player), null);

/** Under the title while the game runs. */
export function turnLine({ board, mySeat, players, isMine }: BkView, secondsLeft: number | null): string {
  const clock = secondsLeft === null ? '' : ` · ${secondsLeft} s left`;
  // Seats start at 1, so a watcher's 0 finds nobody.
  const mine = players.find(({ seat }) => seat === mySeat);
  if (!mine) return `Watching${clock}`;
  if (!isMine) return `You’re ${counted(mine.way, 'step')} from the top.${clock}`;
  const { last, lastSeat } = board;
  // Codes below 1000 are walls, steps start at 1000. Before the first move both values are 0, and
  // as no player has seat 0, nobody is named.
  const builder = last < 1000 && lastSeat !== mySeat ? players.find(({ seat }) => seat === lastSeat) : undefined;
  return `${builder ? `${builder.name} put a wall down. ` : ''}${counted(mine.way, 'step')} to the top.${clock}`;
}

/**
 * The keys are the reasons `checkWall` can give, so a new reason there needs its words here.
 */
const NOT_HERE = {
  sealed: 'That would shut someone in',
  none_left: 'You have no walls left',
  illegal: 'Walls can’t cross or overlap',
} as const;

/** What a wall would do, and what the marked cells are. */
export function wallWords(check: WallCheck, rival: BkPlayer | null): { label: string; caption: string | null } {
  // A refused wall has no lengths to compare, so this must come first.
  if (!check.ok) return { label: NOT_HERE[check.why], caption: null };
  if (!rival) return { label: 'Everyone still has a way through', caption: null };
  // The lists run by seat, so the rival's own seat picks its numbers from both.
  const [before, after] = [ofSeat(check.before, rival.seat), ofSeat(check.after, rival.seat)];
  return {
    label: `${rival.name}’s path: ${before} → ${after} steps`,
    caption: after > before ? `Dashed = ${rival.name}’s new detour` : null,
  };
}

/** All walls that fit, those nearest to this cell first. */
export function placesBeside(walls: readonly number[], cell: number): number[] {
  const middleOf = (code: number) => {
    const { left, top, width, height } = wallRect(code);
    return [left + width / 2, top + height / 2] as const;
  };
  // The middle of the cell on the drawn board. 38 and 17 equal `BK_PITCH` and half of `BK_CELL`,
  // so they must change together. Cell 4 gives (169, 17).
  const [x, y] = [(cell % BK_N) * 38 + 17, Math.floor(cell / BK_N) * 38 + 17];
  const far = (code: number) => {
    const [across, down] = middleOf(code);
    return Math.hypot(across - x, down - y);
  };
  // 77 is the last place, row 7 and column 7. Numbers between that name no place, such as 108 or
  // 119, drop out in `wallFits`.
  const codes = [100, 200].flatMap((kind) => Array.from({ length: 78 }, (_, place) => kind + place));
  // Equal distances are settled by the lower code, which keeps the order the same from call to
  // call.
  return codes
    .filter((code) => wallFits(walls, code))
    .map((code) => ({ code, far: far(code) }))
    .sort((a, b) => a.far - b.far || a.code - b.code)
    .map(({ code }) => code);
}

/** The next place above this one, or with -1 below it, where a wall fits too. Null where there is none. */
export function placeAbove(fits: (code: number) => boolean, code: number, direction: 1 | -1): number | null {
  // A row is worth ten in the code, and rows count downwards, so up means minus ten.
  const step = -10 * direction;
  let next = code + step;
  // The search ends when the hundreds change, as that would be the other kind of wall. Going down
  // from 173 it tries 183 and 193 before it stops at 203, so `fits` must refuse rows 8 and 9.
  while (Math.floor(next / 100) === Math.floor(code / 100) && !fits(next)) next += step;
  return Math.floor(next / 100) === Math.floor(code / 100) ? next : null;
}

/** A wall's place in words, as the viewer sees it. */
export function wallPlace(code: number): string {
  // The words count from 1: code 134 reads "Under row 4, columns 5 and 6". The code must already
  // be turned to the viewer's side.
  const [row, column] = [(Math.floor(code / 10) % 10) + 1, (code % 10) + 1];
  return code < 200
    ? `Under row ${row}, columns ${column} and ${column + 1}`
    : `Right of column ${column}, rows ${row} and ${row + 1}`;
}

/** How the game ended, for its last screen. */
export function resultOf(game: CircleGame, me: string | null, nameOf: NameOf, view: BkView) {
  const { board, mySeat, players, rival } = view;
  const winner = game.status === 'won' ? (game.winners[0] ?? null) : null;
  // Counts from 0 here, so it indexes `progress` directly, while `nearest` below needs it plus 1.
  const seat = seatOf(game, winner);
  const name = players.find(({ userId }) => userId === winner)?.name ?? 'Someone';
  // Without the null check a watcher, whose `me` is null, would count as the winner of a game
  // nobody won.
  const hasWon = winner !== null && winner === me;
  const second = nearest(players, seat + 1);
  // With the winner left out, the closest of the others is measured. A way of 0 or -1 gives no
  // distance worth telling, so the phrase is dropped.
  const behind =
    second && second.way > 0
      ? ` · ${second.userId === me ? 'you were' : `${second.name} was`} ${counted(second.way, 'step')} behind`
      : '';
  const forfeit = forfeitLine(game, me, nameOf);
  const first = hasWon ? `${game.progress[seat] ?? 0} moves` : `${name} got there first`;
  const gain = ofSeat(board.gain, mySeat);
  // The gain is the most steps added to one rival. With four seats it isn't known here which one,
  // so the name is added only in a game of two.
  const best = gain > 0 ? `+${counted(gain, 'step')}${game.seats === 2 && rival ? ` for ${rival.name}` : ''}` : 'None';
  // With 10 each and 8 left this is 2. For a watcher the number means nothing, but `stats` is then
  // empty.
  const used = board.wallsEach - ofSeat(board.left, mySeat);
  return {
    title: winner === null ? 'This game ended' : `${hasWon ? 'You' : name} ${forfeit ? 'won' : 'made it through'}`,
    sub: winner === null ? 'Nobody reached the far side.' : (forfeit ?? `${first}${behind}`),
    stats: mySeat
      ? [
          { label: 'Walls used', value: `${used} of ${board.wallsEach}` },
          { label: 'Best wall', value: best },
        ]
      : [],
  };
}

/** How two stand who play again and again. */
export function standingOf(wins: RoomWins | null, me: string | null, rival: BkPlayer | null): string {
  const mine = wins?.get(me ?? '');
  // No wins loaded, no entry for this person and no games played all end here, as does a missing
  // rival.
  if (!mine?.played || !rival) return 'Blockade';
  // A rival without an entry counts as having won 0.
  const theirs = wins?.get(rival.userId)?.wins ?? 0;
  const lead = mine.wins > theirs ? 'you lead' : mine.wins < theirs ? 'you trail' : 'level at';
  return `Game ${mine.played} · ${lead} ${mine.wins}–${theirs}`;
}

/** What another game is called, when nobody has begun one. */
export function againOf({ seats, players }: CircleGame, me: string | null, nameOf: NameOf): string {
  // The holder of seat 2 is named as the one to start the rematch. If that seat is empty, or the
  // game has four, nobody is named.
  const first = players[1];
  if (seats !== 2 || !first) return 'Play again';
  return `Rematch · ${first === me ? 'you go first' : `${nameOf(first)} goes first`}`;
}
