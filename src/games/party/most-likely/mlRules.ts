import type { CircleGame } from '@/backend/models/game';
import { counted } from '@/counted';
import { type MlDeckId, ML_PROMPTS } from './mlPrompts';

/** The prompts in a game. */
export const ML_ROUNDS = 10;
/** How long the votes show. */
export const ML_REVEAL_MS = 4_000;
/** What those are called who got votes and won nothing. */
export const ML_QUIET_TITLE = 'Most Mysterious';

const sampleOf = (deck: MlDeckId) => `“…${ML_PROMPTS[deck][0]?.[0].replace(/\?$/, '')}”`;

/** By number, counted from 1. */
export const ML_DECKS: readonly { id: MlDeckId; title: string; sample: string }[] = [
  { id: 'chaos', title: 'Chaos', sample: sampleOf('chaos') },
  { id: 'wholesome', title: 'Wholesome', sample: sampleOf('wholesome') },
  { id: 'spicy', title: 'Spicy · 18+', sample: 'Everyone has to opt in' },
];

/** The votes that somebody got in a round. */
export type MlTallyRow = {
  round: number;
  target: string;
  votes: number;
  /** Who voted so, for one vote of the round that everybody sees. */
  spotlightBy: string | null;
};

type Board = CircleGame['board'];

/** The board holds the deck's number, whether the votes show, and the prompts. */
export const deckOf = (board: Board): MlDeckId => ML_DECKS[(board[0] ?? 1) - 1]?.id ?? 'chaos';

export const revealed = (board: Board): boolean => board[1] === 1;

/** The prompt of a code: its deck's number times 100, and its place in there, from 1. */
export function promptOf(code: number): { line: string; title: string } | null {
  const deck = ML_DECKS[Math.floor(code / 100) - 1];
  const prompt = deck && ML_PROMPTS[deck.id][(code % 100) - 1];
  return prompt ? { line: prompt[0], title: prompt[1] } : null;
}

export const promptAt = (board: Board, round: number) => promptOf(board[2 + round] ?? 0);

/** How a round went, most votes first. */
export function barsOf(rows: readonly MlTallyRow[], round: number) {
  const bars = rows.filter((row) => row.round === round).sort((a, b) => b.votes - a.votes);
  const top = bars[0]?.votes ?? 0;
  const spotlit = bars.find(({ spotlightBy }) => spotlightBy);
  return {
    rows: bars,
    total: bars.reduce((sum, { votes }) => sum + votes, 0),
    /** Several when they are level. */
    winners: bars.filter(({ votes }) => top > 0 && votes === top).map(({ target }) => target),
    spotlight: spotlit?.spotlightBy ? { by: spotlit.spotlightBy, picked: spotlit.target } : null,
  };
}

/** How the game went for somebody. */
export type MlVerdict = { userId: string; wins: number; votes: number; title: string | null };

/** Whoever won most prompts first. Each bears the title of the prompt that they won best. */
export function verdicts(
  players: CircleGame['players'],
  board: Board,
  rows: readonly MlTallyRow[],
): readonly MlVerdict[] {
  const rounds = [...new Set(rows.map(({ round }) => round))].map((round) => ({ round, ...barsOf(rows, round) }));
  return players
    .filter((player) => player !== null)
    .map((userId) => {
      const won = rounds.filter(({ winners }) => winners.includes(userId));
      const votes = rows.filter(({ target }) => target === userId).reduce((sum, row) => sum + row.votes, 0);
      let best = { votes: 0, title: votes > 0 ? ML_QUIET_TITLE : null };
      for (const { round, rows: bars } of won) {
        const prompt = promptAt(board, round);
        const top = bars[0]?.votes ?? 0;
        if (prompt && top > best.votes) best = { votes: top, title: prompt.title };
      }
      return { userId, wins: won.length, votes, title: best.title };
    })
    .sort((a, b) => b.wins - a.wins || b.votes - a.votes);
}

export function verdictLine({ wins, votes }: MlVerdict): string {
  if (wins > 0) return `Won ${counted(wins, 'prompt')}`;
  if (votes > 0) return `Got ${counted(votes, 'vote')} all game`;
  return 'No votes this game';
}
