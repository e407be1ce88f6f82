/*
 * Chooses the procedure that a call means and writes the SQL that calls it. `findProcedure` goes
 * by the names of the arguments, not their types, and refuses when none or several fit. `callSql`
 * expects the same `given` and passes those arguments by name out of the JSON body.
 */
import { quoteName, quoteText } from '../database/quoting';
import type { Catalogue, Procedure } from './catalogue';
import { refusal } from './errors';
import { tableSql } from './reading';
import { recordSql, type Body } from './writing';

/** The procedure of that name which takes exactly these arguments, all others having defaults. */
export function findProcedure({ procedures }: Catalogue, schema: string, name: string, given: string[]): Procedure {
  const named = procedures.filter((procedure) => procedure.schema === schema && procedure.name === name);
  // No given name may be unknown and no required one missing. For `add(a, b)` with `b` optional,
  // [a] fits, [a, c] fails the first test and [b] the second.
  const found = named.filter(
    ({ arguments: all }) =>
      given.every((one) => all.some((argument) => argument.name === one)) &&
      all.every((argument) => argument.optional || given.includes(argument.name)),
  );
  if (found.length === 1 && found[0]) return found[0];
  const form = ({ arguments: all }: Procedure) =>
    `${schema}.${name}(${all.map((argument) => argument.name).join(', ')})`;
  if (found.length > 1) {
    const message = `Could not choose the best candidate function between: ${found.map(form).join(', ')}`;
    throw refusal(300, 'PGRST203', message);
  }
  const message = `Could not find the function ${schema}.${name}(${given.join(', ')}) in the schema cache`;
  const hint = named[0] ? `Perhaps you meant to call the function ${form(named[0])}` : null;
  throw refusal(404, 'PGRST202', message, null, hint);
}

/** The call, and what it takes its arguments from. */
export function callSql(procedure: Procedure, given: string[], { text }: Body): { call: string; from: string[] } {
  // Arguments left out are not mentioned at all, since passing null would override their defaults.
  const used = procedure.arguments.filter(({ name }) => given.includes(name));
  const values = used.map(({ name }) => `${quoteName(name)} => given.${quoteName(name)}`);
  return {
    call: `${tableSql(procedure)}(${values.join(', ')})`,
    from: used.length > 0 ? [`json_to_record(${quoteText(text)}) as given(${recordSql(used)})`] : [],
  };
}
