import type { Catalogue, Link, Table } from './catalogue';
import { refusal } from './errors';

/** A road from one table's rows to another's. */
export type Relation = {
  to: Table;
  /** At most one row at the end of it. */
  one: boolean;
  /** Columns that have to be equal: here, there. Of the table between, when the road leads through one. */
  columns: [string, string][];
  through: { table: Table; columns: [string, string][] } | null;
  words: string;
  /** Names that can choose this road among several. */
  hints: string[];
};

const listed = (names: string[]) => names.join(', ');
const reversed = (pairs: [string, string][]) => pairs.map(([a, b]): [string, string] => [b, a]);

/** The road that `target` means in a row of `from`: the name of a table, of a foreign key, or of the column that has one. */
export function findRelation(catalogue: Catalogue, from: Table, target: string, hint: string | null): Relation {
  const all = relationsOf(catalogue, from);
  const named = all.filter((relation) =>
    relation.to.name === target
      ? hint === null || relation.hints.includes(hint)
      : hint === null && relation.through === null && relation.hints.includes(target),
  );
  // A table that refers to itself is reached both ways under one name; the column belongs to the row that has it.
  const found = named.length > 1 && hint !== null ? preferOwnColumn(named, from, hint) : named;
  if (found.length === 1 && found[0]) return found[0];
  if (found.length > 1) throw ambiguous(from, target, found);
  throw refusal(
    400,
    'PGRST200',
    `Could not find a relationship between '${from.name}' and '${target}' in the schema cache`,
    `Searched for a foreign key relationship between '${from.name}' and '${target}'${hint === null ? '' : ` using the hint '${hint}'`} in the schema '${from.schema}', but no matches were found.`,
  );
}

function preferOwnColumn(relations: Relation[], from: Table, hint: string): Relation[] {
  const own = relations.filter(({ to, columns }) => to === from && columns.some(([here]) => here === hint));
  return own.length === 1 ? own : relations;
}

function relationsOf({ tables, links }: Catalogue, from: Table): Relation[] {
  const tableOf = (id: number) => tables.find((table) => table.id === id);
  const relations: Relation[] = [];
  for (const link of links) {
    const [source, target] = [tableOf(link.from), tableOf(link.to)];
    if (source === from && target) relations.push(relationBy(link, target, link.columns, true));
    if (target === from && source) {
      const unique = source.keys.some((key) =>
        sameNames(
          key.columns,
          link.columns.map(([own]) => own),
        ),
      );
      relations.push(relationBy(link, source, reversed(link.columns), unique));
    }
    if (target === from && source) relations.push(...relationsThrough(source, link, links, tableOf));
  }
  return relations;
}

function relationBy(link: Link, to: Table, columns: [string, string][], one: boolean): Relation {
  const words = `${link.name} using ${columns.map(([here, there]) => `${here} = ${there}`).join(' and ')}`;
  const own = link.columns.length === 1 && link.columns[0] ? [link.columns[0][0]] : [];
  return { to, one, columns, through: null, words, hints: [link.name, ...own] };
}

/** A table whose primary key refers to two others joins these two. */
function relationsThrough(
  between: Table,
  here: Link,
  links: Link[],
  tableOf: (id: number) => Table | undefined,
): Relation[] {
  const primary = between.keys.find((key) => key.primary)?.columns ?? [];
  const inPrimary = (link: Link) => link.columns.every(([own]) => primary.includes(own));
  return links
    .filter((there) => there !== here && there.from === between.id && inPrimary(here) && inPrimary(there))
    .flatMap((there) => {
      const to = tableOf(there.to);
      if (!to) return [];
      const words = `${between.name} using ${here.name} and ${there.name}`;
      const through = { table: between, columns: there.columns };
      return [{ to, one: false, columns: reversed(here.columns), through, words, hints: [between.name] }];
    });
}

const sameNames = (a: string[], b: string[]) => a.length === b.length && a.every((name) => b.includes(name));

function ambiguous(from: Table, target: string, found: Relation[]) {
  const error = refusal(
    300,
    'PGRST201',
    `Could not embed because more than one relationship was found for '${from.name}' and '${target}'`,
    null,
    `Try changing '${target}' to one of the following: ${listed(found.map(({ to, hints }) => `'${to.name}!${hints[0]}'`))}. Find the desired relationship in the 'details' key.`,
  );
  const details = found.map(({ to, one, words, through }) => ({
    cardinality: through ? 'many-to-many' : one ? 'many-to-one' : 'one-to-many',
    embedding: `${from.name} with ${to.name}`,
    relationship: words,
  }));
  Object.assign(error.answer.body as object, { details });
  return error;
}
