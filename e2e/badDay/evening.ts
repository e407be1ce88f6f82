/*
 * Judges a finished day by comparing the phones, the backend and the notes in `day`. `differences`
 * asks the backend as each person and sets the answers against what that person's app shows, then
 * looks for noted deeds that were lost or stored twice. It may be asked repeatedly, since phones
 * catch up. `betrayals` goes the other way and looks through all that each phone heard or was
 * pushed for things its owner may not know. Both answer with sentences, an empty list meaning that
 * nothing is wrong, and both use the times in `out` to tell who was still in.
 */
import type { Flare } from '@/backend/models/checkIns';
import { as } from '../../supabase/tests/kit';
import { type Actor, type Day, WORDS } from './actors';

type Row = { id: string; body: string | null; room: string; by: string; at: number; deleted: boolean };

/**
 * `at` is in milliseconds since 1970, so it can be compared directly with the `Date.now()` times
 * in `out`.
 */
const MESSAGES = `select id, body, constellation_id as room, sender_user_id as by, deleted_at is not null as deleted,
  (extract(epoch from created_at) * 1000)::float8 as at from messages`;

/** What of a list is missing, too much or in the wrong place. Null when it is as it should be. */
function differenceOf(is: readonly string[], should: readonly string[]): string | null {
  // Each match is taken out of the copy, so doubles count: [a, b, b] against [a, b, c] lacks c and
  // has one b too many.
  const rest = [...is];
  const missing = should.filter((one) => {
    const place = rest.indexOf(one);
    if (place >= 0) rest.splice(place, 1);
    return place < 0;
  });
  if (missing.length + rest.length > 0) return `lacks ${JSON.stringify(missing)}, and has ${JSON.stringify(rest)}`;
  // Reached only when both hold the same things, so just the order can differ: [b, a] against [a,
  // b] has b where a should be.
  const first = is.findIndex((one, place) => one !== should[place]);
  return first < 0 ? null : `has ${is[first]} where ${should[first]} should be`;
}

/**
 * A deleted message is compared as deleted, whatever body either side still has. The start of the
 * id tells equal texts apart.
 */
const lineOf = (id: string, body: string | null, isDeleted: boolean) => `${isDeleted ? '-' : body} (${id.slice(0, 4)})`;

