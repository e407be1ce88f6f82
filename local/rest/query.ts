import { isTest, readConditions, readTest } from './conditions';
import { refusal } from './errors';
import { Scanner } from './scanner';
import { readField, readItems, readOrder, selectionOf, type Embedded, type Selection } from './selection';

/** The address of a request, read. */
export type Query = {
  selection: Selection;
  /** Values for a procedure: what is no condition in the address of a call by GET. */
  given: Map<string, string>;
  columns: string[] | null;
  onConflict: string[] | null;
};

const names = (text: string, subject: string) => {
  const scanner = new Scanner(text, subject);
  const list = scanner.list(() => scanner.name());
  scanner.needEnd();
  return list;
};

export function readQuery(params: URLSearchParams, ofProcedure = false): Query {
  const select = params.get('select') ?? '*';
  const scanner = new Scanner(select, 'select parameter');
  const selection = selectionOf(select === '' ? [] : readItems(scanner));
  scanner.needEnd();
  const query: Query = { selection, given: new Map(), columns: null, onConflict: null };
  for (const [key, value] of params) {
    if (key === 'select') continue;
    if (key === 'columns') query.columns = names(value, 'columns parameter');
    else if (key === 'on_conflict') query.onConflict = names(value, 'on_conflict parameter');
    else if (ofProcedure && !isCondition(key, value)) query.given.set(key, value);
    else readParameter(selection, key, value);
  }
  return query;
}

const isCondition = (key: string, value: string) => /(^|\.)(order|limit|offset|and|or)$/.test(key) || isTest(value);

/** `rooms.members.order=name`: the words before the last say which embedded table it is about. */
function readParameter(root: Selection, key: string, value: string) {
  const [, path, word] = /^(?:(.+?)\.)??(order|limit|offset|(?:not\.)?(?:and|or))$/s.exec(key) ?? [];
  if (word === undefined) {
    const scanner = new Scanner(key, 'filter');
    let selection = root;
    let field = readField(scanner);
    while (scanner.take('.')) {
      selection = embeddedIn(selection, field.column).selection;
      field = readField(scanner);
    }
    scanner.needEnd();
    selection.where.push({ kind: 'test', field, ...readTest(new Scanner(value, 'filter'), false) });
    return;
  }

  let selection = root;
  if (path !== undefined) {
    const scanner = new Scanner(path, 'filter');
    do selection = embeddedIn(selection, scanner.name()).selection;
    while (scanner.take('.'));
    scanner.needEnd();
  }
  const scanner = new Scanner(
    value,
    word === 'order' ? 'order' : word === 'and' || word === 'or' ? 'logic tree' : word,
  );
  if (word === 'order') selection.order = readOrder(scanner);
  else if (word === 'limit' || word === 'offset') selection[word] = readCount(scanner);
  else {
    const kind = word.endsWith('or') ? 'or' : 'and';
    selection.where.push({ kind, not: word.startsWith('not.'), of: readConditions(scanner) });
  }
  scanner.needEnd();
}

function readCount(scanner: Scanner): number {
  const count = Number(scanner.match(/-?\d{1,15}/y)?.[0] ?? scanner.fail('a number'));
  if (count >= 0) return count;
  throw refusal(416, 'PGRST103', 'Requested range not satisfiable', 'Limit and offset can not be negative.');
}

function embeddedIn(selection: Selection, name: string): Embedded {
  const found = selection.items.find(
    (item): item is Embedded => item.kind === 'embedded' && (item.as === name || item.target === name),
  );
  if (found) return found;
  throw refusal(
    400,
    'PGRST108',
    `'${name}' is not an embedded resource in this request`,
    null,
    `Verify that '${name}' is included in the 'select' query parameter.`,
  );
}
