import { as } from '../../supabase/tests/kit';
import { type Actor, type Day, WORDS } from './actors';

type Row = { id: string; body: string | null; room: string; by: string; at: number; deleted: boolean };

const MESSAGES = `select id, body, constellation_id as room, sender_user_id as by, deleted_at is not null as deleted,
  (extract(epoch from created_at) * 1000)::float8 as at from messages`;

const lineOf = (id: string, body: string | null, isDeleted: boolean) => `${isDeleted ? '-' : body} (${id.slice(0, 4)})`;

/** Where a phone shows something else than the backend holds for its owner, and what the backend has lost or doubled. */
export async function differences(day: Day): Promise<string[]> {
  const { morning, ada, noor, sam, tom, thief, out } = day;
  const { db } = day.backend;
  const { circle, game } = morning;
  const found: string[] = [];
  const compare = (what: string, is: unknown, should: unknown) => {
    const [one, other] = [JSON.stringify(is), JSON.stringify(should)];
    if (one !== other) found.push(`${what} is\n  ${one}\nand should be\n  ${other}`);
  };

  /** Nobody is told that they were blocked: what their phone had stays there until the next start. */
  const stays = ({ name }: Actor, by: string | null) =>
    name === noor.name && by === sam.person.id && out.noor < Infinity;

  for (const one of [ada, noor, sam, tom]) {
    const { name, app, person } = one;
    const ask = as(db, person.id);
    const rooms = await ask<{ id: string }>('select constellation_id as id from memberships where user_id = $1', [
      person.id,
    ]);
    compare(`${name}'s list of rooms`, [...(app?.chats.keys() ?? [])].sort(), rooms.map(({ id }) => id).sort());
    for (const [roomId, { thread, outbox, reactions }] of app?.chats ?? []) {
      const rows = await ask<Row>(`${MESSAGES} where constellation_id = $1 order by created_at, id`, [roomId]);
      const messages = thread.state.get().messages.filter(({ senderUserId }) => !stays(one, senderUserId));
      compare(
        `${name}'s chat`,
        messages.map(({ id, body, deletedAt }) => lineOf(id, body, deletedAt !== null)),
        rows.map(({ id, body, deleted }) => lineOf(id, body, deleted)),
      );
      compare(`What ${name} hasn't sent`, outbox.items.get(), []);
      const given = await ask<{ id: string; emoji: string }>(
        `select message_id as id, emoji from message_reactions where constellation_id = $1 and emoji is not null`,
        [roomId],
      );
      const shown = messages.flatMap(({ id }) =>
        (reactions.groups.get().get(id) ?? []).flatMap(({ emoji, count }) => Array(count).fill(`${id} ${emoji}`)),
      );
      if (name === noor.name && out.noor < Infinity) continue;
      compare(`${name}'s reactions`, shown.sort(), given.map(({ id, emoji }) => `${id} ${emoji}`).sort());
    }
    if (name !== tom.name || out.tom === Infinity) compare(`${name}'s unsent moments`, app?.unsentMoments(), 0);
  }

  const [row] = await as(db, ada.person.id)<{ board: number[] }>('select board from couple_games where id = $1', [
    game,
  ]);
  for (const { name, game: shown, secret } of [ada, noor]) {
    compare(`${name}'s game`, shown?.board, row?.board);
    const { status, error, lines } = secret?.state.get() ?? {};
    const read = lines?.filter(({ who }) => who !== 'line').map(({ body }) => body) ?? [];
    const chat = `${name}'s secret chat (${status?.kind}, ${error})`;
    compare(
      `Lost in ${chat}`,
      day.secrets.filter((text) => !read.includes(text)),
      [],
    );
    compare(
      `Doubled in ${chat}`,
      read.filter((text, at) => read.indexOf(text) !== at),
      [],
    );
  }

  const { rows } = await db.query<Row>(MESSAGES);
  const stored = new Set(rows.map(({ id }) => id));
  const isOut = (by: Actor, room: string) => by === thief || (by === tom && room === circle.id && out.tom < Infinity);
  for (const { id, text, by, room } of day.said) {
    if (!stored.has(id) && !isOut(by, room)) found.push(`${text} is lost.`);
  }
  for (const { text, by, table } of day.kept) {
    const { rows: times } = await db.query(`select from ${table} x where x::text ~ $1`, [`${text}\\M`]);
    if (times.length > 1 || (times.length === 0 && !isOut(by, circle.id))) {
      found.push(`${text} is ${times.length} times among the ${table}.`);
    }
  }
  if (out.thief < Infinity) {
    compare("The thief's app", thief.app?.status(), 'signed-out');
    compare(
      "What is left on the thief's phone",
      thief.phone.stored().filter((text) => text.match(WORDS)),
      [],
    );
  }
  return found;
}

/** Who was told something that they may not know, or was told it twice. */
export async function betrayals(day: Day): Promise<string[]> {
  const { morning, ada, noor, sam, tom, thief, out } = day;
  const { rows } = await day.backend.db.query<Row>(`${MESSAGES} where body is not null`);
  const all = [ada, noor, sam, tom, thief];

  function mayKnow(one: Actor, { room, by, at }: Row) {
    if (one === thief && at > out.thief) return false;
    if (by === one.person.id) return true;
    if (room === morning.couple.id) return one.person === ada.person || one === noor;
    if (one === tom && at > out.tom) return false;
    const apart = [sam.person.id, noor.person.id];
    return !(at > out.noor && apart.includes(by) && apart.includes(one.person.id));
  }
  return all.flatMap((one) => [
    ...rows
      .filter((row) => (one.heard.has(row.body ?? '') || one.pushed.includes(row.body ?? '')) && !mayKnow(one, row))
      .map(({ body }) => `${one.name} was told "${body}".`),
    ...one.pushed
      .filter((text, at) => one.pushed.indexOf(text) !== at)
      .map((text) => `${one.name} was told "${text}" twice.`),
    ...[...one.heard].filter((text) => text.startsWith('Secret')).map((text) => `"${text}" was no secret.`),
  ]);
}
