import type { CircleGame } from '@/backend/models/game';

/** How bold the prompts are. */
export type PartyTier = 'friendly' | 'bold' | 'spicy';

/** The table of truth or dare and of the bottle. Seats count from 1; 0 is nobody. */
export type PartyBoard = {
  stage: 'spin' | 'choose' | 'prompt';
  choice: 'truth' | 'dare' | null;
  /** The prompt's id. */
  prompt: number | null;
  tier: PartyTier | null;
  /** Where the bottle stopped. */
  target: number;
  /** Decides how far the bottle turns, and where in its seat's slot it rests. */
  seed: number;
  /** Who spun last. */
  actor: number;
  spins: number;
  /** How the last turn ended, and whose it was. */
  last: 'truth' | 'dare' | 'passed' | null;
  lastSeat: number;
};

const TIERS = [null, 'friendly', 'bold', 'spicy'] as const;
const CHOICES = [null, 'truth', 'dare'] as const;
const ENDS = [null, 'truth', 'dare', 'passed'] as const;

export function partyBoard(board: readonly number[]): PartyBoard {
  const at = (place: number) => board[place] ?? 0;
  return {
    stage: at(0) === 0 ? 'spin' : at(0) === 1 ? 'choose' : 'prompt',
    choice: CHOICES[at(1)] ?? null,
    prompt: at(2) > 0 ? at(2) : null,
    tier: TIERS[at(3)] ?? null,
    target: at(4),
    seed: at(5),
    actor: at(6),
    spins: at(7),
    last: ENDS[at(8)] ?? null,
    lastSeat: at(9),
  };
}

type Players = readonly (string | null)[];

/** The taken seats, in the order in which they sit round the bottle. */
export const ringOf = (players: Players): number[] => players.flatMap((player, at) => (player ? [at + 1] : []));

/** The next taken seat, round the table and back to `seat` itself; 0 when all are empty. */
export function nextSeat(players: Players, seat: number): number {
  const ring = ringOf(players);
  return ring.find((other) => other > seat) ?? ring[0] ?? 0;
}

/** Degrees from the top, clockwise. */
export const ringAngle = (index: number, count: number): number => (count > 0 ? (index * 360) / count : 0);

/**
 * Where the bottle rests after its spins, in degrees. The angle grows with each spin, so the bottle always turns
 * forwards: three to five times round, then to its seat, up to a quarter of the slot beside the middle.
 */
export function bottleAngle(spins: number, seed: number, index: number, count: number): number {
  if (count <= 0) return 0;
  const slot = 360 / count;
  const turns = 6 * Math.max(0, spins - 1) + 3 + (seed % 3);
  return turns * 360 + index * slot + (((Math.floor(seed / 3) % 21) - 10) / 40) * slot;
}

type Party = Pick<CircleGame, 'kind' | 'status' | 'players' | 'turn' | 'board'>;

/** The one line that says how an active table stands. */
export function partyStatus(party: Party, me: string | null, nameOf: (userId: string | null) => string): string {
  const { stage } = partyBoard(party.board);
  const mine = me !== null && party.turn === me;
  const name = nameOf(party.turn);
  if (party.kind === 'bottle' && stage === 'spin') return mine ? 'Your turn to spin.' : `${name} is spinning next.`;
  if (stage === 'choose') {
    if (party.kind === 'bottle') return mine ? 'It stopped at you. Truth or dare?' : `It stopped at ${name}.`;
    if (mine) return 'Your turn. Truth or dare?';
  }
  return mine ? 'Your turn.' : `${name}'s turn.`;
}

/** How a couple stands with the spicy prompts, which both must have turned on. */
export function spicyLine({ mine, partner }: { mine: boolean; partner: boolean }, partnerName: string): string {
  if (mine && partner) return 'On for both of you. Either of you can turn it off.';
  if (mine) return `On for you. It starts when ${partnerName} turns it on too.`;
  return partner
    ? `${partnerName} turned it on. It starts if you do too.`
    : 'Off. It only starts when you both turn it on.';
}
