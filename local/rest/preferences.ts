import type { Call } from '../http';
import { refusal } from './errors';

/** How the caller wants to be answered. */
export type Preferences = {
  /** The changed rows, or nothing. */
  rows: boolean;
  minimal: boolean;
  count: 'exact' | 'planned' | 'estimated' | null;
  /** What happens to a new row whose key exists. */
  duplicates: 'merge' | 'ignore' | null;
  /** Whether a column that a row leaves out gets its default rather than null. */
  defaults: boolean;
  maxAffected: number | null;
  /** One object in place of a list. */
  single: boolean;
  stripNulls: boolean;
};

export function readPreferences({ headers }: Call): Preferences {
  const wishes = new Map(
    [headers.prefer ?? []]
      .flat()
      .join()
      .split(',')
      .map((wish) => {
        const [name = '', value = ''] = wish.trim().split('=');
        return [name, value] as const;
      }),
  );
  const one = <T extends string>(name: string, ...values: T[]): T | null =>
    values.find((value) => value === wishes.get(name)) ?? null;
  const duplicates = one('resolution', 'merge-duplicates', 'ignore-duplicates');
  const most = /^\d+$/.test(wishes.get('max-affected') ?? '') ? Number(wishes.get('max-affected')) : null;
  return {
    rows: wishes.get('return') === 'representation',
    minimal: wishes.get('return') === 'minimal',
    count: one('count', 'exact', 'planned', 'estimated'),
    duplicates: duplicates === null ? null : duplicates === 'merge-duplicates' ? 'merge' : 'ignore',
    defaults: wishes.get('missing') === 'default',
    maxAffected: wishes.get('handling') === 'strict' ? most : null,
    ...readAccept(headers.accept ?? '*/*'),
  };
}

function readAccept(accept: string): { single: boolean; stripNulls: boolean } {
  for (const type of accept.split(',')) {
    const [name = '', ...options] = type.split(';').map((part) => part.trim());
    const stripNulls = options.includes('nulls=stripped');
    if (name === 'application/vnd.pgrst.object+json' || name === 'application/vnd.pgrst.object') {
      return { single: true, stripNulls };
    }
    if (/^(\*\/\*|application\/(\*|json|vnd\.pgrst\.array(\+json)?))$/.test(name)) return { single: false, stripNulls };
  }
  throw refusal(406, 'PGRST107', `None of these media types are available: ${accept}`);
}
