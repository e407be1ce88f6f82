import { becoming } from '../database/caller';
import { isSqlError, type Queryable } from '../database/database';
import { Refusal, type Answer, type Call } from '../http';
import type { Ground, Service } from '../service';
import type { TokenFault } from '../tokens';
import { createCatalogue, type Catalogue, type Table } from './catalogue';
import { answerOf, refusal } from './errors';
import { nearest } from './nearest';
import { readPreferences, type Preferences } from './preferences';
import { findProcedure, readArguments, type Given } from './procedures';
import { readQuery } from './query';
import { callingStatement, changingStatement, readingStatement, type Outcome, type Statement } from './statements';
import { readBody } from './writing';

/** Tables and procedures over HTTP. Postgres decides what each caller may see and do. */
export function createRest({ db, settings: { api } }: Ground): Service {
  const schema = createCatalogue(db, api.schemas);

  async function handle(call: Call): Promise<Answer> {
    try {
      const [place = '', procedure, ...more] = call.path;
      if (procedure === undefined && place !== '') return await answerTable(call, place);
      if (place === 'rpc' && procedure !== undefined && more.length === 0)
        return await answerProcedure(call, procedure);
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
    const inSchema = schemaOf(call, api.schemas);
    const wishes = readPreferences(call);
    const query = readQuery(call.query);
    const body = change === null || change === 'DELETE' ? { text: '', value: null } : readBody(await call.bytes());
    if (!change) applyRange(call, query.selection);

    const statement = await withCatalogue((catalogue) => {
      const table = findTable(catalogue, inSchema, name);
      return change
        ? changingStatement(catalogue, table, change, body, query, wishes)
        : readingStatement(catalogue, table, query, wishes, api.maxRows);
    });
    const outcome = await run(call, inSchema, statement, wishes);
    if (!change) return pageOf(call, outcome, query.selection.offset);
    const range = { 'Content-Range': `*/${wishes.count ? outcome.size : '*'}` };
    if (!wishes.rows) return { status: change === 'POST' ? 201 : 204, headers: range };
    return { status: change === 'POST' ? 201 : 200, headers: { ...JSON_TYPE, ...range }, body: outcome.body };
  }

  async function answerProcedure(call: Call, name: string): Promise<Answer> {
    const { method } = call;
    const posted = method === 'POST';
    if (!posted && method !== 'GET' && method !== 'HEAD') throw unsupported(method);
    const inSchema = schemaOf(call, api.schemas);
    const wishes = readPreferences(call);
    const query = readQuery(call.query, !posted);
    const given: Given = posted
      ? readArguments(await call.bytes())
      : { names: [...query.given.keys()], texts: query.given };

    const { procedure, statement } = await withCatalogue((catalogue) => {
      const found = findProcedure(catalogue, inSchema, name, given.names);
      const made = callingStatement(catalogue, found, given, query, wishes, api.maxRows);
      return { procedure: found, statement: posted ? made : { ...made, writes: false } };
    });
    const outcome = await run(call, inSchema, statement, wishes);
    if (procedure.answer === 'nothing') return { status: 204 };
    const page = pageOf(call, outcome, query.selection.offset);
    return wishes.minimal ? { status: 204, headers: page.headers } : page;
  }

  /** A name that is not there may be newer than the schema that is known. */
  async function withCatalogue<T>(make: (catalogue: Catalogue) => T): Promise<T> {
    const known = await schema.current();
    try {
      return make(known);
    } catch (error) {
      if (!(error instanceof Refusal) || !/"PGRST20[0245]"/.test(JSON.stringify(error.answer.body))) throw error;
      const now = await schema.again();
      if (now === known) throw error;
      return make(now);
    }
  }

  async function run(call: Call, inSchema: string, statement: Statement, wishes: Preferences): Promise<Outcome> {
    const start = becoming(call.caller, {
      search_path: [inSchema, 'public', 'extensions'],
      transaction_read_only: statement.writes ? 'off' : 'on',
      'request.method': call.method,
      'request.path': `/${call.path.join('/')}`,
      'request.headers': JSON.stringify(call.headers),
    });
    const work = async (tx: Queryable): Promise<Outcome> => {
      const [outcome] = await tx.batch<Outcome>(start + statement.sql);
      if (!outcome) throw new Error('the statement answered nothing');
      check(outcome, wishes);
      if (statement.planned === null || (outcome.total !== null && outcome.total <= api.maxRows)) return outcome;
      const [row] = await tx.batch<{ 'QUERY PLAN': [{ Plan: { 'Plan Rows': number } }] }>(
        `explain (format json) ${statement.planned}`,
      );
      return { ...outcome, total: Math.max(outcome.total ?? 0, row?.['QUERY PLAN'][0].Plan['Plan Rows'] ?? 0) };
    };
    // Only what may still be refused, or asks twice, needs a transaction of its own; all else is one round trip.
    const several =
      statement.planned !== null || (statement.undoable && (wishes.single || wishes.maxAffected !== null));
    return several ? db.transaction(work) : work(db);
  }

  return { handle, badToken, start: schema.start, stop: schema.stop };
}

const JSON_TYPE = { 'Content-Type': 'application/json; charset=utf-8' };

function check({ size }: Outcome, { single, maxAffected }: Preferences) {
  if (single && size !== 1) {
    const details = `The result contains ${size} rows`;
    throw refusal(406, 'PGRST116', 'Cannot coerce the result to a single JSON object', details);
  }
  if (maxAffected !== null && size > maxAffected) {
    const details = `The query affects ${size} rows`;
    throw refusal(400, 'PGRST124', 'Query result exceeds max-affected preference constraint', details);
  }
}

function pageOf({ method }: Call, { body, size, total }: Outcome, offset: number): Answer {
  if (total !== null && offset > total) {
    const details = `An offset of ${offset} was requested, but there are only ${total} rows.`;
    throw refusal(416, 'PGRST103', 'Requested range not satisfiable', details);
  }
  const range = size > 0 ? `${offset}-${offset + size - 1}` : '*';
  return {
    status: total !== null && size < total ? 206 : 200,
    headers: { ...JSON_TYPE, 'Content-Range': `${range}/${total ?? '*'}` },
    body: method === 'HEAD' ? null : body,
  };
}

/** `Range: 0-24` asks for the same as an offset and a limit, and both may be given. */
function applyRange({ headers }: Call, selection: { offset: number; limit: number | null }) {
  const [, first, last] = /^(\d{1,15})-(\d{0,15})$/.exec(headers.range ?? '') ?? [];
  if (first === undefined) return;
  const end = Math.min(last ? Number(last) + 1 : Infinity, selection.offset + (selection.limit ?? Infinity));
  selection.offset = Math.max(selection.offset, Number(first));
  if (end < selection.offset) throw refusal(416, 'PGRST103', 'Requested range not satisfiable');
  selection.limit = Number.isFinite(end) ? end - selection.offset : null;
}

function schemaOf({ method, headers }: Call, schemas: string[]): string {
  const reads = method === 'GET' || method === 'HEAD';
  const wanted = headers[reads ? 'accept-profile' : 'content-profile'] ?? schemas[0] ?? 'public';
  if (typeof wanted === 'string' && schemas.includes(wanted)) return wanted;
  const hint = `Only the following schemas are exposed: ${schemas.join(', ')}`;
  throw refusal(406, 'PGRST106', `Invalid schema: ${String(wanted)}`, null, hint);
}

function findTable({ tables }: Catalogue, schema: string, name: string): Table {
  const all = tables.filter((table) => table.schema === schema);
  const found = all.find((table) => table.name === name);
  if (found) return found;
  const likely = nearest(name, all);
  const hint = likely ? `Perhaps you meant the table '${schema}.${likely.name}'` : null;
  throw refusal(404, 'PGRST205', `Could not find the table '${schema}.${name}' in the schema cache`, null, hint);
}

const unsupported = (method: string) => refusal(405, 'PGRST117', `Unsupported HTTP method: ${method}`);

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
