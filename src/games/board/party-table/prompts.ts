import type { PartyTier } from './partyMaths';
import { BOLD_DARES, BOLD_TRUTHS, FRIENDLY_DARES, FRIENDLY_TRUTHS, SPICY_DARES, SPICY_TRUTHS } from './promptTexts';

export type Prompt = { id: number; tier: PartyTier; kind: 'truth' | 'dare'; text: string };

/** The ids of a group begin behind a hundred of its own, so each has room for more. */
const group = (base: number, tier: PartyTier, kind: Prompt['kind'], texts: readonly string[]): Prompt[] =>
  texts.map((text, at) => ({ id: base + at, tier, kind, text }));

/** The server deals them by their ids. */
export const PROMPTS: readonly Prompt[] = [
  ...group(1, 'friendly', 'truth', FRIENDLY_TRUTHS),
  ...group(101, 'friendly', 'dare', FRIENDLY_DARES),
  ...group(201, 'bold', 'truth', BOLD_TRUTHS),
  ...group(301, 'bold', 'dare', BOLD_DARES),
  ...group(401, 'spicy', 'truth', SPICY_TRUTHS),
  ...group(501, 'spicy', 'dare', SPICY_DARES),
];

const byId = new Map(PROMPTS.map((prompt) => [prompt.id, prompt]));

/** Null for one that only a newer app knows. */
export const promptById = (id: number | null): Prompt | null => byId.get(id ?? 0) ?? null;
