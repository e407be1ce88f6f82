import { quoteName, quoteText } from '../database/quoting';
import type { Catalogue, Procedure } from './catalogue';
import { refusal } from './errors';
import { nearest } from './nearest';
import { tableSql } from './reading';
import { readBody, recordSql } from './writing';

/** The procedure of that name which takes exactly these arguments, all others having defaults. */
export function findProcedure({ procedures }: Catalogue, schema: string, name: string, given: string[]): Procedure {
  const named = procedures.filter((procedure) => procedure.schema === schema && procedure.name === name);
  const found = named.filter(({ arguments: all }) => {
    const known = all.filter((argument) => given.includes(argument.name));
    return known.length === given.length && all.every((argument) => argument.optional || known.includes(argument));
  });
  if (found.length === 1 && found[0]) return found[0];
  if (found.length > 1) {
    const forms = found.map(
      (one) => `${schema}.${name}(${one.arguments.map((a) => `${a.name} => ${a.type}`).join(', ')})`,
    );
    throw refusal(
      300,
      'PGRST203',
      `Could not choose the best candidate function between: ${forms.join(', ')}`,
      null,
      'Try renaming the parameters or the function itself in the database so function overloading can be resolved',
    );
  }
  const likely =
    named[0] ??
    nearest(
      name,
      procedures.filter((procedure) => procedure.schema === schema),
    );
  const list = given.join(', ');
  throw refusal(
    404,
    'PGRST202',
    `Could not find the function ${schema}.${name}${list ? `(${list})` : ' without parameters'} in the schema cache`,
    `Searched for the function ${schema}.${name} ${list ? `with parameter${given.length > 1 ? 's' : ''} ${list}` : 'without parameters'}, but no matches were found in the schema cache.`,
    likely
      ? `Perhaps you meant to call the function ${schema}.${likely.name}${likely.arguments.length > 0 ? `(${likely.arguments.map((a) => a.name).join(', ')})` : ''}`
      : null,
  );
}

/** The arguments of a call by POST, and by GET. */
export type Given = { names: string[]; json: string } | { names: string[]; texts: Map<string, string> };

export function readArguments(bytes: Buffer): Given {
  if (bytes.length === 0) return { names: [], json: '{}' };
  const { text, value } = readBody(bytes);
  if (typeof value === 'object' && value !== null && !Array.isArray(value))
    return { names: Object.keys(value), json: text };
  throw refusal(400, 'PGRST102', 'The body must be an object');
}

/** The call itself, and what stands before it in the same `from`. */
export function callSql(procedure: Procedure, given: Given): { call: string; from: string } {
  const used = procedure.arguments.filter(({ name }) => given.names.includes(name));
  const values = used.map(({ name }) => {
    const value = 'json' in given ? `given.${quoteName(name)}` : quoteText(given.texts.get(name) ?? '');
    return `${quoteName(name)} => ${value}`;
  });
  const from =
    'json' in given && used.length > 0 ? `json_to_record(${quoteText(given.json)}) as given(${recordSql(used)})` : '';
  return { call: `${tableSql(procedure)}(${values.join(', ')})`, from };
}
