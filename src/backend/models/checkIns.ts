import { labelIn, looseText, oneOf, type Raw } from './fields';

/** The kinds of check-in, in the order in which they are offered. "come_home" is for couples only. */
export const CHECK_IN_ORDER = ['home_safe', 'come_home', 'free_to_talk', 'thinking_of_you'] as const;
export type FlareKind = (typeof CHECK_IN_ORDER)[number];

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
  const kind = oneOf(CHECK_IN_ORDER, row.kind);
  const [id, fromMember] = [looseText(row.id), looseText(row.from_member)];
  if (!kind || !id || !fromMember) return null;
  return {
    id,
    kind,
    fromMember,
    toMember: looseText(row.to_member) || null,
    answer: looseText(row.answer),
    answeredAt: looseText(row.answered_at) || null,
    createdAt: looseText(row.created_at) || null,
  };
}

export const FLARE_TITLE: Record<FlareKind, string> = {
  home_safe: 'Home safe?',
  come_home: 'Coming home?',
  free_to_talk: 'Free to talk?',
  thinking_of_you: 'Thinking of you',
};

/** The answers to choose from, as they are stored. */
export const FLARE_ANSWERS: Record<FlareKind, readonly string[]> = {
  home_safe: ['Home now', 'On my way', 'Later'],
  come_home: ['Coming', 'Half an hour', "Can't"],
  free_to_talk: ['Calling now', 'In ten', 'Not today'],
  thinking_of_you: [],
};

/** How stored answers read. */
const FLARE_ANSWER_LABEL: Readonly<Record<string, string>> = {
  'Home now': "I'm home",
  'On my way': 'On my way',
  Later: 'Not yet',
  Coming: 'Coming now',
  'Half an hour': 'In 30 minutes',
  "Can't": "I can't",
  'Calling now': 'Calling now',
  'In ten': 'In 10 minutes',
  'Not today': 'Not today',
};

export const flareAnswerLabel = (answer: string): string => labelIn(FLARE_ANSWER_LABEL, answer);

export const answersLine = (kind: FlareKind): string =>
  FLARE_ANSWERS[kind].map(flareAnswerLabel).join(' · ') || 'No reply needed';

/** What became of a check-in, for the one who sent it. */
export function checkInLine(result: FlareResult | null | undefined, name: string): string {
  if (result?.ok) return 'Sent.';
  if (result?.why === 'budget') {
    return `${name} hasn't answered your last 2 check-ins. You can send another once they answer.`;
  }
  return `This check-in didn't reach ${name}. Try again.`;
}