/** Where a phone shows something else than the backend holds for its owner, and what the backend has lost or doubled. */
export async function differences(day: Day): Promise<string[]> {
  const { morning, ada, noor, sam, tom, thief, out } = day;
  const { db } = day.backend;
  const { circle, game } = morning;
  const found: string[] = [];
  // Single values become lists of one. A phone that has no answer yet gives undefined, which
  // differs from an empty list, so something that never loaded is noticed even where nothing
  // should be.
  const compare = (what: string, is: unknown, should: unknown) => {
    const [one, other] = [is, should].map((all) =>
      (Array.isArray(all) ? all : [all]).map((part) => (typeof part === 'string' ? part : JSON.stringify(part))),
    );
    const difference = differenceOf(one ?? [], other ?? []);
    if (difference) found.push(`${what} ${difference}.`);
  };

  /** Nobody is told that they were blocked: what their phone had stays there until the next start. */
  const stays = ({ name }: Actor, by: string | null) =>
    name === noor.name && by === sam.person.id && out.noor < Infinity;

  /** Check-ins go with whoever has left. */
  const isHere = (memberId: string | null) => out.tom === Infinity || memberId !== circle.member[tom.person.id];

  // The thief isn't among them. He has Ada's rights without being expected to keep up, and is
  // looked at further down.
  for (const one of [ada, noor, sam, tom]) {
    const { name, app, person } = one;
    const ask = as(db, person.id);
    const rooms = await ask<{ id: string }>('select constellation_id as id from memberships where user_id = $1', [
      person.id,
    ]);
    // Both sides are sorted, because only which rooms there are matters here. The messages below
    // are compared in their order.
    compare(`${name}'s list of rooms`, [...(app?.chats.keys() ?? [])].sort(), rooms.map(({ id }) => id).sort());
    for (const [roomId, { thread, outbox, reactions, checkIns, ledger, lists }] of app?.chats ?? []) {
      const where = roomId === circle.id ? 'circle' : 'couple';
      // Sorted by when a call started, or else by when the message was made, with the id deciding
      // between equal times. The phone has to show the same order.
      const rows = await ask<Row>(
        `${MESSAGES} where constellation_id = $1 order by coalesce(call_started_at, created_at), id`,
        [roomId],
      );
      const messages = thread.state.get().messages.filter(({ senderUserId }) => !stays(one, senderUserId));
      compare(
        `${name}'s ${where} chat`,
        messages.map(({ id, body, deletedAt }) => lineOf(id, body, deletedAt !== null)),
        rows.map(({ id, body, deleted }) => lineOf(id, body, deleted)),
      );
      // Everybody has been online for a while by now, so a message still waiting here is stuck.
      compare(`What ${name} hasn't sent`, outbox.items.get(), []);
      const given = await ask<{ id: string; emoji: string }>(
        `select message_id as id, emoji from message_reactions where constellation_id = $1 and emoji is not null`,
        [roomId],
      );
      // A group with a count of 2 becomes two equal lines, to match the backend's one row for each
      // person who reacted.
      const shown = messages.flatMap(({ id }) =>
        (reactions.groups.get().get(id) ?? []).flatMap(({ emoji, count }) => Array(count).fill(`${id} ${emoji}`)),
      );
      // Of the dark time only whether there is one is compared, not until when.
      const seen = await ask<{ member_id: string; glow: string; place_label: string; dark: boolean }>(
        'select member_id, glow, place_label, dark_until is not null as dark from constellation_ledger($1)',
        [roomId],
      );
      compare(
        `What ${name} sees of the ${where}`,
        ledger.state
          .get()
          .entries.map((one) => [one.memberId, one.glow, one.placeLabel, one.darkUntil !== null].join()),
        seen.map((one) => [one.member_id, one.glow, one.place_label, one.dark].join()),
      );
      const items = await ask<{ id: string; done_by: string }>(
        `select i.id, i.done_by from list_items i join lists l on l.id = i.list_id where l.constellation_id = $1
          order by i.created_at, i.id`,
        [roomId],
      );
      compare(
        `${name}'s list`,
        lists.state.get().answer?.map(({ id, doneBy }) => `${id} ${doneBy}`),
        items.map(({ id, done_by }) => `${id} ${done_by}`),
      );
      // Once Noor is blocked, her check-ins and reactions are both left out, as the skip comes
      // before either comparison.
      if (name === noor.name && out.noor < Infinity) continue;
      const flares = await ask<{ id: string; answer: string }>(
        'select id, answer from flares where constellation_id = $1 order by created_at desc',
        [roomId],
      );
      // Whom somebody has blocked is asked nothing that they could still read, and what they had read stays until the next start.
      const isLeft = ({ id, fromMember, toMember }: Flare) =>
        one === sam &&
        out.noor < Infinity &&
        [fromMember, toMember].includes(circle.member[noor.person.id] ?? '') &&
        !flares.some((flare) => flare.id === id);
      compare(
        `${name}'s check-ins`,
        checkIns.state
          .get()
          .answer?.filter((flare) => isHere(flare.fromMember) && isHere(flare.toMember) && !isLeft(flare))
          .map(({ id, answer }) => `${id} ${answer}`),
        flares.map(({ id, answer }) => `${id} ${answer}`),
      );
      compare(`${name}'s reactions`, shown.sort(), given.map(({ id, emoji }) => `${id} ${emoji}`).sort());
    }
    // Moments that Tom could not send before he was put out may stay on his phone.
    if (name !== tom.name || out.tom === Infinity) compare(`${name}'s unsent moments`, app?.unsentMoments(), []);
  }

  const [row] = await as(db, ada.person.id)<{ board: number[] }>('select board from couple_games where id = $1', [
    game,
  ]);
  // Entries marked 'line' are not things somebody said. Sorting leaves only which texts each side
  // has, not when they came.
  const whispered = ({ secret }: Actor) =>
    (secret?.state.get().lines ?? []).flatMap(({ who, body }) => (who === 'line' ? [] : [body])).sort();
  compare("Ada's secret chat", whispered(ada), whispered(noor)); // also of what was said as an app was killed
  for (const { name, game: shown, secret } of [ada, noor]) {
    compare(`${name}'s game`, shown?.board, row?.board);
    const { status, error, lines } = secret?.state.get() ?? {};
    const read = lines?.filter(({ who }) => who !== 'line').map(({ body }) => body) ?? [];
    const chat = `${name}'s secret chat (${status?.kind}, ${error})`;
    // `day.secrets` holds only confirmed writes. Others may turn up in the chat as well, which is
    // no fault.
    compare(
      `Lost in ${chat}`,
      day.secrets.filter((text) => !read.includes(text)),
      [],
    );
    // Each repetition is found by its first place: in [x, y, x] the last x is at 2 but is first
    // found at 0.
    compare(
      `Doubled in ${chat}`,
      read.filter((text, at) => read.indexOf(text) !== at),
      [],
    );
  }

  for (const one of [ada, noor, sam, tom]) {
    const isIn = one !== tom || out.tom === Infinity;
    // Read without a person's view, so all who are still in are held against the same moves and
    // round.
    const [held] = await db
      .query<{ moves: number; round: number }>('select moves, round from circle_games where id = $1', [morning.party])
      .then(({ rows }) => rows);
    if (isIn) compare(`${one.name}'s party game`, [one.party?.moves, one.party?.round], [held?.moves, held?.round]);
    const feeling = day.feelings.get(one);
    const told = await db.query<{ glow: string }>(
      'select glow from beacons b join memberships m on m.id = b.member_id where m.user_id = $1',
      [one.person.id],
    );
    // Somebody without a stored feeling passes. Only a stored one that differs from the last one
    // noted is a fault.
    if (feeling && told.rows.some(({ glow }) => glow !== feeling)) found.push(`${one.name} isn't ${feeling}.`);
  }
  const idsOf = async (sql: string) => new Set((await db.query<{ id: string }>(sql)).rows.map(({ id }) => id));
  const ticked = await idsOf('select id from list_items where done_at is not null');
  // Becomes the inside of an SQL `in (...)`: two quoted ids once Sam and Noor are apart, and
  // otherwise `null`, which matches no row.
  const apart = out.noor < Infinity ? [sam, noor].map(({ person }) => `'${circle.member[person.id]}'`).join() : 'null';
  // An answer to somebody who has blocked them goes nowhere, and they are not told.
  const answered = await idsOf(
    `select id from flares where answered_at is not null or (from_member in (${apart}) and to_member in (${apart}))`,
  );
  // The three columns are joined just as `cast` joins them below, so that a vote can be looked up
  // as one text.
  const votes = await idsOf(`select user_id || ' ' || round || ' ' || about as id from private.game_picks`);
  // Of somebody who was just put out nothing is taken, and their phone hears of that a moment later.
  const ticks = [...day.ticked].filter(([, by]) => by !== tom || out.tom === Infinity).map(([id]) => id);
  // The ticks are compared with those of them that were stored, so this can only find lost ones.
  // An additional tick in the database is no fault.
  compare(
    'The ticks',
    ticks.filter((id) => ticked.has(id)),
    ticks,
  );
  // Check-ins go with Tom, and so may answers that were given, so this is asked only while he is
  // in.
  if (out.tom === Infinity)
    compare(
      'The answers',
      [...day.answered].filter((id) => answered.has(id)),
      [...day.answered],
    );
  const cast = day.votes.map(({ by, round, about }) => `${by.person.id} ${round} ${about}`);
  if (out.tom === Infinity)
    compare(
      'The votes',
      cast.filter((vote) => votes.has(vote)),
      cast,
    );

  const { rows } = await db.query<Row>(MESSAGES);
  const stored = new Set(rows.map(({ id }) => id));
  // What was written by the thief, or by Tom in the circle, may have been refused. Tom is excused
  // only once he is out, the thief at any time.
  const isOut = (by: Actor, room: string) => by === thief || (by === tom && room === circle.id && out.tom < Infinity);
  for (const { id, text, by, room } of day.said) {
    if (!stored.has(id) && !isOut(by, room)) found.push(`${text} is lost.`);
  }
  for (const { text, by, table } of day.kept) {
    // The whole row is searched as text, so no column has to be named. `\M` is the end of a word
    // in Postgres and keeps "Ada 1" from matching "Ada 12".
    const { rows: times } = await db.query(`select from ${table} x where x::text ~ $1`, [`${text}\\M`]);
    // Twice is a fault whoever wrote it, while missing is excused for somebody who was put out.
    if (times.length > 1 || (times.length === 0 && !isOut(by, circle.id))) {
      found.push(`${text} is ${times.length} times among the ${table}.`);
    }
  }
  // Ending the other sessions has to reach the old phone itself: the app signs out and leaves no
  // readable text in its storage.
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
    // Asked before the question of who wrote it: the thief has Ada's id, and the next line would
    // let him read all that she writes later.
    if (one === thief && at > out.thief) return false;
    if (by === one.person.id) return true;
    // Compared by person, so the thief may know the couple's messages up to the moment he is put
    // out.
    if (room === morning.couple.id) return one.person === ada.person || one === noor;
    if (one === tom && at > out.tom) return false;
    const apart = [sam.person.id, noor.person.id];
    // The two may know what was said before the block, and others in the circle aren't touched by
    // it: Ada still reads both.
    return !(at > out.noor && apart.includes(by) && apart.includes(one.person.id));
  }
  // `heard` has what came over the network and `pushed` what came as a push, so a text counts
  // whichever way it got to the phone.
  const isTold = ({ heard, pushed }: Actor, body: string) =>
    body.match(WORDS)?.some((text) => heard.has(text) || pushed.includes(text));
  const isSame = (one: Actor, other: Actor) => one.person === other.person;

  /** Nobody hears where somebody was only while they paused, or once the two are apart. */
  function mayFind(one: Actor, { by, from, until }: Day['places'][number]) {
    if (one === thief && by !== thief && from > out.thief) return false;
    if (isSame(one, by)) return true;
    // Only a stay that lies wholly within a pause is hidden. One from 20 to 30 is covered by a
    // pause from 10 to 40, but not by one from 25 to 40.
    if (day.pauses.some((pause) => isSame(pause.by, by) && from > pause.from && until < pause.until)) return false;
    if (one === tom && from > out.tom) return false;
    // The person's own places were let through above, so one of the two is Sam here and the other
    // is Noor.
    return !(from > out.noor && [one, by].includes(sam) && [one, by].includes(noor));
  }
  // Secret texts must never be readable in what the backend sends, not even to the couple, so
  // hearing one at all is a fault.
  return all.flatMap((one) => [
    ...day.places
      .filter((place) => one.heard.has(place.text) && !mayFind(one, place))
      .map(({ text, by }) => `${one.name} was told that ${by.name} was at "${text}".`),
    ...rows
      .filter((row) => isTold(one, row.body ?? '') && !mayKnow(one, row))
      .map(({ body }) => `${one.name} was told "${body}".`),
    ...one.pushed
      .filter((text, at) => one.pushed.indexOf(text) !== at)
      .map((text) => `${one.name} was told "${text}" twice.`),
    ...[...one.heard].filter((text) => text.startsWith('Secret')).map((text) => `"${text}" was no secret.`),
  ]);
}
