import type { Catalogue, Table } from './catalogue';
import { refusal } from './errors';

/** A road from one table's rows to another's. */
type Relation = {
  to: Table;
  /** At most one row at the end of it. */
  one: boolean;
  /** Columns that have to be equal: here, there. Of the table between, when the road leads through one. */
  columns: [string, string][];
  through: { table: Table; columns: [string, string][] } | null;
  /** Names that can choose this road among several; the first fits no other. */
  hints: string[];
};

export function findRelation(catalogue: Catalogue, from: Table, target: string, hint: string | null): Relation {
  const to = catalogue.tables.find(({ schema, name }) => schema === from.schema && name === target);
  const found = to
    ? relationsBetween(catalogue, from, to).filter(({ hints }) => hint === null || hints.includes(hint))
    : [];
  if (found.length === 1 && found[0]) return found[0];
  if (found.length === 0) {
    const message = `Could not find a relationship between '${from.name}' and '${target}' in the schema cache`;
    throw refusal(400, 'PGRST200', message);
  }
  const message = `Could not embed because more than one relationship was found for '${from.name}' and '${target}'`;
  const choices = found.map(({ hints }) => `'${target}!${hints[0]}'`).join(', ');
  throw refusal(300, 'PGRST201', message, null, `Try changing '${target}' to one of the following: ${choices}`);
}

function relationsBetween({ tables, links }: Catalogue, from: Table, to: Table): Relation[] {
  const reversed = (pairs: [string, string][]) => pairs.map(([a, b]): [string, string] => [b, a]);
  const relations: Relation[] = [];
  for (const { name, from: source, to: goal, columns } of links) {
    const own = columns.map(([column]) => column);
    const hints = [name, ...own];
    if (source === from.id && goal === to.id) relations.push({ to, one: true, columns, through: null, hints });
    else if (source === to.id && goal === from.id) {
      const one = to.keys.some(
        (key) => key.columns.length === own.length && own.every((column) => key.columns.includes(column)),
      );
      relations.push({ to, one, columns: reversed(columns), through: null, hints });
    }
  }
  // A table whose primary key refers to both joins them.
  for (const table of tables) {
    const key = table.keys.find(({ primary }) => primary)?.columns ?? [];
    const roads = links.filter(({ from, columns }) => from === table.id && columns.every(([own]) => key.includes(own)));
    for (const here of roads.filter((link) => link.to === from.id)) {
      for (const there of roads.filter((link) => link.to === to.id && link !== here)) {
        const through = { table, columns: there.columns };
        relations.push({ to, one: false, columns: reversed(here.columns), through, hints: [table.name] });
      }
    }
  }
  return relations;
}
