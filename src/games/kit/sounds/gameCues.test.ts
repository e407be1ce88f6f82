/*
 * Checks which sounds a change from one game state to the next gives, and at what delay. Each row
 * of a table lays a few fields over a shared base game, asks for the cues of one listener and
 * compares them as a single text, so their order counts as well.
 */
import { describe, expect, it } from 'vitest';
import type { CircleGame, CoupleGame } from '@/backend/models/game';
import { aGame } from '@/games/sessions/model/circleGame.fake';
import { circleCues, coupleCues, newRolls } from './gameCues';

const [ada, noor, sam] = ['ada', 'noor', 'sam'];

/**
 * The base for each row: it is noor's turn after three moves, so `turn: ada` passes the turn and
 * `moves: 4` makes a move.
 */
const circle = aGame({ turn: noor, progress: [0, 0], moves: 3 });

/**
 * Two cues become 'place 0, turn 450', and no cues an empty text.
 */
const heard = (cues: { sound: string; at: number }[]) => cues.map(({ sound, at }) => `${sound} ${at}`).join(', ');

describe('a circle hears', () => {
  // A row holds its name, the fields before, the fields after, the listener and the cues. In the
  // dice row, progress grows from [1] to [1, 1]: the second place was missing, which counts as 0,
  // so it is a new roll. The win adds no cue there, because circleCues leaves out the end of dice.
  it.each<[string, Partial<CircleGame>, Partial<CircleGame>, string | null, string]>([
    ['a seat that is taken', { status: 'open', players: [ada] }, { status: 'open' }, ada, 'join 0'],
    ['the start, and no turn with it', { status: 'open', turn: null }, { turn: ada, moves: 4 }, ada, 'start 0'],
    ['a move, then its turn', {}, { moves: 4, turn: ada }, ada, 'place 0, turn 450'],
    ['a win, and no turn', {}, { moves: 4, turn: ada, status: 'won', winners: [ada] }, ada, 'place 0, win 500'],
    ['a loss', {}, { moves: 4, status: 'won', winners: [noor] }, ada, 'place 0, lose 500'],
    ['a shared win', {}, { status: 'won', winners: [ada, noor] }, ada, 'tie 0'],
    ['the end of others’ games', {}, { status: 'won', winners: [ada] }, sam, 'reveal 0'],
    ['only the turn of ayo', { kind: 'ayo' }, { kind: 'ayo', moves: 4, turn: ada }, ada, 'turn 450'],
    ['a turn passed on', {}, { turn: ada }, ada, 'turn 0'],
    ['a new question', { kind: 'trivia' }, { kind: 'trivia', round: 1 }, ada, 'card 0'],
    [
      'dice before they lie',
      { kind: 'dice', progress: [1] },
      { kind: 'dice', progress: [1, 1], moves: 4, status: 'won', winners: [ada] },
      ada,
      'dice_throw 0',
    ],
    ['nothing of a game that was left', {}, { status: 'abandoned', moves: 4 }, ada, ''],
  ])('%s', (_, before, after, me, cues) => {
    // Both states start from the base, so a field set only before is back at its base value after.
    // That is why the rows for ayo, trivia and dice name the kind twice.
    expect(heard(circleCues({ ...circle, ...before }, { ...circle, ...after }, me))).toBe(cues);
  });

  // A game that is already won when it is first seen stays silent.
  it('nothing of what it first sees', () => {
    expect(circleCues(null, { ...circle, status: 'won' }, ada)).toEqual([]);
  });

  it('each roll once', () => {
    const dice = { ...circle, kind: 'dice' as const };
    // Place 0 goes from 0 to 1 and place 2 is new, while place 1 had rolled before.
    expect(newRolls({ ...dice, progress: [0, 1] }, { ...dice, progress: [1, 1, 1] })).toEqual([0, 2]);
  });
});

describe('a couple hears', () => {
  const game: CoupleGame = {
    id: 'game',
    kind: 'connect4',
    players: [ada, noor],
    board: [],
    turn: noor,
    winner: null,
    moves: 3,
    status: 'active',
    endedBy: null,
    updatedAt: 0,
    createdAt: 0,
  };
  // The winner is counted from 1, so `winner: 1` is ada: she hears the win and noor the loss.
  // Unlike in a circle, a turn that comes without a move is not heard.
  it.each<[string, Partial<CoupleGame>, string | null, string]>([
    ['a move, then its turn', { moves: 4, turn: ada }, ada, 'drop 0, turn 450'],
    ['nothing when the turn comes without a move', { turn: ada }, ada, ''],
    ['who won', { moves: 4, status: 'won', winner: 1 }, ada, 'drop 0, win 500'],
    ['who lost', { moves: 4, status: 'won', winner: 1 }, noor, 'drop 0, lose 500'],
    ['a draw', { status: 'draw' }, ada, 'tie 0'],
    ['only the move of a game that was given up', { moves: 4, status: 'abandoned' }, ada, 'drop 0'],
  ])('%s', (_, after, me, cues) => {
    expect(heard(coupleCues(game, { ...game, ...after }, me))).toBe(cues);
  });
});
