export type JoinRefusal = 'in-a-couple' | 'unknown' | 'expired' | 'used-up' | 'full' | 'signed-out' | 'error';

/** What the backend's words mean, by the first that its message holds. */
const REFUSALS: readonly [words: string, why: JoinRefusal][] = [
  ['already_in_a_couple', 'in-a-couple'],
  ['no such code', 'unknown'],
  ['expired', 'expired'],
  ['used up', 'used-up'],
  ['constellation_full', 'full'],
  ['not signed in', 'signed-out'],
];

/** Why somebody could not join by a code. */
export function joinRefusalOf(message: string, code?: string | null): JoinRefusal {
  const said = message.toLowerCase();
  const refusal = REFUSALS.find(([words]) => said.includes(words));
  return refusal?.[1] ?? (code === '42501' ? 'signed-out' : 'error');
}
