import type { Database, Row } from './rows';
import { timeOf } from './time';

/*
 * Readers for what comes from outside: a row, a push, a stored text. Whatever isn't what it should be, or is far too
 * long, reads as null.
 */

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

export type Fields = { readonly [name: string]: unknown };

/** The fields of whatever it is. */
export const fieldsOf = (value: unknown): Fields => Object(value);

/** The same of what was stored or answered as JSON. A damaged text has none. */
export function fieldsIn(text: string | null | undefined): Fields {
  try {
    return fieldsOf(JSON.parse(text ?? 'null'));
  } catch {
    return {};
  }
}

/** A text that says something; an empty one is none. */
export const textOf = (value: unknown, longest = 1_000): string | null =>
  typeof value === 'string' && value !== '' && value.length <= longest ? value : null;

export const UUID = /^[\da-f]{8}(-[\da-f]{4}){3}-[\da-f]{12}$/i;

/** An id of the backend. */
export const idOf = (value: unknown): string | null => (typeof value === 'string' && UUID.test(value) ? value : null);

/** Any text, also an empty one; a number is written out. */
export const looseText = (value: unknown, longest = 1_000): string | null => {
  const text = typeof value === 'number' ? String(value) : value;
  return typeof text === 'string' && text.length <= longest ? text : null;
};

/** A number that can be reckoned with. One in text form is none. */
export const numberOf = (value: unknown): number | null =>
  typeof value === 'number' && Number.isFinite(value) ? value : null;

/** The same, but one in text form counts. */
export const looseNumber = (value: unknown): number | null =>
  numberOf(typeof value === 'string' && value.length <= 40 && value.trim() !== '' ? Number(value) : value);

/** One of the known keys. */
export const oneOf = <Key extends string>(keys: readonly Key[], value: unknown): Key | null =>
  keys.find((key) => key === value) ?? null;

/** A time of the backend that can be read, as it was written. */
export const timeTextOf = (value: unknown): string | null => {
  const text = textOf(value, 40);
  return Number.isNaN(timeOf(text)) ? null : text;
};

/** A list; an empty one for anything else. */
export const listOf = (value: unknown, most = 1_000): readonly unknown[] =>
  Array.isArray(value) && value.length <= most ? value : [];

/** The words for a key, or the key itself when it has none. */
export const labelIn = (labels: Readonly<Record<string, string>>, key: string): string =>
  Object.hasOwn(labels, key) ? (labels[key] ?? key) : key;
