/*
 * Turns the parameters of an address into one `Query`. `select` is read first, wherever it stands,
 * because it decides which embedded tables the other keys can lead to. Conditions given repeatedly
 * add up, while a later order, limit or offset replaces an earlier one.
 */
import { readConditions, readTest } from './conditions';
import { refusal } from './errors';
import { Scanner } from './scanner';
import { readItem, readOrder, selectionOf, type Embedded, type Selection } from './selection';

/** The address of a request, read. */
export type Query = { selection: Selection; columns: string[] | null; onConflict: string[] | null };

export function readQuery(params: URLSearchParams): Query {
  // `||` rather than `??`, so that an empty `select=` means `*` as well.
  const items = Scanner.whole(params.get('select') || '*', 'select', (scanner) =>
    scanner.list(() => readItem(scanner)),
  );
  const query: Query = { selection: selectionOf(items), columns: null, onConflict: null };
  const namesIn = (text: string) => Scanner.whole(text, 'names', (scanner) => scanner.list(() => scanner.name()));
  for (const [key, value] of params) {
    if (key === 'columns') query.columns = namesIn(value);
    else if (key === 'on_conflict') query.onConflict = namesIn(value);
    else if (key !== 'select') readParameter(query.selection, key, value);
  }
  return query;
}

/** `rooms.members.order=name`: the words before the last say which embedded table it is about. */
function readParameter(root: Selection, key: string, value: string) {
  const path = key.split('.');
  const word = path.pop() ?? '';
  // Without dots the path is empty and this is `root` itself. `messages.people.name` goes down two
  // levels, and each name has to be embedded in the one before.
  const selection = path.reduce((outer, name) => embeddedIn(outer, name).selection, root);
  if (word === 'order') selection.order = Scanner.whole(value, word, readOrder);
  else if (word === 'limit' || word === 'offset') selection[word] = Scanner.whole(value, word, readCount);
  else if (word === 'or' || word === 'and') {
    // The whole group is one condition beside the others, which all have to hold.
    selection.where.push({ kind: word, not: false, of: Scanner.whole(value, 'logic tree', readConditions) });
  } else {
    // Any other word is taken for the name of a column.
    const test = Scanner.whole(value, 'filter', (scanner) => readTest(scanner));
    selection.where.push({ kind: 'test', column: word.replace(/^"(.*)"$/s, '$1'), ...test });
  }
}

/**
 * Fifteen digits stay below 2^53, so the number is exact and is written into SQL without an
 * exponent. A minus sign is refused.
 */
const readCount = (scanner: Scanner) => Number(scanner.match(/\d{1,15}/y)?.[0] ?? scanner.fail('a number'));

/**
 * With `owner:people(name)`, both `owner` and `people` lead here; the first match in the order of
 * `select` wins.
 */
function embeddedIn({ items }: Selection, name: string): Embedded {
  const found = items.find(
    (item): item is Embedded => item.kind === 'embedded' && [item.as, item.target].includes(name),
  );
  if (found) return found;
  const hint = `Verify that '${name}' is included in the 'select' query parameter.`;
  throw refusal(400, 'PGRST108', `'${name}' is not an embedded resource in this request`, null, hint);
}
