/*
 * Parses the filters of a request into a tree of conditions whose tests are already written as
 * SQL. Groups and their members are read by two functions that call each other, so groups may
 * nest; each leaf ends in the same reader that also serves a test standing alone. Operators come
 * from a fixed table and values pass through `quoteText`, while the column stays a bare name.
 */
import { quoteText } from '../database/quoting';
import type { Scanner } from './scanner';

export type Condition =
  | { kind: 'and' | 'or'; not: boolean; of: Condition[] }
  | { kind: 'test'; not: boolean; column: string; /** As SQL, behind the column. */ test: string };

const OPERATORS = new Map([
  ['eq', '='],
  ['neq', '<>'],
  ['gt', '>'],
  ['gte', '>='],
  ['lt', '<'],
  ['lte', '<='],
  ['like', 'like'],
  ['ilike', 'ilike'],
  ['cs', '@>'],
  ['cd', '<@'],
  ['ov', '&&'],
]);

/** `not.in.(1,2)`: how a column is tested. In a list of conditions a value ends at the next comma or bracket. */
export function readTest(scanner: Scanner, inList = false): { not: boolean; test: string } {
  const not = scanner.take('not.');
  if (scanner.take('is.')) {
    const state = scanner.match(/null|true|false|unknown/iy)?.[0];
    return { not, test: `is ${state ?? scanner.fail('null, true, false or unknown')}` };
  }
  if (scanner.take('in.')) {
    // `in.(1,2)` becomes the array literal `{"1","2"}`. Quotes and backslashes are escaped for
    // that literal first, and `quoteText` then quotes the whole for SQL. The quotes around each
    // value also keep the word null a text.
    const values = scanner.bracketed(() => listedValue(scanner).replace(/["\\]/g, '\\$&'));
    return { not, test: `= any (${quoteText(`{${values.map((value) => `"${value}"`)}}`)})` };
  }
  const word = scanner.match(/[a-z]+(?=\.)/y)?.[0] ?? '';
  const operator = OPERATORS.get(word) ?? scanner.fail('"not" or an operator (eq, gt, ...)');
  scanner.need('.');
  // Outside a list the value is all that remains, commas, brackets and line breaks included.
  const value = inList ? listedValue(scanner) : (scanner.match(/.*/sy)?.[0] ?? '');
  // `like.*an*` searches for `%an%`, and `ilike` likewise; with other operators a star stays a
  // star.
  return { not, test: `${operator} ${quoteText(word.endsWith('like') ? value.replaceAll('*', '%') : value)}` };
}

/**
 * A value in braces is taken whole, so the comma in `{1,2}` does not end it. An empty value is
 * allowed.
 */
const listedValue = (scanner: Scanner) => scanner.quoted() ?? scanner.match(/\{[^{}]*\}|[^,()]*/y)?.[0] ?? '';

/** `(a.eq.1,and(b.gt.2,c.is.null))` */
export function readConditions(scanner: Scanner): Condition[] {
  const conditions = scanner.bracketed(() => readCondition(scanner));
  return conditions.length > 0 ? conditions : scanner.fail('a condition');
}

function readCondition(scanner: Scanner): Condition {
  // The bracket must follow at once, so `or.eq.1` is still a test of a column named `or`.
  const group = scanner.match(/(not\.)?(and|or)(?=\()/y);
  if (group)
    return { kind: group[2] === 'or' ? 'or' : 'and', not: group[1] !== undefined, of: readConditions(scanner) };
  const column = scanner.name();
  scanner.need('.');
  return { kind: 'test', column, ...readTest(scanner, true) };
}
