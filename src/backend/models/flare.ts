/** The kinds of check-in. "come_home" is for couples only. */
export type FlareKind = 'home_safe' | 'come_home' | 'free_to_talk' | 'thinking_of_you';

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
