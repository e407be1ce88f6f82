import type { Role } from '../database/caller';
import type { ChangeNote } from './notes';
import type { Table } from './tables';

/** Why a role gets no more of a table's rows than that they changed. */
export function faultFor(table: Table, role: Role): string | null {
  const key = table.columns.filter((column) => column.key);
  if (table.secured && key.length === 0) return 'Error 400: Bad Request, no primary key';
  return key.every(({ roles }) => roles.includes(role)) ? null : 'Error 401: Unauthorized';
}

/** A change as a role may see it. */
export function tellingOf({ type, record, old }: ChangeNote, table: Table, at: string, role: Role) {
  const head = { schema: table.schema, table: table.name, type, commit_timestamp: at };
  const fault = type === 'DELETE' ? null : faultFor(table, role);
  if (fault) return { ...head, columns: [], record: {}, errors: [fault] };
  const columns = table.columns.filter(({ roles }) => roles.includes(role));
  // Policies can't be asked about a row as it was, so of a secured one only the key is told.
  const kept = columns.filter(({ identity, key }) => identity && (key || !table.secured));
  const pick = (from: Record<string, unknown>, some: readonly { name: string }[]) =>
    Object.fromEntries(some.map(({ name }) => [name, from[name]]));
  return {
    ...head,
    columns: columns.map(({ name, type: written }) => ({ name, type: written })),
    ...(record && { record: pick(record, columns) }),
    ...(old && { old_record: pick(old, kept) }),
    errors: null,
  };
}
