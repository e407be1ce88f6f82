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

/** Hears notes in the order of the commits. Resolves to the release. */
export function hearNotes(db: Database, hear: (note: Note) => void, fail: (error: unknown) => void) {
  const waiting: string[] = [];
  let reading = false;

  async function read() {
    reading = true;
    for (let text = waiting.shift(); text !== undefined; text = waiting.shift()) {
      try {
        const note = /^\d+$/.test(text) ? await takeLong(text) : text;
        if (note !== undefined) hear(JSON.parse(note) as Note);
      } catch (error) {
        fail(error);
      }
    }
    reading = false;
  }

  /** A note that is too long for a notification waits in a table; the notification holds its number. */
  async function takeLong(id: string) {
    const taken = await db.query<{ note: string }>('delete from realtime.long_notes where id = $1 returning note', [
      id,
    ]);
    return taken.rows[0]?.note;
  }

  return db.listen('realtime', (text) => {
    waiting.push(text);
    if (!reading) void read();
  });
}
