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

/** How boards name the tiers. */
export const TIER_CODE: Readonly<Record<PartyTier, number>> = { friendly: 1, bold: 2, spicy: 3 };

export const TIER_NAME: Readonly<Record<PartyTier, string>> = { friendly: 'Friendly', bold: 'Bold', spicy: 'Spicy' };

const TIERS: readonly PartyTier[] = ['friendly', 'bold', 'spicy'];
const CHOICES = [null, 'truth', 'dare'] as const;
const ENDS = [null, 'truth', 'dare', 'passed'] as const;

export function partyBoard(board: readonly number[]): PartyBoard {
  const at = (place: number) => board[place] ?? 0;
  return {
    stage: at(0) === 0 ? 'spin' : at(0) === 1 ? 'choose' : 'prompt',
    choice: CHOICES[at(1)] ?? null,
    prompt: at(2) > 0 ? at(2) : null,
    tier: TIERS.find((tier) => TIER_CODE[tier] === at(3)) ?? null,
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

/** Whom a spin with this seed chooses; never the spinner. The server decides, and this tells its rule. */
export function bottleTarget(seed: number, players: Players, spinner: number): number {
  const others = ringOf(players).filter((seat) => seat !== spinner);
  return others[seed % others.length] ?? 0;
}

/** How bold a room's prompts are. Spicy ones need the yes of both in a couple's room. */
export const effectiveTier = (kind: string, setting: PartyTier, yes: number, people: number): PartyTier =>
  kind === 'couple' && yes === 2 && people === 2 ? 'spicy' : setting === 'bold' ? 'bold' : 'friendly';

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

export type PartyGame = Pick<CircleGame, 'kind' | 'status' | 'players' | 'turn' | 'board'>;

const isDue = ({ status, turn, board }: PartyGame, me: string | null, stage: PartyBoard['stage']): boolean =>
  me !== null && status === 'active' && turn === me && partyBoard(board).stage === stage;

/** Whether the user may take truth or dare now. */
export const canChoose = (party: PartyGame, me: string | null): boolean => isDue(party, me, 'choose');

export const canSpin = (party: PartyGame, me: string | null): boolean =>
  party.kind === 'bottle' && isDue(party, me, 'spin');

/** Whether the prompt on the table is the user's. */
export const canAnswer = (party: PartyGame, me: string | null): boolean => isDue(party, me, 'prompt');

/** The one line that says how an active table stands. */
export function partyStatus(party: PartyGame, me: string | null, nameOf: (userId: string | null) => string): string {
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

const ENDED = { truth: 'answered', dare: 'did the dare', passed: 'passed' } as const;

/** How the last turn ended; null before there was one. `nameOf` says "You" for the user. */
export function lastTurnLine(
  { board, players }: Pick<PartyGame, 'board' | 'players'>,
  nameOf: (userId: string | null) => string,
): string | null {
  const { last, lastSeat } = partyBoard(board);
  return last && lastSeat ? `${nameOf(players[lastSeat - 1] ?? null)} ${ENDED[last]}.` : null;
}

export const tierLine = (tier: PartyTier): string =>
  tier === 'spicy' ? 'Spicy pack on.' : `${TIER_NAME[tier]} prompts.`;

/** How a couple stands with the spicy prompts, which both must have turned on. */
export function spicyLine({ mine, partner }: { mine: boolean; partner: boolean }, partnerName: string): string {
  if (mine && partner) return 'On for both of you. Either of you can turn it off.';
  if (mine) return `On for you. It starts when ${partnerName} turns it on too.`;
  return partner
    ? `${partnerName} turned it on. It starts if you do too.`
    : 'Off. It only starts when you both turn it on.';
}
