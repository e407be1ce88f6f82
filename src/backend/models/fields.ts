import { timeOf } from './time';

/*
 * Readers for single fields of what comes from outside: a row, a push, a stored text. Whatever isn't what it should be
 * reads as null.
 */

/** A text that says something and isn't longer than it could rightly be. */
export const textOf = (value: unknown, longest = 1_000): string | null =>
  typeof value === 'string' && value !== '' && value.length <= longest ? value : null;

/** A number that can be reckoned with. One in text form is none. */
export const numberOf = (value: unknown): number | null =>
  typeof value === 'number' && Number.isFinite(value) ? value : null;

/** One of the known keys. */
export const oneOf = <Key extends string>(keys: readonly Key[], value: unknown): Key | null =>
  keys.find((key) => key === value) ?? null;

/** A time of the backend that can be read, as it was written. */
export const timeTextOf = (value: unknown): string | null => {
  const text = textOf(value, 40);
  return Number.isNaN(timeOf(text)) ? null : text;
};

/** The words for a key, or the key itself when it has none. */
export const labelIn = (labels: Readonly<Record<string, string>>, key: string): string =>
  Object.hasOwn(labels, key) ? (labels[key] ?? key) : key;
