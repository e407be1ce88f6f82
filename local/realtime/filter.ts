type Operator = 'eq' | 'neq' | 'lt' | 'lte' | 'gt' | 'gte' | 'in';
export type Filter = { column: string; operator: Operator; values: string[] };

const FORM = /^([^=]+)=(eq|neq|lt|lte|gt|gte|in)\.(.*)$/s;
const ITEM = /"((?:[^"\\]|\\.)*)"|[^,]+/gs;
/** A comma outside quotes would begin a second condition. One has been enough. */
const SINGLE = /^(?:"(?:[^"\\]|\\.)*"|[^,]*)$/s;

/** Reads `column=operator.value`, or `column=in.(one,two)`. Values that hold a comma are quoted. */
export function readFilter(text: string): Filter | null {
  const [, column, operator, rest] = FORM.exec(text) ?? [];
  if (column === undefined || operator === undefined || rest === undefined) return null;
  if (operator !== 'in') {
    return SINGLE.test(rest) ? { column, operator: operator as Operator, values: [unquote(rest)] } : null;
  }
  const list = /^\((.+)\)$/s.exec(rest)?.[1];
  return list === undefined ? null : { column, operator, values: (list.match(ITEM) ?? []).map(unquote) };
}

const unquote = (text: string) => /^"(.*)"$/s.exec(text)?.[1]?.replace(/\\(.)/gs, '$1') ?? text;

export type Scalar = string | number | boolean;

/**
 * Whether a column's value passes. Both sides are written by Postgres as JSON, in which equal values are written alike,
 * and numbers, times, dates and ids keep their order. Null passes nothing.
 */
export function passes(operator: Operator, value: Scalar | null | undefined, wanted: readonly Scalar[]): boolean {
  const [other] = wanted;
  if (value === null || value === undefined || other === undefined) return false;
  switch (operator) {
    case 'eq':
    case 'in':
      return wanted.includes(value);
    case 'neq':
      return value !== other;
    case 'lt':
      return value < other;
    case 'lte':
      return value <= other;
    case 'gt':
      return value > other;
    case 'gte':
      return value >= other;
  }
}
