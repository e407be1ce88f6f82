import type { Role } from '../database/caller';
import type { ChangeNote } from './notes';
import type { Table } from './tables';

/** Why a role gets no more of a table's rows than that they changed. */
export function faultFor(table: Table, role: Role): string | null {
  const key = table.columns.filter((column) => column.key);
  if (table.secured && key.length === 0) return 'Error 400: Bad Request, no primary key';
  return key.every(({ roles }) => roles.includes(role)) ? null : 'Error 401: Unauthorized';
}

const LONG = 2000;

/**
 * Postgres keeps long values apart from their row and logs them only when they change, so a hosted project has none to
 * tell. There it depends on how well a value compresses; here every long one is missing.
 */
const isLongAndSame = (now: unknown, before: unknown) =>
  before !== undefined && JSON.stringify(before).length > LONG && JSON.stringify(now) === JSON.stringify(before);

/** A change as a role may see it. */
export function tellingOf({ type, record, old }: ChangeNote, table: Table, at: string, role: Role) {
  const head = { schema: table.schema, table: table.name, type, commit_timestamp: at };
  const fault = type === 'DELETE' ? null : faultFor(table, role);
  if (fault) return { ...head, columns: [], record: {}, errors: [fault] };
  const columns = table.columns.filter(({ roles }) => roles.includes(role));
  // Policies can't be asked about a deleted row, so of a secured one only the key is told. Of a changed row they were
  // asked, and whoever may read it as it is hears all that the identity keeps of it as it was.
  const kept = columns.filter(({ identity, key }) => identity && (key || !table.secured || type === 'UPDATE'));
  const sent = columns.filter(({ name, identity }) => identity || !isLongAndSame(record?.[name], old?.[name]));
  const pick = (from: Record<string, unknown>, some: readonly { name: string }[]) =>
    Object.fromEntries(some.map(({ name }) => [name, from[name]]));
  return {
    ...head,
    columns: columns.map(({ name, type: written }) => ({ name, type: written })),
    ...(record && { record: pick(record, sent) }),
    ...(old && { old_record: pick(old, kept) }),
    errors: null,
  };
}
