/*
 * Reads, from the Kotlin source of Expo's modules, what they offer to scripts and which values they take. It looks at
 * brackets and a few words only: enough for definitions, which all look alike.
 */

/** `takes` holds the types, as in "Uri?". */
type Method = { isAsync: boolean; isStatic: boolean; takes: string[] };
/** What a module or a class offers. */
export type Definition = {
  name?: string;
  methods: Record<string, Method>;
  classes: Record<string, Definition>;
  constructorTakes: string[];
};
type Class = { fields: Record<string, { type: string; isRequired: boolean }>; parents: string[] };
/** The types that the sources of a package declare. For an enum that is what stands in a script for each entry. */
export type Types = {
  classes: Record<string, Class>;
  enums: Record<string, (string | number)[]>;
  aliases: Record<string, string>;
};

const STRING = '"(?:\\\\.|[^"\\\\\\n])*"';
const COMMENT = new RegExp(`(${STRING})|/\\*[^]*?\\*/|//.*`, 'g');
const BRACKET = new RegExp(`${STRING}|'(?:\\\\.|[^'\\\\])'|([([{])|([)\\]}])`, 'g');

export const withoutComments = (source: string) => source.replace(COMMENT, (_, string?: string) => string ?? '');

/** What stands in the bracket at `start`, and where it ends. Nothing when no such bracket opens there. */
function bracketAt(text: string, start: number, opening: '(' | '{') {
  if (text[start] !== opening) return { inner: '', end: start };
  let depth = 0;
  BRACKET.lastIndex = start;
  for (let found = BRACKET.exec(text); found; found = BRACKET.exec(text)) {
    if (found[1]) depth++;
    if (found[2] && --depth === 0) return { inner: text.slice(start + 1, found.index), end: found.index + 1 };
  }
  return { inner: text.slice(start + 1), end: text.length };
}

/** Where the text goes on after what the sticky pattern takes at `start`, and the group that it found. */
function skip(pattern: RegExp, text: string, start: number) {
  pattern.lastIndex = start;
  const group = pattern.exec(text)?.[1];
  return { group, end: pattern.lastIndex };
}

/** The parts between those commas that stand in no bracket. */
export function split(list: string): string[] {
  const parts = [''];
  let depth = 0;
  for (const letter of list.replaceAll('->', '')) {
    if ('([{<'.includes(letter)) depth++;
    if (')]}>'.includes(letter)) depth--;
    if (letter === ',' && depth === 0) parts.push('');
    else parts[parts.length - 1] += letter;
  }
  return parts.map((part) => part.trim()).filter(Boolean);
}

