import type { Database } from '../database/database';
import type { Channel } from './channel';
import type { ChangeNote } from './notes';
import type { Person } from './person';
import type { Table } from './tables';
import { faultFor } from './telling';

/** A channel that listens for a change, with whoever it belonged to when the policies were asked. */
export type Listener = { channel: Channel; person: Person; ids: number[] };

export type Delivery = {
  note: ChangeNote;
  table: Table;
  at: string;
  listeners: Listener[];
  /** The tokens of those whom a policy keeps from reading the row. */
  refused: Set<string>;
};

type Question = { person: Person; keys: object[]; about: Delivery[] };

/**
 * Finds out who may not read which row. Postgres is asked once a person and row, however many channels listen, and in
 * one statement a table.
 */
export async function askPolicies(db: Database, deliveries: readonly Delivery[]): Promise<void> {
  for (const [table, people] of questionsOn(deliveries)) {
    const questions = [...people.values()];
    const { rows } = await db.query<{ answers: boolean[] }>(
      `select to_json(realtime.readers_${table.oid}($1)) as answers`,
      [
        JSON.stringify(
          questions.map(({ person, keys }) => ({ role: person.role, claims: JSON.stringify(person.claims), keys })),
        ),
      ],
    );
    const answers = rows[0]?.answers.values();
    for (const { person, about } of questions) {
      for (const delivery of about) if (answers?.next().value !== true) delivery.refused.add(person.token);
    }
  }
}

function questionsOn(deliveries: readonly Delivery[]) {
  const tables = new Map<Table, Map<string, Question>>();
  for (const delivery of deliveries) {
    const { table, note, listeners } = delivery;
    if (!table.secured || note.type === 'DELETE') continue; // of a deleted row only the key is told
    const names = table.columns.filter(({ key }) => key).map(({ name }) => name);
    const key = Object.fromEntries(names.map((name) => [name, note.record?.[name]]));
    const people = tables.get(table) ?? new Map<string, Question>();
    for (const { person } of listeners) {
      if (faultFor(table, person.role)) continue; // nothing of the row is told either
      const question = people.get(person.token) ?? { person, keys: [], about: [] };
      if (question.about.at(-1) === delivery) continue; // another channel of the same person
      question.keys.push(key);
      question.about.push(delivery);
      people.set(person.token, question);
    }
    if (people.size > 0) tables.set(table, people);
  }
  return tables;
}
