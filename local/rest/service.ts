/*
 * Answers requests on tables and procedures by turning each into an SQL statement that runs as its
 * caller. `handle` chooses by the path; `answerTable` and `answerProcedure` read the request, look
 * its names up in the current catalogue and build a statement, which `run` sends. Refusals are
 * thrown from wherever they arise and pass through `handle`, while SQL errors become answers
 * there. The requests share one catalogue, whose start and stop are handed out as those of the
 * service.
 */
import { becoming } from '../database/caller';
import { isSqlError, type Queryable } from '../database/database';
import { quoteText } from '../database/quoting';
import type { Answer, Call } from '../http';
import { isRecord } from '../isRecord';
import type { Ground, Service } from '../service';
import type { TokenFault } from '../tokens';
import { createCatalogue, type Catalogue, type Table } from './catalogue';
import { answerOf, refusal } from './errors';
import { readPreferences, type Preferences } from './preferences';
import { findProcedure } from './procedures';
import { readQuery } from './query';
import { callingStatement, changingStatement, readingStatement, type Outcome, type Statement } from './statements';
import { readBody, type Body } from './writing';

/** Tables and procedures over HTTP. Postgres decides what each caller may see and do. */
export function createRest({ db, settings: { api } }: Ground): Service {
  const schema = createCatalogue(db, api.schemas);

  async function handle(call: Call): Promise<Answer> {
    try {
      const [place = '', procedure, ...more] = call.path;
      // The `await` matters in both returns: without it a rejected promise would leave the `try`
      // before the `catch` could see it. A single part is a table, `rpc/add` is a procedure, and
      // all else ends in the 404 below.
      if (procedure === undefined && place !== '') return await answerTable(call, place);
      if (place === 'rpc' && procedure && more.length === 0) return await answerProcedure(call, procedure);
    } catch (error) {
      if (isSqlError(error)) return answerOf(error, call.caller);
      throw error;
    }
    throw refusal(404, 'PGRST125', 'Invalid path specified in request URL');
  }

  async function answerTable(call: Call, name: string): Promise<Answer> {
    const { method } = call;
    const change = method === 'POST' || method === 'PATCH' || method === 'DELETE' ? method : null;
    if (!change && method !== 'GET' && method !== 'HEAD') throw unsupported(method);
    // Schema, preferences and query are read before the body and the catalogue, so a request that
    // fails here costs neither.
    const inSchema = schemaOf(call, api.schemas);
    const wishes = readPreferences(call);
    const query = readQuery(call.query);
    // The body of a DELETE is not read.
    const body = change === null || change === 'DELETE' ? NOTHING : readBody(await call.bytes());

    const catalogue = await schema.current();
    const table = findTable(catalogue, inSchema, name);
    const statement = change
      ? changingStatement(catalogue, table, change, body, query, wishes)
      : readingStatement(catalogue, table, query, wishes, api.maxRows);
    const outcome = await run(call, catalogue, statement, wishes);
    // Without `return=representation` only the status and, if there is a total, the count go back.
    if (change && !wishes.rows) return { status: change === 'POST' ? 201 : 204, headers: rangeOf(outcome) };
    // A size of 2 with a total of 7 gives 206. Without a total the comparison is with 0, so the
    // status stays 200.
    const partial = !change && outcome.size !== undefined && outcome.size < (outcome.total ?? 0);
    return {
      status: change === 'POST' ? 201 : partial ? 206 : 200,
      headers: { ...JSON_TYPE, ...rangeOf(outcome) },
      body: method === 'HEAD' ? null : outcome.body,
    };
  }

  async function answerProcedure(call: Call, name: string): Promise<Answer> {
    if (call.method !== 'POST') throw unsupported(call.method);
    const inSchema = schemaOf(call, api.schemas);
    const wishes = readPreferences(call);
    const query = readQuery(call.query);
    const bytes = await call.bytes();
    // No body at all counts as a call without arguments, just like `{}`.
    const body = bytes.length === 0 ? NOTHING : readBody(bytes);
    if (!isRecord(body.value)) throw refusal(400, 'PGRST102', 'The body must be an object');
    // The keys alone decide which procedure is meant.
    const given = Object.keys(body.value);

    const catalogue = await schema.current();
    const procedure = findProcedure(catalogue, inSchema, name, given);
    const statement = callingStatement(catalogue, procedure, given, body, query, wishes, api.maxRows);
    const outcome = await run(call, catalogue, statement, wishes);
    if (procedure.answer === 'nothing') return { status: 204 };
    // A missing result is sent as the JSON text `null`, since the answer is declared to be JSON.
    return { status: 200, headers: JSON_TYPE, body: outcome.body ?? 'null' };
  }

  async function run(
    { caller, path }: Call,
    { first }: Catalogue,
    statement: Statement,
    { single }: Preferences,
  ): Promise<Outcome> {
    // `set local` ends with the transaction, so neither the read-only mode nor the path reaches
    // the next request. The guard stands before everything else, which makes the function in
    // `first` read-only too when the statement doesn't write.
    const guard = statement.writes ? '' : 'set local transaction_read_only = on; ';
    // Runs after `becoming`, hence as the caller, and before the statement, so an error in it
    // keeps the statement from running. The path is set first for it to look at.
    const asked = first ? `set local request.path = ${quoteText(`/${path.join('/')}`)}; select ${first}();\n` : '';
    const work = async (tx: Queryable): Promise<Outcome> => {
      const rows = await tx.batch<Outcome>(guard + becoming(caller) + asked + statement.sql);
      // For `single`, no rows are as wrong as two. Otherwise the first row is the whole outcome,
      // and an empty result becomes a null body.
      if (!single || rows.length === 1) return rows[0] ?? { body: null };
      const details = `The result contains ${rows.length} rows`;
      // Has to be thrown inside `work`: when that runs in `db.transaction`, the error is what
      // undoes the change.
      throw refusal(406, 'PGRST116', 'Cannot coerce the result to a single JSON object', details);
    };
    // Only what may still have to be undone needs a transaction of its own; all else is one round trip.
    return single && statement.undoable ? db.transaction(work) : work(db);
  }

  return { handle, badToken, start: schema.start, stop: schema.stop };
}

