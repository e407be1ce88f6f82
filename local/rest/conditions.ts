import type { Scanner } from './scanner';
import { readField, type Field } from './selection';

export type Condition =
  | { kind: 'and' | 'or'; not: boolean; of: Condition[] }
  | { kind: 'test'; not: boolean; field: Field; test: Test };

export type Test =
  | { kind: 'compare'; operator: string; value: string; among: 'any' | 'all' | null }
  | { kind: 'in'; values: string[] }
  | { kind: 'is'; state: string }
  | { kind: 'search'; parser: string; language: string | null; value: string };

const OPERATORS = new Map([
  ['eq', '='],
  ['neq', '<>'],
  ['gt', '>'],
  ['gte', '>='],
  ['lt', '<'],
  ['lte', '<='],
  ['like', 'like'],
  ['ilike', 'ilike'],
  ['match', '~'],
  ['imatch', '~*'],
  ['isdistinct', 'is distinct from'],
  ['cs', '@>'],
  ['cd', '<@'],
  ['ov', '&&'],
  ['sl', '<<'],
  ['sr', '>>'],
  ['nxr', '&<'],
  ['nxl', '&>'],
  ['adj', '-|-'],
]);
/** Those that can also compare with any or all of several values: `like(any).{a*,b*}`. */
const WITH_SEVERAL = /^(eq|gte?|lte?|i?like|i?match)$/;
const SEARCHES = new Map([
  ['fts', 'to_tsquery'],
  ['plfts', 'plainto_tsquery'],
  ['phfts', 'phraseto_tsquery'],
  ['wfts', 'websearch_to_tsquery'],
]);
const STATES = new Map([
  ['null', 'null'],
  ['not_null', 'not null'],
  ['true', 'true'],
  ['false', 'false'],
  ['unknown', 'unknown'],
]);

/** Whether a value in an address is a test, and not an argument for a procedure. */
export function isTest(value: string): boolean {
  const word = /^(?:not\.)?([a-z]+)(?:\(\w+\))?\./.exec(value)?.[1] ?? '';
  return word === 'in' || word === 'is' || OPERATORS.has(word) || SEARCHES.has(word);
}

/** `not.in.(1,2)`: how a column is tested. Inside a list of conditions a value ends at the next comma or bracket. */
export function readTest(scanner: Scanner, inList: boolean): { not: boolean; test: Test } {
  const not = scanner.take('not.');
  const word = scanner.match(/[a-z]+/y)?.[0] ?? '';
  const value = () => (inList ? listedValue(scanner) : scanner.rest());

  if (word === 'in') {
    scanner.need('.(');
    const values = scanner.take(')')
      ? []
      : scanner.list(() => scanner.quoted() ?? scanner.match(/[^,()"]*/y)?.[0] ?? '');
    if (values.length > 0) scanner.need(')');
    return { not, test: { kind: 'in', values } };
  }
  if (word === 'is') {
    const state = STATES.get(scanner.match(/\.([a-z_]+)/iy)?.[1]?.toLowerCase() ?? '');
    return { not, test: { kind: 'is', state: state ?? scanner.fail('null, not_null, true, false or unknown') } };
  }
  const parser = SEARCHES.get(word);
  if (parser) {
    const language = scanner.match(/\((\w+)\)/y)?.[1] ?? null;
    scanner.need('.');
    return { not, test: { kind: 'search', parser, language, value: value() } };
  }
  const operator = OPERATORS.get(word) ?? scanner.fail('"not" or an operator (eq, gt, ...)');
  const among = WITH_SEVERAL.test(word) ? scanner.match(/\((any|all)\)/y)?.[1] : null;
  scanner.need('.');
  const given = value();
  return {
    not,
    test: {
      kind: 'compare',
      operator,
      value: operator.endsWith('like') ? given.replaceAll('*', '%') : given,
      among: among === 'any' || among === 'all' ? among : null,
    },
  };
}

function listedValue(scanner: Scanner): string {
  return scanner.quoted() ?? scanner.match(/\{[^{}]*\}/y)?.[0] ?? scanner.match(/[^,()]*/y)?.[0] ?? '';
}

/** `(a.eq.1,and(b.gt.2,c.is.null))` */
export function readConditions(scanner: Scanner): Condition[] {
  scanner.need('(');
  const conditions = scanner.inside(() => scanner.list(() => readCondition(scanner)));
  scanner.need(')');
  return conditions;
}

function readCondition(scanner: Scanner): Condition {
  const group = scanner.match(/ *(not\.)?(and|or)(?=\()/y);
  if (group)
    return { kind: group[2] === 'or' ? 'or' : 'and', not: group[1] !== undefined, of: readConditions(scanner) };
  const field = readField(scanner);
  scanner.need('.');
  return { kind: 'test', field, ...readTest(scanner, true) };
}
