import type { Database } from '../database/database';

/** What the database announces after a commit. */
export type Note =
  | { kind: 'message'; topic: string; private: boolean; event: string; payload: unknown }
  | ChangeNote
  | { kind: 'schema' };

export type ChangeNote = {
  kind: 'change';
  /** The table's oid. */
  table: number;
  type: 'INSERT' | 'UPDATE' | 'DELETE';
  record: Record<string, unknown> | null;
  old: Record<string, unknown> | null;
};

/** Hears notes in the order of the commits. Resolves to the release. `lost` tells that some will never be heard. */
export function hearNotes(db: Database, hear: (note: Note) => void, lost: (error?: unknown) => void) {
  let last = Promise.resolve();

  async function read(text: string) {
    hear(JSON.parse(/^\d+$/.test(text) ? await longNote(text) : text) as Note);
  }

  /** A note that is too long for a notification waits in a table; the notification holds its number. */
  async function longNote(id: string) {
    const { rows } = await db.query<{ note: string }>('select note from realtime.long_notes where id = $1', [id]);
    if (!rows[0]) throw new Error(`Note ${id} is gone`);
    return rows[0].note;
  }

  return db.listen(
    'realtime',
    (text) => {
      last = last.then(() => read(text)).catch(lost);
    },
    lost,
  );
}
