import { idOf, listOf, numberOf, oneOf, type Raw, textOf } from '@/backend/models/fields';
import { DATE_WHAT, DATE_WHERE, TALK_TOPICS } from '@/games/party/decks/coupleDice';
import { timeIn } from '@/games/sessions/model/circleGame';

const KINDS = ['date', 'talk', 'dice', 'custom'] as const;
export type RollKind = (typeof KINDS)[number];

/** What a couple has rolled. */
export type CoupleRoll = {
  id: string;
  rolledBy: string;
  kind: RollKind;
  /** Each counts from 1: pips, or places in the kind's list. */
  faces: readonly number[];
  /** What they chose from, when it was their own. */
  options: readonly string[] | null;
  at: number;
};

export function toRoll(row: Raw<'couple_rolls'>): CoupleRoll | null {
  const [id, rolledBy, kind] = [idOf(row.id), idOf(row.rolled_by), oneOf(KINDS, row.kind)];
  const faces = listOf(row.faces).flatMap((face) => numberOf(face) ?? []);
  if (!id || !rolledBy || !kind || faces.length === 0) return null;
  const options = kind === 'custom' ? listOf(row.options).map((option) => textOf(option) ?? '') : null;
  return { id, rolledBy, kind, faces, options, at: timeIn(row.created_at) ?? 0 };
}

export const sumOf = ({ faces }: Pick<CoupleRoll, 'faces'>): number => faces.reduce((sum, face) => sum + face, 0);

/** What a roll says. */
export function meaning(roll: Pick<CoupleRoll, 'kind' | 'faces' | 'options'>): string {
  const { kind, faces, options } = roll;
  const [first = 0, second = 0] = faces;
  switch (kind) {
    case 'custom':
      return options?.[first - 1] || String(first);
    case 'date':
      return `${DATE_WHAT[first - 1] ?? first}, ${(DATE_WHERE[second - 1] ?? String(second)).toLowerCase()}.`;
    case 'talk':
      return `Talk about: ${(TALK_TOPICS[first - 1] ?? String(first)).toLowerCase()}.`;
    case 'dice':
      return faces.length === 1 ? String(first) : `${faces.join(' + ')} = ${sumOf(roll)}`;
  }
}

/** How many rolls a screen keeps. */
export const ROLLS_KEPT = 12;
/** A roll of this age isn't thrown any more: it came while nobody looked. */
const OLD_MS = 5_000;

type Rolls = {
  /** The newest first, in the server's order. */
  list: readonly CoupleRoll[];
  /** The newest one that lies on the table; another one on top is still to be thrown. */
  landed: string | null;
  /** The last one that came to lie there without being thrown. */
  laid: string | null;
  /** The first read is over. */
  isRead: boolean;
};

export const NO_ROLLS: Rolls = { list: [], landed: null, laid: null, isRead: false };

/** Takes in rolls that were read or heard of. `now` is the server's time. */
export function withRolls(rolls: Rolls, more: readonly CoupleRoll[], now: number, isFirstRead = false): Rolls {
  const known = new Map([...rolls.list, ...more].map((roll) => [roll.id, roll]));
  const list = [...known.values()].sort((a, b) => b.at - a.at || (a.id < b.id ? 1 : -1)).slice(0, ROLLS_KEPT);
  const [newest] = list;
  const isNew = newest !== undefined && newest.id !== rolls.list[0]?.id;
  const lies = newest && (isFirstRead || (isNew && now - newest.at > OLD_MS));
  const laid = lies ? { landed: newest.id, laid: newest.id } : null;
  return { ...rolls, ...laid, list, isRead: rolls.isRead || isFirstRead };
}

const MOST_CHOICES = 6;
export const CHOICE_LENGTH = 40;

/** The fields of the couple's own choices, as they were kept. */
export function choicesIn(draft: string): string[] {
  let kept: unknown;
  try {
    kept = JSON.parse(draft || 'null');
  } catch {
    kept = null;
  }
  const list = listOf(kept).slice(0, MOST_CHOICES);
  return list.length < 2
    ? ['', '']
    : list.map((choice) => (typeof choice === 'string' ? choice : '').slice(0, CHOICE_LENGTH));
}

export const canAddChoice = (choices: readonly string[]): boolean => choices.length < MOST_CHOICES;

export const filledChoices = (choices: readonly string[]): string[] =>
  choices.map((choice) => choice.trim()).filter(Boolean);
