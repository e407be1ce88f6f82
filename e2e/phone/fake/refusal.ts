/*
 * Checks the arguments of a call against Kotlin type names and puts the first mismatch into words,
 * with null meaning that all is well. `refusalOf` compares the counts, then `refusal` calls itself
 * down through aliases, lists, unions, maps and records. On the way `at` grows into a path such as
 * `argument 1[2].name`, which ends up in the message.
 */
import { split, type Types } from './kotlin';

/**
 * Cuts `[object Uint8Array]` down to `Uint8Array`.
 */
const kindOf = (value: unknown) => Object.prototype.toString.call(value).slice(8, -1); // holds across realms
const isText = (value: unknown) => typeof value === 'string';
const isNumber = (value: unknown) => typeof value === 'number';
const isBuffer = (value: unknown) => /Array(Buffer)?$/.test(kindOf(value));
/**
 * `typeof null` is 'object' too, but `refusal` deals with null before it asks this.
 */
const isObject = (value: unknown): value is Record<string, unknown> => /^(object|function)$/.test(typeof value);

/** What scripts may give for Kotlin's own types and Expo's. */
const TAKES: Record<string, (value: unknown) => boolean> = {
  String: isText,
  Uri: isText,
  URI: isText,
  URL: isText,
  File: isText,
  Int: isNumber,
  Long: isNumber,
  Float: isNumber,
  Double: isNumber,
  Duration: isNumber,
  Boolean: (value) => typeof value === 'boolean',
  ByteArray: (value) => kindOf(value) === 'Uint8Array',
  TypedArray: isBuffer,
  ArrayBuffer: isBuffer,
  NativeArrayBuffer: isBuffer,
  JavaScriptArrayBuffer: isBuffer,
  JavaScriptFunction: (value) => typeof value === 'function',
};

/** Why the phone refuses to call a function with these arguments, as Expo checks them; null when it doesn't. */
export function refusalOf(takes: string[], args: unknown[], types: Types): string | null {
  // Just trailing optional parameters may be left out: `String, Int?` needs one argument, `Int?,
  // String` needs two, and a list of nothing but optional ones needs -1 + 1 = 0.
  const needed = takes.findLastIndex((type) => !type.endsWith('?')) + 1;
  if (args.length < needed || args.length > takes.length) {
    return `${args.length} arguments for ${takes.join(', ') || 'none'}`;
  }
  return first(args, (value, i) => refusal(takes[i] ?? '', value, types, `argument ${i + 1}`));
}

function refusal(type: string, value: unknown, types: Types, at: string): string | null {
  // The greedy middle runs to the last bracket, so `Map<String, List<Int>>?` gives the name `Map`
  // and the inner part `String, List<Int>`.
  const [, name = type, inner = ''] = /^([\w.]+)(?:<(.*)>)?/s.exec(type) ?? [];
  if (value === null || value === undefined) {
    return type.endsWith('?') || name === 'Any' ? null : `${at}: nothing for ${type}`;
  }
  const alias = types.aliases[name];
  // Null is settled before this, because the alias's target may lack the question mark that `type`
  // had.
  if (alias) return refusal(alias, value, types, at);

  const unless = (isFine: boolean) => (isFine ? null : `${at}: ${kindOf(value)} for ${type}`);
  const isTaken = TAKES[name];
  if (isTaken) return unless(isTaken(value));
  const entries: unknown[] | undefined = types.enums[name];
  if (entries) return entries.includes(value) ? null : `${at}: ${String(value)} for one of ${entries.join(', ')}`;
  if (name === 'List' || name === 'Array' || name === 'Set') {
    // A value that is no array is checked as a list of one.
    return first(Array.isArray(value) ? value : [value], (item, i) => refusal(inner, item, types, `${at}[${i}]`));
  }
  if (name.startsWith('Either')) {
    return unless(split(inner).some((one) => refusal(one, value, types, at) === null));
  }
  const fields = Object.entries(fieldsOf(name, types));
  // A type that the table doesn't know is let through, and a known class without fields asks for
  // an object of whatever content.
  if (name !== 'Map' && fields.length === 0) return unless(!types.classes[name] || isObject(value));
  if (!isObject(value)) return unless(false);
  if (name === 'Map') {
    return first(Object.entries(value), ([key, part]) => refusal(split(inner)[1] ?? '', part, types, `${at}.${key}`));
  }
  return first(fields, ([key, { type: part, isRequired }]) => {
    // A field that is left out differs from one given as null: an optional `Int` may be missing,
    // but null goes on to `refusal` and fails for want of a question mark.
    if (value[key] === undefined) return isRequired ? `${at}.${key}: nothing for ${part}` : null;
    return refusal(part, value[key], types, `${at}.${key}`);
  });
}

/** A record has the fields of those that it extends too. */
function fieldsOf(name: string, types: Types): Types['classes'][string]['fields'] {
  const { fields, parents } = types.classes[name] ?? { fields: {}, parents: [] };
  const inherited = parents.filter((parent) => parent !== name).map((parent) => fieldsOf(parent, types));
  // Own fields come last and so win over inherited ones. The fresh target keeps the table itself
  // unchanged.
  return Object.assign({}, ...inherited, fields);
}

function first<Item>(list: Item[], look: (item: Item, i: number) => string | null): string | null {
  for (const [i, item] of list.entries()) {
    const found = look(item, i);
    if (found) return found;
  }
  return null;
}
