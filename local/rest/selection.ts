import type { Condition } from './conditions';
import type { Scanner } from './scanner';

/** A column, or a value inside its JSON: `data->name->>first`. */
export type Field = { column: string; path: { key: string; asText: boolean }[] };

export type Order = { field: Field; of: string | null; direction: string };

/** What is asked of one table, and of the tables embedded in its rows. */
export type Selection = {
  items: Item[];
  where: Condition[];
  order: Order[];
  limit: number | null;
  offset: number;
};

export type Item = { kind: 'all' } | { kind: 'field'; field: Field; as: string; cast: string | null } | Embedded;

export type Embedded = {
  kind: 'embedded';
  target: string;
  as: string;
  /** Which of several roads leads there. */
  hint: string | null;
  /** Leaves out rows that have nothing to embed. */
  inner: boolean;
  selection: Selection;
};

export const selectionOf = (items: Item[]): Selection => ({ items, where: [], order: [], limit: null, offset: 0 });

export function readItems(scanner: Scanner): Item[] {
  return scanner.inside(() => scanner.list(() => readItem(scanner)));
}

function readItem(scanner: Scanner): Item {
  if (scanner.take('*')) return { kind: 'all' };
  const first = scanner.name();
  const alias = scanner.match(/:(?!:)/y) ? first : null;
  const name = alias === null ? first : scanner.name();

  const hints: string[] = [];
  while (scanner.take('!')) hints.push(scanner.name());
  if (hints.length > 0 ? (scanner.need('('), true) : scanner.take('(')) {
    const items = scanner.take(')') ? [] : readItems(scanner);
    if (items.length > 0) scanner.need(')');
    return {
      kind: 'embedded',
      target: name,
      as: alias ?? name,
      hint: hints.find((hint) => hint !== 'inner' && hint !== 'left') ?? null,
      inner: hints.includes('inner'),
      selection: selectionOf(items),
    };
  }

  const path = readPath(scanner);
  const cast = scanner.take('::') ? (scanner.match(/[\p{L}\p{N}_ ]+(\[\])?/uy)?.[0] ?? scanner.fail('a type')) : null;
  const lastKey = path.findLast(({ key }) => !/^-?\d+$/.test(key))?.key;
  return { kind: 'field', field: { column: name, path }, as: alias ?? lastKey ?? name, cast };
}

export function readField(scanner: Scanner): Field {
  return { column: scanner.name(), path: readPath(scanner) };
}

function readPath(scanner: Scanner): Field['path'] {
  const path: Field['path'] = [];
  for (let arrow; (arrow = scanner.match(/->>?/y)?.[0]);) {
    if (path.length === 40) scanner.fail('a shorter path');
    path.push({ key: scanner.match(/-\d+/y)?.[0] ?? scanner.name(), asText: arrow === '->>' });
  }
  return path;
}

/** `created_at.desc,rooms(name).asc.nullslast` */
export function readOrder(scanner: Scanner): Order[] {
  return scanner.list(() => {
    let field = readField(scanner);
    let of: string | null = null;
    if (scanner.take('(')) {
      of = field.column;
      field = readField(scanner);
      scanner.need(')');
    }
    const way = scanner.match(/\.(asc|desc)(?![a-z])/y)?.[1] ?? 'asc';
    const nulls = scanner.match(/\.nulls(first|last)/y)?.[1];
    return { field, of, direction: nulls ? `${way} nulls ${nulls}` : way };
  });
}