const NOTHING: Body = { text: '{}', value: {} };
const JSON_TYPE = { 'Content-Type': 'application/json; charset=utf-8' };

/** Where clients look for a count. */
const rangeOf = ({ total }: Outcome): Record<string, string> =>
  total === undefined ? {} : { 'Content-Range': `*/${total}` };

/**
 * Reads name their schema in one header and all other methods, calls of procedures included, in
 * another. Without the header the first exposed schema is used. A header that arrives as a list is
 * refused like an unknown name.
 */
function schemaOf({ method, headers }: Call, schemas: string[]): string {
  const reads = method === 'GET' || method === 'HEAD';
  const wanted = headers[reads ? 'accept-profile' : 'content-profile'] ?? schemas[0] ?? 'public';
  if (typeof wanted === 'string' && schemas.includes(wanted)) return wanted;
  const hint = `Only the following schemas are exposed: ${schemas.join(', ')}`;
  throw refusal(406, 'PGRST106', `Invalid schema: ${String(wanted)}`, null, hint);
}

function findTable({ tables }: Catalogue, schema: string, name: string): Table {
  const found = tables.find((table) => table.schema === schema && table.name === name);
  if (found) return found;
  throw refusal(404, 'PGRST205', `Could not find the table '${schema}.${name}' in the schema cache`);
}

const unsupported = (method: string) => refusal(405, 'PGRST117', `Unsupported HTTP method: ${method}`);

/**
 * An expired token gets a code of its own, so that a client can tell it from one that is forged or
 * malformed; those two share a code and differ in the message.
 */
function badToken(fault: TokenFault): Answer {
  const expired = fault === 'expired';
  const message = { expired: 'JWT expired', forged: 'JWT signature is invalid', malformed: 'JWT could not be decoded' }[
    fault
  ];
  return {
    status: 401,
    headers: { 'WWW-Authenticate': `Bearer error="invalid_token", error_description="${message}"` },
    body: { code: expired ? 'PGRST303' : 'PGRST301', message, details: null, hint: null },
  };
}
