import { wordsIn, type Raw } from './columns';
import { oneOf } from './fields';

/** The kinds of check-in. "come_home" is for couples only. */
const KINDS = ['home_safe', 'come_home', 'free_to_talk', 'thinking_of_you'] as const;
export type FlareKind = (typeof KINDS)[number];

/** A check-in that one member asked another for. */
export type Flare = {
  id: string;
  kind: FlareKind;
  fromMember: string;
  toMember: string | null;
  answer: string | null;
  answeredAt: string | null;
  createdAt: string | null;
};

/** What became of a check-in sent to one member. */
export type FlareResult =
  | { memberId: string; ok: true }
  | { memberId: string; ok: false; why: 'budget' | 'error'; message: string };

/** A row of `flares`; null when it is of a kind that this app doesn't know. */
export function flareOf(row: Raw<'flares'>): Flare | null {
  const kind = oneOf(KINDS, row.kind);
  const [id, fromMember] = [wordsIn(row.id), wordsIn(row.from_member)];
  if (!kind || !id || !fromMember) return null;
  return {
    id,
    kind,
    fromMember,
    toMember: wordsIn(row.to_member) || null,
    answer: wordsIn(row.answer),
    answeredAt: wordsIn(row.answered_at) || null,
    createdAt: wordsIn(row.created_at) || null,
  };
}
