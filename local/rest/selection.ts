import type { Condition } from './conditions';
import type { Scanner } from './scanner';

/** What is asked of one table, and of the tables embedded in its rows. */
export type Selection = {
  items: Item[];
  where: Condition[];
  /** Columns, each with its direction as SQL. */
  order: [column: string, direction: string][];
  limit: number | null;
  offset: number;
};

export type Item = { kind: 'all' } | { kind: 'column'; name: string; as: string } | Embedded;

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

/** `*`, `id`, `at:created_at` or `rooms!owner!inner(id,name)` */
export function readItem(scanner: Scanner): Item {
  if (scanner.take('*')) return { kind: 'all' };
  const first = scanner.name();
  const name = scanner.take(':') ? scanner.name() : first;
  const hints: string[] = [];
  while (scanner.take('!')) hints.push(scanner.name());
  if (hints.length === 0 && !scanner.match(/(?=\()/y)) return { kind: 'column', name, as: first };
  return {
    kind: 'embedded',
    target: name,
    as: first,
    hint: hints.find((hint) => hint !== 'inner' && hint !== 'left') ?? null,
    inner: hints.includes('inner'),
    selection: selectionOf(scanner.bracketed(() => readItem(scanner))),
  };
}

/** `created_at.desc,id.asc.nullslast` */
export function readOrder(scanner: Scanner): Selection['order'] {
  return scanner.list(() => {
    const column = scanner.name();
    const way = scanner.match(/\.(asc|desc)/y)?.[1] ?? 'asc';
    const nulls = scanner.match(/\.nulls(first|last)/y)?.[1];
    return [column, nulls ? `${way} nulls ${nulls}` : way];
  });
}
