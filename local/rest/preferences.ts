import type { Call } from '../http';
import { refusal } from './errors';

/** How the caller wants to be answered. */
export type Preferences = {
  /** The changed rows, or nothing. */
  rows: boolean;
  /** Estimates are asked for to save time on tables far larger than these, so every count is exact. */
  count: boolean;
  /** What happens to a new row whose key exists. */
  duplicates: 'merge' | 'ignore' | null;
  /** Whether columns that a row leaves out get their defaults rather than null. */
  defaults: boolean;
  /** One object in place of a list. */
  single: boolean;
};

/** Whoever relies on a preference that is not known here hears so, rather than getting something else. */
export function readPreferences({ headers }: Call): Preferences {
  const prefer = [headers.prefer].flat().join();
  if (prefer.includes('handling=strict')) {
    throw refusal(400, 'PGRST122', 'Invalid preferences given with handling=strict', prefer);
  }
  const accept = headers.accept ?? '*/*';
  const single = accept === 'application/vnd.pgrst.object+json';
  if (!single && !/(^|, *)(\*\/|application\/)(\*|json)/.test(accept)) {
    throw refusal(406, 'PGRST107', `None of these media types are available: ${accept}`);
  }
  return {
    rows: prefer.includes('return=representation'),
    count: prefer.includes('count='),
    duplicates: prefer.includes('=merge-duplicates')
      ? 'merge'
      : prefer.includes('=ignore-duplicates')
        ? 'ignore'
        : null,
    defaults: prefer.includes('missing=default'),
    single,
  };
}
