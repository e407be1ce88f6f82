import { numberOf } from './fields';
import type { Database, Row } from './rows';

type Public = Database['public'];
type Loose<Columns> = { readonly [Column in keyof Columns]?: unknown };

/** A row as it may really arrive: any of its columns can be missing or hold anything. */
export type Raw<Table extends keyof Public['Tables']> = Loose<Row<Table>>;

/** The same for a row that a procedure answers. */
export type RawAnswer<Procedure extends keyof Public['Functions']> = Public['Functions'][Procedure] extends {
  Returns: (infer Columns)[];
}
  ? Loose<Columns>
  : never;

/** A column's text as it stands, also an empty one. A number is written out. */
export const wordsIn = (value: unknown, longest = 1_000): string | null => {
  const text = typeof value === 'number' ? String(value) : value;
  return typeof text === 'string' && text.length <= longest ? text : null;
};

/** A column's number, also one written as text. */
export const amountIn = (value: unknown): number | null =>
  numberOf(typeof value === 'string' && value.length <= 40 && value.trim() !== '' ? Number(value) : value);

/** A column's list, unless it is longer than it could rightly be. */
export const listIn = (value: unknown, most = 1_000): readonly unknown[] =>
  Array.isArray(value) && value.length <= most ? value : [];