/** The calls in a block: `Class<Image>("Image") { … }` has a word, a type, arguments and a lambda. */
function* calls(block: string) {
  const call = /\b([A-Z]\w*)(?:<([^(){}]*)>)?\s*(?=[({])/g;
  for (let found = call.exec(block); found; found = call.exec(block)) {
    const args = bracketAt(block, call.lastIndex, '(');
    const lambda = bracketAt(block, skip(/\s*(?:Coroutine\s*)?/y, block, args.end).end, '{');
    call.lastIndex = lambda.end;
    yield { word: found[1] ?? '', type: found[2], args: split(args.inner), lambda: lambda.inner };
  }
}

const typesOf = (parameters: string) =>
  split(parameters).map((parameter) => /:([^=]*)/.exec(parameter)?.[1]?.trim() ?? '');

/** What a function takes that is given as `{ uri: Uri -> … }` or as `this::open`. */
function parametersOf(lambda: string, reference: string | undefined, source: string) {
  const name = /::(\w+)$/.exec(reference ?? '')?.[1];
  const start = name ? source.search(new RegExp(`\\bfun ${name}\\(`)) : -1;
  if (start < 0) return typesOf(/^([^(){}=]*?)->/.exec(lambda)?.[1] ?? '');
  return typesOf(bracketAt(source, source.indexOf('(', start), '(').inner);
}

/** What a module or a class defines. Functions of a class, which is called `self`, get the object itself first. */
function readBlock(block: string, source: string, self?: string): Definition {
  const found: Definition = { methods: {}, classes: {}, constructorTakes: [] };
  const textOf = (argument = '') =>
    /^"(.*)"$/.exec(argument)?.[1] ?? new RegExp(`\\bval ${argument} = "(.*)"`).exec(source)?.[1];
  for (const { word, type, args, lambda } of calls(block)) {
    const ofClass = args.map((argument) => /^(\w+)::class/.exec(argument)?.[1]).find(Boolean);
    const name = textOf(args[0]) ?? ofClass;
    if (word === 'Constructor') found.constructorTakes = typesOf(/^([^(){}=]*?)->/.exec(lambda)?.[1] ?? '');
    if (!name) continue;
    if (word === 'Name') found.name = name;
    else if (word === 'Class') found.classes[name] = readBlock(lambda, source, type ?? ofClass);
    else if (/^(Static)?(Async)?Function$/.test(word)) {
      const isStatic = word.startsWith('Static');
      const takes = parametersOf(lambda, args[1], source).filter((each) => each !== 'Promise');
      if (self && !isStatic && (takes[0] === self || takes[0] === '')) takes.shift();
      found.methods[name] = { isAsync: word.includes('Async'), isStatic, takes };
    }
  }
  return found;
}

/** What a module offers, of a source without comments. */
export function readModule(source: string): Definition {
  const start = source.indexOf('{', source.search(/\bModuleDefinition\s*\{/));
  return readBlock(bracketAt(source, start, '{').inner, source);
}

/** The classes that a source declares: `class Options(…) : Record { … }` has a head, parents and a body. */
function* classes(source: string) {
  const start = /\b(enum )?class (\w+)(?:<[^>]*>)?(?:\s*(?:@\w+|internal|private|constructor)\b)*\s*/g;
  for (let found = start.exec(source); found; found = start.exec(source)) {
    const head = bracketAt(source, start.lastIndex, '(');
    const parents = skip(/\s*(?::((?:[^{\n]|(?<=,)\n)*))?\s*/y, source, head.end);
    const body = bracketAt(source, parents.end, '{');
    const [, isEnum, name = ''] = found;
    yield { isEnum, name, head: head.inner, parents: parents.group ?? '', body: body.inner };
  }
}

/** `@Field("name") @Required val title: List<String>? = null`: a key, marks, a name and a type. */
const FIELD = new RegExp(
  [
    String.raw`@Field(?:\((?:key = )?"(\w+)"\))?`,
    String.raw`((?:\s+@\w+(?:\([^)]*\))?)*)`,
    String.raw`\s+(?:[a-z]+\s+)*?va[lr]\s+(\w+)`,
    String.raw`\s*:\s*([\w.]+(?:<(?:[^<>]|<[^<>]*>)*>)?\??)`,
  ].join(''),
  'g',
);

/** The types that these sources declare, without their comments. */
export function readTypes(sources: string[]): Types {
  const types: Types = { classes: {}, enums: {}, aliases: {} };
  for (const source of sources) {
    for (const [, name = '', type = ''] of source.matchAll(/\btypealias (\w+) = (.+)/g)) {
      types.aliases[name] = type.trim();
    }
    for (const { isEnum, name, head, parents, body } of classes(source)) {
      if (isEnum) types.enums[name] = entriesOf(head, body);
      else types.classes[name] = { fields: fieldsOf(`${head}\n${body}`), parents: parents.match(/\w+/g) ?? [] };
    }
  }
  return types;
}

function fieldsOf(text: string): Class['fields'] {
  const found = [...text.matchAll(FIELD)].map(([, key, marks = '', name = '', type = '']) => {
    return [key ?? name, { type, isRequired: marks.includes('@Required') }] as const;
  });
  return Object.fromEntries(found);
}

/** What stands in a script for each entry: its first value, or else its name. */
function entriesOf(head: string, body: string) {
  return split(body.split(';')[0] ?? '').map((entry) => {
    const [, name = '', value] = /^(\w+)(?:\(([^,)]*))?/.exec(entry) ?? [];
    if (!head || !value) return name;
    return value.startsWith('"') ? value.slice(1, -1) : Number(value);
  });
}
