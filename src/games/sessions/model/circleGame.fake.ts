import type { CircleGame } from '@/backend/models/game';

/** A game for tests: tic-tac-toe between two, unless told otherwise. */
export const aGame = (fields: Partial<CircleGame> = {}): CircleGame => ({
  id: '00000000-0000-4000-8000-000000000001',
  circleId: '00000000-0000-4000-8000-00000000000c',
  kind: 'tictactoe',
  pack: null,
  seats: 2,
  players: ['ada', 'noor'],
  status: 'active',
  board: [],
  turn: null,
  round: 0,
  roundAt: null,
  scores: [],
  progress: [],
  winners: [],
  moves: 0,
  endedBy: null,
  timed: false,
  deadline: null,
  forfeit: null,
  startsAt: null,
  createdAt: 0,
  updatedAt: 0,
  ...fields,
});
