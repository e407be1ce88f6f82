/*
 * Calls the database's procedures for room codes, join requests, invitations, connections and
 * blocks as particular people, and checks both the answers and the rows they leave. Small helpers
 * turn a person and a procedure name into a query through `ask` and cut the result down to one
 * word or id. Going through `db.query` instead, the tests do what no person does here: move end
 * times, run the sweeps, make somebody admin, read tables whole. One database is opened before the
 * first test and shared by the tests below, with no reset between them, so checks mostly name
 * their own people and ids. Outcomes come back as values or as refusals, and the tests keep the
 * two apart with `refusalOf`.
 */
import { setTimeout as pause } from 'node:timers/promises';
import { afterAll, beforeAll, describe, expect, it } from 'vitest';
import type { Database } from '../../local/database/database';
import { freshDatabase, people, refusalOf, room } from './kit';
import type { Person, TestRoom } from './kit';

let db: Database;
// The `void` drops the assigned database, so the hook returns nothing; vitest would treat a
// returned function as a teardown.
beforeAll(async () => void (db = await freshDatabase()));
afterAll(() => db.close());

/** The answer of a procedure: the rows of a set, or one value. */
const call = async <Answer = Record<string, unknown>>(who: Person, name: string, ...values: unknown[]) =>
  who.ask<Answer>(`select * from ${name}(${values.map((_, index) => `$${index + 1}`).join(', ')})`, values);
/**
 * Postgres names the single column of a scalar function in `from` after the function, so `select *
 * from my_personal_code()` gives a row whose key is `my_personal_code`. This works for procedures
 * that return one value; for one that returns a set of named columns the lookup finds nothing.
 */
const valueOf = async (who: Person, name: string, ...values: unknown[]) =>
  (await call(who, name, ...values))[0]?.[name] as string | null;

/**
 * A refusal rejects the promise, so the cast to string holds wherever the call gets through; tests
 * that expect a refusal wrap it in `refusalOf`.
 */
const codeOf = async (host: Person, { id }: TestRoom) => (await valueOf(host, 'constellation_code', id)) as string;
/**
 * Consent to all four kinds of sharing, spread into the last arguments where a test does not look
 * at the single choices.
 */
const ALL = [true, true, true, true];
/**
 * Moves the end of a code into the past by `time`: '1 day' means it ended 24 hours ago, and '0'
 * that it ends at this moment, which is already past for the next statement.
 */
const endedBefore = (code: string, time: string) =>
  db.query('update public.join_codes set expires_at = now() - $2::interval where code = $1', [code, time]);
/**
 * Undefined when the procedure returns no row, as it does for a code that no longer counts; a
 * known code gives a row with an outcome, even if that outcome is a no.
 */
const askIn = async (who: Person, code: string) =>
  (await call<{ outcome: string; request_id: string; circle: string }>(who, 'request_to_join', code, ...ALL))[0];
/**
 * A code that leads nowhere gives no row, and the `?? null` turns that into a plain null to test
 * for.
 */
const standing = async (who: Person, code: string) => (await call(who, 'peek_join_code', code))[0]?.standing ?? null;
/**
 * Takes undefined as well, so that the id from an `askIn` without a row can be handed on without a
 * check at each call.
 */
const answerRequest = async (who: Person, request: string | undefined, accept = true) =>
  (await call(who, 'answer_join_request', request, accept))[0]?.outcome;
const answerInvitation = async (who: Person, invitation: string | null, accept = true) =>
  (await call(who, 'answer_invitation', invitation, accept))[0]?.outcome;
/**
 * The query names no person, so the list is whatever this person may see in the table; one to one
 * chats count as rooms too.
 */
const roomsOf = async (who: Person) => (await who.ask('select id from constellations')).map(({ id }) => id);

/** Two people who chat one to one. */
async function connect(one: Person, other: Person): Promise<string> {
  await call(one, 'request_connection_counted', await valueOf(other, 'my_personal_code'));
  // Takes the first connection listed as the pending one. When the other person already has
  // contacts, as Cleo does in the test with two couple rooms, this relies on the new request being
  // listed first.
  const [pending] = await call(other, 'my_connections');
  // Accepting returns the id of the chat room, which the tests compare with rooms and cards later.
  return (await valueOf(other, 'respond_connection', pending?.connection_id, true)) as string;
}
/**
 * Reads the card as the person sees it. Its words differ from those of an answer: 'joined' shows
 * as 'accepted' on the card, and 'expired' as 'closed'.
 */
const cardState = async (who: Person, invitation: string | null) =>
  (await who.ask('select invite_state from messages where invite_id = $1', [invitation]))[0]?.invite_state;

describe('codes of rooms', () => {
  it('gives deciders alone a code, and the next one before the old one ends', async () => {
    const [ada, ben, sol] = await people(db, 'Ada', 'Ben', 'Sol');
    const circle = await room(db, 'friends', [ada, ben]);
    const first = await codeOf(ada, circle);
    expect(first).toMatch(/^[A-Z0-9]{6}$/);
    expect(await codeOf(ada, circle)).toBe(first);
    // With 29 seconds left the code still works, but a decider is already given the next one, so
    // that nobody passes on a code about to end.
    await db.query(`update public.join_codes set expires_at = now() + interval '29 seconds' where code = $1`, [first]);
    const second = await codeOf(ada, circle);
    expect(second).not.toBe(first);
    // Both codes lead to the room during the overlap, and the lower-case spelling is taken as
    // well.
    expect([await standing(sol, first), await standing(sol, second.toLowerCase())]).toEqual(['new', 'new']);

    expect(await ada.ask('select code from join_codes where code = $1', [second])).toHaveLength(1);
    // Ben is a plain member and Sol a stranger. The procedure refuses them, while the table itself
    // raises no error and just shows them no rows.
    for (const outsider of [ben, sol]) {
      expect(await refusalOf(codeOf(outsider, circle))).toBe('not_allowed');
      expect(await outsider.ask('select code from join_codes')).toEqual([]);
    }
    // A one to one chat has no code at all, not even for somebody who may show codes elsewhere.
    const chat = await room(db, 'direct', [ada, ben]);
    expect(await refusalOf(codeOf(ada, chat))).toBe('not_allowed');
  });

  it('locks the eleventh try after ten wrong ones, sent together or not', async () => {
    const [ada, sol] = await people(db, 'Ada', 'Sol');
    const code = await codeOf(ada, await room(db, 'friends', [ada]));
    const wrong = ['peek_join_code', 'peek_personal_code', 'request_connection_counted'];
    // The three procedures take turns and count into one tally per person: of 12 tries sent
    // together, 10 get through as plain wrong codes and the last 2 are refused. Separate tallies
    // would see 4 tries each and refuse none.
    const tries = Array.from({ length: 12 }, (_, n) => refusalOf(call(sol, wrong[n % 3] as string, 'WRONG23')));
    const refused = (await Promise.all(tries)).filter((refusal) => refusal !== null);
    expect(refused).toEqual(['code_rate_limited', 'code_rate_limited']);
    // Once locked, the right code is refused too, so the lock gives no hint about which codes
    // exist.
    expect(await refusalOf(askIn(sol, code))).toBe('code_rate_limited');
    // Moves the start of Sol's tally back by 11 minutes instead of waiting; after that the same
    // code works again.
    await db.query(`update private.rates set since = since - interval '11 minutes' where key = $1`, [
      `codes:${sol.id}`,
    ]);
    expect(await standing(sol, code)).toBe('new');
  });

  it('takes a code for a day after it was last shown, however often the upkeep ran', async () => {
    const [ada, sol] = await people(db, 'Ada', 'Sol');
    const rooms = [await room(db, 'friends', [ada]), await room(db, 'couple', [ada])];
    for (const one of rooms) {
      const code = await codeOf(ada, one);
      // One minute short of the day: the sweep must keep the row, `codeOf` must already show a new
      // code, and the old one must still be good for looking and asking.
      await endedBefore(code, '23 hours 59 minutes');
      await db.query('select private.sweep_people()');
      expect(await codeOf(ada, one)).not.toBe(code);
      expect(await standing(sol, code)).toBe('new');
      expect(await askIn(sol, code)).toMatchObject({ outcome: 'requested' });
      // At a full day the code is over. Sol has an open request by now, yet the code answers with
      // nothing rather than 'asked'.
      await endedBefore(code, '1 day');
      expect(await standing(sol, code)).toBeNull();
      expect(await askIn(sol, code)).toBeUndefined();
    }
  });

  it('lets nobody in by a code alone, and tells guessers nothing', async () => {
    const [ada, ben, sol] = await people(db, 'Ada', 'Ben', 'Sol');
    await connect(ada, ben);
    const circle = await room(db, 'friends', [ada]);
    const code = await codeOf(ada, circle);
    // The four choices differ from each other here, so that a mix-up in their order would show in
    // the membership read further down.
    const join = (who: Person, word: string) => call(who, 'join_with_consent', word, false, true, true, false);
    // A real code without an invitation gets the same words as an invented one, so the answer does
    // not tell whether a code exists.
    expect(await refusalOf(join(sol, code))).toBe('no such code');
    expect(await refusalOf(join(sol, 'WRONG2'))).toBe('no such code');

    // With an open invitation the same code lets Ben in, so the pair of invitation and code is
    // what counts.
    const invitation = await valueOf(ada, 'add_member', circle.id, ben.id);
    expect(await join(ben, code)).toEqual([{ constellation_id: circle.id, already: false }]);
    // Joining again is no error; `already` tells the second time from the first.
    expect(await join(ben, code)).toEqual([{ constellation_id: circle.id, already: true }]);
    // Ben never answered the invitation itself, but coming in by the code settles it and its card.
    expect(await cardState(ada, invitation)).toBe('accepted');
    const mine =
      'select share_place, share_glow, share_battery from memberships where user_id = $1 and constellation_id = $2';
    expect(await ben.ask(mine, [ben.id, circle.id])).toEqual([
      { share_place: false, share_glow: true, share_battery: false },
    ]);
    await endedBefore(code, '1 day');
    // Being a member makes no difference: an ended code is unknown to Ben as well.
    expect(await refusalOf(join(ben, code))).toBe('no such code');
  });
});

describe('requests', () => {
  it('lets the first admin decide, and whoever is let in shares what they chose', async () => {
    const [ada, ben, sol] = await people(db, 'Ada', 'Ben', 'Sol');
    const circle = await room(db, 'friends', [ada, ben]);
    const code = await codeOf(ada, circle);
    const first = await askIn(sol, code);
    // Asking twice keeps one request with the same id but takes over the newer choices; the
    // membership checked after Sol is let in carries these, not the four yeses of the first time.
    const again = (await call(sol, 'request_to_join', code, false, true, false, false))[0];
    expect(again).toEqual({ outcome: 'requested', request_id: first?.request_id, circle: null });
    expect(await standing(sol, code)).toBe('asked');
    expect(await roomsOf(sol)).toEqual([]);

    expect(await call(ben, 'join_requests_to_me')).toEqual([]);
    // Somebody who may not decide hears 'gone', the same word as for a request that is no longer
    // there.
    expect(await answerRequest(ben, first?.request_id)).toBe('gone');
    await db.query('update public.memberships set is_admin = true where id = $1', [circle.member[ben.id]]);
    expect(await call(ben, 'join_requests_to_me')).toMatchObject([
      {
        id: first?.request_id,
        constellation_id: circle.id,
        circle_name: 'Evening',
        kind: 'friends',
        requester_name: 'Sol',
      },
    ]);
    // Both admins say yes at the same moment. One answer lets Sol in and the other comes too late;
    // which one wins is left open.
    const answers = await Promise.all([ada, ben].map((admin) => answerRequest(admin, first?.request_id)));
    // `toSorted` copies, which matters here: `answers` must keep the order of the admins, because
    // the repeat below is compared with it person by person. A `sort` in place would lose who won.
    expect(answers.toSorted()).toEqual(['gone', 'joined']);
    // an answer that was lost comes again, and to nobody else
    expect(await Promise.all([ada, ben].map((admin) => answerRequest(admin, first?.request_id)))).toEqual(answers);
    expect(
      await sol.ask('select share_place, share_glow, share_activity from memberships where user_id = $1', [sol.id]),
    ).toEqual([{ share_place: false, share_glow: true, share_activity: false }]);
    expect(await askIn(sol, code)).toEqual({ outcome: 'already', request_id: null, circle: circle.id });
    expect(await call(sol, 'my_join_requests')).toEqual([]);
    // A request that was granted cannot be taken back; leaving the room is the way out.
    expect(await refusalOf(call(sol, 'withdraw_join_request', first?.request_id))).toBe('already_in');
    await call(sol, 'leave_constellation', circle.id);
    // Two admins times yes and no make the four late answers. After Sol has left, even the
    // winner's repeat is 'gone', so an old yes cannot bring somebody back.
    const late = [ada, ben].flatMap((admin) =>
      [true, false].map((yes) => answerRequest(admin, first?.request_id, yes)),
    );
    expect(await Promise.all(late)).toEqual(Array(4).fill('gone'));
  });

  it('shows the asker what the room was called when they last asked', async () => {
    const [ada, sol] = await people(db, 'Ada', 'Sol');
    const circle = await room(db, 'friends', [ada]);
    const code = await codeOf(ada, circle);
    const names = async () => (await call(sol, 'my_join_requests')).map(({ name }) => name);
    await askIn(sol, code);
    // The request keeps the name it was made with. Renaming alone does not reach the asker; asking
    // again stores the new name.
    await call(ada, 'rename_constellation', circle.id, 'Night');
    expect(await names()).toEqual(['Evening']);
    await askIn(sol, code);
    expect(await names()).toEqual(['Night']);
  });

  it('takes the first refusal for a slip, and binds the second to its code, also once the asker has deleted it', async () => {
    const [ada, sol] = await people(db, 'Ada', 'Sol');
    const circle = await room(db, 'family', [ada]);
    const code = await codeOf(ada, circle);
    expect(await answerRequest(ada, (await askIn(sol, code))?.request_id, false)).toBe('declined');
    // After one refusal the same code still allows a new request.
    const asked = await askIn(sol, code);
    expect(asked).toMatchObject({ outcome: 'requested' });
    expect(await answerRequest(ada, asked?.request_id, false)).toBe('declined');
    // A decider could use the name to send words to somebody turned down. The asker goes on seeing
    // 'Evening', and the kind as 'circle' instead of 'family'.
    await call(ada, 'rename_constellation', circle.id, 'Without Sol');
    expect(await call(sol, 'my_join_requests')).toMatchObject([{ kind: 'circle', name: 'Evening', state: 'declined' }]);
    // Withdrawing a declined request takes it off Sol's list only. The refusal is remembered, as
    // the repeated answer and the 'not_accepted' below depend on it.
    await call(sol, 'withdraw_join_request', asked?.request_id);
    expect(await answerRequest(ada, asked?.request_id, false)).toBe('declined'); // the first answer was lost
    expect(await call(sol, 'my_join_requests')).toEqual([]);
    expect(await askIn(sol, code)).toMatchObject({ outcome: 'not_accepted' });

    // Ending the code makes `codeOf` hand out a different one, and the two refusals do not carry
    // over to it.
    await endedBefore(code, '0');
    expect(await askIn(sol, await codeOf(ada, circle))).toMatchObject({ outcome: 'requested' });
  });

  it('tells that a request lapsed, was withdrawn or no longer fits', async () => {
    const [ada, ben, sol] = await people(db, 'Ada', 'Ben', 'Sol');
    const circle = await room(db, 'friends', [ada]);
    const asked = await askIn(ben, await codeOf(ada, circle));
    // Ending the request has two sides: it leaves the decider's list at once, while the asker is
    // still told 'expired'.
    await db.query('update private.join_requests set expires_at = now() where id = $1', [asked?.request_id]);
    expect(await call(ada, 'join_requests_to_me')).toEqual([]);
    expect(await call(ben, 'my_join_requests')).toMatchObject([{ state: 'expired' }]);
    expect(await answerRequest(ada, asked?.request_id)).toBe('expired');

    const second = await askIn(ben, await codeOf(ada, circle));
    // Withdrawing somebody else's request raises no error and changes nothing, so Ada still has
    // one to decide.
    await call(sol, 'withdraw_join_request', second?.request_id);
    expect(await call(ada, 'join_requests_to_me')).toHaveLength(1);
    await call(ben, 'withdraw_join_request', second?.request_id);
    expect(await answerRequest(ada, second?.request_id)).toBe('gone');

    const couple = await room(db, 'couple', [ada]);
    const third = await askIn(ben, await codeOf(ada, couple));
    // Ben was free when he asked but is in a couple when Ada says yes. The check therefore runs
    // again at the answer, and the request stays open instead of being used up.
    await room(db, 'couple', [ben, sol]);
    expect(await answerRequest(ada, third?.request_id)).toBe('in_a_couple');
    expect(await call(ada, 'join_requests_to_me')).toHaveLength(1);
  });

  it('gives the last place of a circle to one of two', async () => {
    // Ada and 18 guests make 19 people, one short of the 20 that fill the circle.
    const [ada, ben, sol, ...rest] = await people(db, 'Ada', 'Ben', 'Sol', ...Array<string>(18).fill('Guest'));
    const circle = await room(db, 'friends', [ada, ...rest]);
    const code = await codeOf(ada, circle);
    // Asking reserves no place, so both requests go through and the limit is kept when they are
    // answered.
    const asked = await Promise.all([ben, sol].map((who) => askIn(who, code)));
    const answers = await Promise.all(asked.map((request) => answerRequest(ada, request?.request_id)));
    expect(answers.sort()).toEqual(['full', 'joined']);
    const [late] = await people(db, 'Late');
    expect(await standing(late, code)).toBe('full');
    // Without this connection `add_member` would refuse with 'not_allowed', and the test would
    // never get to the full room.
    await connect(ada, late);
    expect(await refusalOf(call(ada, 'add_member', circle.id, late.id))).toBe('constellation_full');
  });
});

describe('invitations', () => {
  it('follows each state on the card in their chat', async () => {
    const [ada, ben, sol] = await people(db, 'Ada', 'Ben', 'Sol');
    const chat = await connect(ada, ben);
    const circle = await room(db, 'friends', [ada]);
    const invite = () => valueOf(ada, 'add_member', circle.id, ben.id);
    const first = await invite();
    // Inviting again while the invitation is open returns the same id; the single row found below
    // shows that no second card was sent either.
    expect(await invite()).toBe(first);
    const card = await db.query('select * from public.messages where invite_id = $1', [first]);
    expect(card.rows).toMatchObject([
      {
        constellation_id: chat,
        sender_user_id: ada.id,
        kind: 'card',
        body: 'Invitation to Evening',
        invite_kind: 'circle',
        invite_from: ada.id,
        invite_to: ben.id,
        invite_circle: circle.id,
        invite_circle_name: 'Evening',
        invite_state: 'open',
      },
    ]);
    expect(await call(ben, 'my_invitations')).toMatchObject([{ id: first, name: 'Evening', invited_by_name: 'Ada' }]);
    // Sol shares no chat with Ada, so there is nowhere for a card to go and no right to invite.
    expect(await refusalOf(call(ada, 'add_member', circle.id, sol.id))).toBe('not_allowed');
    expect(await answerInvitation(sol, first)).toBe('gone');

    expect(await answerInvitation(ben, first, false)).toBe('declined');
    expect(await cardState(ada, first)).toBe('declined');
    // A no is final for this invitation; a change of mind needs a new one, which the next call
    // gets.
    expect(await answerInvitation(ben, first)).toBe('gone');

    const second = await invite();
    // Taking an invitation back belongs to the side that sent it; Ben can only answer.
    expect(await refusalOf(call(ben, 'withdraw_invitation', second))).toBe('not_open');
    await call(ada, 'withdraw_invitation', second);
    expect([await cardState(ben, second), await answerInvitation(ben, second)]).toEqual(['withdrawn', 'withdrawn']);

    const third = await invite();
    await db.query('update private.invitations set expires_at = now() where id = $1', [third]);
    expect(await call(ben, 'my_invitations')).toEqual([]);
    expect(await call(ada, 'my_sent_invitations')).toMatchObject([
      { id: third, invitee_name: 'Ben', state: 'expired' },
    ]);
    // The items are awaited in order, so the card is read after the answer. No sweep has run here,
    // yet the card is closed by then.
    expect([await answerInvitation(ben, third), await cardState(ben, third)]).toEqual(['expired', 'closed']);

    const fourth = await invite();
    // The match covers the whole list, so the expired third invitation has made way for the
    // fourth.
    expect(await call(ada, 'my_sent_invitations')).toMatchObject([{ id: fourth, state: 'pending' }]);
    expect([await answerInvitation(ben, fourth), await answerInvitation(ben, fourth)]).toEqual(['joined', 'joined']);
    expect(await cardState(ada, fourth)).toBe('accepted');
    await call(ben, 'leave_constellation', circle.id);
    // As long as Ben is inside, his yes can be repeated; once he has left, it does not let him in
    // again.
    expect(await answerInvitation(ben, fourth)).toBe('gone');
    expect(await roomsOf(ben)).toEqual([chat]);
  });

  it('closes with the right of whoever invited', async () => {
    const [ada, ben, cleo] = await people(db, 'Ada', 'Ben', 'Cleo');
    await connect(ben, cleo);
    const circle = await room(db, 'friends', [ada, ben]);
    const setAdmin = (on: boolean) => call(ada, 'set_admin', circle.member[ben.id], on);
    const invite = async () => {
      // Ben needs the right to invite each time, since the test takes it from him in between.
      await setAdmin(true);
      return valueOf(ben, 'add_member', circle.id, cleo.id);
    };
    const demoted = await invite();
    await setAdmin(false);
    expect([await cardState(cleo, demoted), await answerInvitation(cleo, demoted)]).toEqual(['closed', 'gone']);
    // Opens the row again by hand, as if closing it had been missed. The answer has to check Ben's
    // right itself and not trust the state.
    await db.query(`update private.invitations set state = 'open', answered_at = null where id = $1`, [demoted]);
    expect(await answerInvitation(cleo, demoted)).toBe('gone');
    // An open invitation would be returned again by `add_member`, so this one goes before Ben
    // invites anew.
    await db.query('delete from private.invitations where id = $1', [demoted]);
    const left = await invite();
    await call(ben, 'leave_constellation', circle.id);
    expect([await cardState(cleo, left), await answerInvitation(cleo, left)]).toEqual(['closed', 'gone']);
  });

  it('lets somebody in at once who had asked to join', async () => {
    const [ada, sol] = await people(db, 'Ada', 'Sol');
    const circle = await room(db, 'friends', [ada]);
    await askIn(sol, await codeOf(ada, circle));
    // Null means that no invitation was made: the open request already holds Sol's consent, so she
    // is a member at once, even without a chat between the two.
    expect(await valueOf(ada, 'add_member', circle.id, sol.id)).toBeNull();
    expect(await roomsOf(sol)).toEqual([circle.id]);
    expect(await call(ada, 'join_requests_to_me')).toEqual([]);
  });

  it('makes one couple room of two when both accept at once, and closes the other invitations', async () => {
    const [ada, ben, cleo] = await people(db, 'Ada', 'Ben', 'Cleo');
    await connect(ada, ben);
    await connect(ada, cleo);
    await connect(ben, cleo);
    const [hers, his] = [await room(db, 'couple', [ada]), await room(db, 'couple', [ben])];
    // Each invites the other into their own room, and both invite Cleo, so a yes between Ada and
    // Ben has to settle four invitations and two rooms.
    const toBen = await valueOf(ada, 'add_member', hers.id, ben.id);
    const toAda = await valueOf(ben, 'add_member', his.id, ada.id);
    const toCleo = [
      await valueOf(ada, 'add_member', hers.id, cleo.id),
      await valueOf(ben, 'add_member', his.id, cleo.id),
    ];
    // Empties the messages left by the setup, so that the topics read below come from the two
    // answers alone.
    await db.query('delete from realtime.messages');
    const answers = await Promise.all([answerInvitation(ben, toBen), answerInvitation(ada, toAda)]);
    const { rows: told } = await db.query<{ topic: string }>(
      `select distinct topic from realtime.messages where event = 'rooms_changed' order by 1`,
    );
    // Only the two whose rooms changed are told; Cleo gets no message although her invitations
    // close.
    expect(told.map(({ topic }) => topic)).toEqual([ada, ben].map(({ id }) => `rooms@${id}`).sort());
    expect(answers.sort()).toEqual(['gone', 'joined']);
    // One group must remain, so whichever room loses keeps no member. `array_agg` promises no
    // order, hence the sorted comparison below.
    const { rows } = await db.query(
      `select array_agg(user_id) as people from public.memberships where room_kind = 'couple' and user_id = any ($1) group by constellation_id`,
      [[ada.id, ben.id, cleo.id]],
    );
    expect(rows).toEqual([
      { people: expect.toSatisfy((ids: string[]) => ids.sort().join() === [ada.id, ben.id].sort().join()) },
    ]);
    for (const invitation of toCleo) {
      expect([await answerInvitation(cleo, invitation), await cardState(cleo, invitation)]).toEqual(['gone', 'closed']);
    }
    expect(await call(ada, 'my_sent_invitations')).toEqual([]);
  });

  it('refuses a second partner on every road', async () => {
    const [ada, ben, sol] = await people(db, 'Ada', 'Ben', 'Sol');
    const pair = await room(db, 'couple', [ada, ben]);
    await connect(ada, sol);
    expect(await refusalOf(call(ada, 'create_constellation', 'Us', 'couple', ...ALL))).toBe('already_in_a_couple');
    expect(await refusalOf(call(ada, 'add_member', pair.id, sol.id))).toBe('already_in_a_couple');
    expect(await standing(sol, await codeOf(ben, pair))).toBe('full');
    const other = await room(db, 'couple', [sol]);
    // Asking reports the conflict as an outcome, 'in_a_couple', while creating, adding and joining
    // by code refuse with 'already_in_a_couple'.
    expect(await askIn(ada, await codeOf(sol, other))).toMatchObject({ outcome: 'in_a_couple' });
    const invitation = await valueOf(sol, 'add_member', other.id, ada.id);
    expect(await answerInvitation(ada, invitation)).toBe('already_in_a_couple');
    // The answer did not use up the invitation, so Ada could still accept it if she were free
    // later.
    expect(await cardState(ada, invitation)).toBe('open');
    const code = await codeOf(sol, other);
    expect(await refusalOf(call(ada, 'join_with_consent', code, ...ALL))).toBe('already_in_a_couple');
  });
});

describe('connections', () => {
  it('keeps one personal code a person, which nobody else can take', async () => {
    const [ada, sol] = await people(db, 'Ada', 'Sol');
    const old = await valueOf(ada, 'my_personal_code');
    expect(old).toMatch(/^[A-Z0-9]{8}$/);
    expect(await valueOf(ada, 'my_personal_code')).toBe(old);
    expect(await valueOf(ada, 'set_personal_code_counted', 'evening7')).toBe('EVENING7');
    // A code in use comes back as the value 'taken', whereas a malformed one is refused with an
    // error; callers have to handle both.
    expect(await valueOf(sol, 'set_personal_code_counted', 'EVENING7')).toBe('taken');
    expect(await refusalOf(call(sol, 'set_personal_code_counted', 'five5'))).toBe('code_format');
    // Choosing a code ends the one before it, so a person can be found by one code at a time.
    expect(await call(sol, 'peek_personal_code', old)).toEqual([]);
    expect(await call(sol, 'peek_personal_code', 'evening7')).toMatchObject([{ display_name: 'Ada', standing: 'new' }]);
    expect(await valueOf(ada, 'request_connection_counted', 'EVENING7')).toBe('self');
    expect(await valueOf(ada, 'shuffle_personal_code')).not.toBe('EVENING7');
    expect(await valueOf(sol, 'request_connection_counted', 'EVENING7')).toBeNull();
  });

  it('opens one chat, however the two find each other', async () => {
    const [ada, ben] = await people(db, 'Ada', 'Ben');
    const [hers, his] = [await valueOf(ada, 'my_personal_code'), await valueOf(ben, 'my_personal_code')];
    // Whichever request arrives second meets the first one and counts as a yes to it, so one side
    // hears 'requested', the other 'connected', and there is one chat.
    const answers = await Promise.all([
      valueOf(ada, 'request_connection_counted', his),
      valueOf(ben, 'request_connection_counted', hers),
    ]);
    expect(answers.sort()).toEqual(['connected', 'requested']);
    const [mine] = await call<{ connection_id: string; constellation_id: string; member_id: string }>(
      ada,
      'my_connections',
    );
    expect(mine).toMatchObject({ other_user: ben.id, display_name: 'Ben', status: 'accepted' });
    expect(
      await ada.ask('select user_id, share_place, share_glow from memberships where id = $1', [mine?.member_id]),
    ).toEqual([{ user_id: ada.id, share_place: false, share_glow: true }]);
    expect(await valueOf(ada, 'request_connection_member', ben.id)).toBe('already');
    await call(ben, 'remove_connection', mine?.connection_id);
    // Repeating the removal raises no error; the chat room and the connection go together.
    await call(ben, 'remove_connection', mine?.connection_id);
    expect([await roomsOf(ada), await call(ada, 'my_connections')]).toEqual([[], []]);
  });

  it('lets only the asked person answer, and repeats an answer that was lost', async () => {
    const [ada, ben, sol] = await people(db, 'Ada', 'Ben', 'Sol');
    await room(db, 'friends', [ada, ben]);
    // Asking by person instead of by code takes a shared room, which Ada has with Ben but not with
    // Sol.
    expect(await refusalOf(call(ada, 'request_connection_member', sol.id))).toBe('not_allowed');
    expect(await refusalOf(call(ada, 'request_connection_member', ada.id))).toBe('that_is_you');
    await call(ada, 'request_connection_member', ben.id);
    await call(ada, 'remove_connection', (await call(ada, 'my_connections'))[0]?.connection_id);
    expect(await call(ben, 'my_connections')).toEqual([]);
    // Clears the first request's messages, so the single event found below belongs to the second
    // one.
    await db.query('delete from realtime.messages');
    await call(ada, 'request_connection_member', ben.id);
    const heard = await db.query('select event from realtime.messages where topic = $1', [`rooms@${ben.id}`]);
    expect(heard.rows).toEqual([{ event: 'rooms_changed' }]); // his phone shows the request at once
    const [asked] = await call(ben, 'my_connections');
    expect(asked).toMatchObject({ other_user: ada.id, status: 'pending', incoming: true, constellation_id: null });
    const respond = (who: Person, accept: boolean) => valueOf(who, 'respond_connection', asked?.connection_id, accept);
    expect(await refusalOf(respond(ada, true))).toBe('not_allowed');
    expect(await refusalOf(respond(sol, true))).toBe('not_allowed');
    const chat = await respond(ben, true);
    expect(await roomsOf(ben)).toContain(chat);
    // A repeated yes returns the same chat. A late no returns null but does not end it, as the
    // check after Sol's attempt confirms.
    expect([await respond(ben, true), await respond(ben, false)]).toEqual([chat, null]);
    await call(sol, 'remove_connection', asked?.connection_id);
    expect(await roomsOf(ben)).toContain(chat);
  });

  it('withdraws what is still open, for whoever asked, and never ends a chat', async () => {
    const [ada, ben] = await people(db, 'Ada', 'Ben');
    await room(db, 'friends', [ada, ben]);
    await call(ada, 'request_connection_member', ben.id);
    const [asked] = await call(ben, 'my_connections');
    // The default is read at each call and means the pending request; the last part of the test
    // passes the accepted connection instead.
    const withdraw = (who: Person, connection = asked) => call(who, 'withdraw_connection', connection?.connection_id);
    // Ben was asked and did not ask, so his withdrawal leaves the request as it was; he would have
    // to answer or remove it.
    await withdraw(ben);
    expect(await call(ben, 'my_connections')).toEqual([asked]);
    await withdraw(ada);
    await withdraw(ada);
    expect(await call(ben, 'my_connections')).toEqual([]);

    await connect(ada, ben);
    const connected = await call(ada, 'my_connections');
    // Withdrawing stops at an accepted connection, even for the one who asked.
    await withdraw(ada, connected[0]);
    expect(await call(ada, 'my_connections')).toEqual(connected);
  });
});

it('closes what is pending between two when one blocks the other, and hides the block', async () => {
  const [ada, ben, cleo] = await people(db, 'Ada', 'Ben', 'Cleo');
  const shared = await room(db, 'friends', [ada, ben, cleo]);
  const [hers, family] = [await room(db, 'friends', [ada]), await room(db, 'family', [ada])];
  const code = await codeOf(ada, hers);
  const [fromBen, fromCleo] = [await askIn(ben, code), await askIn(cleo, code)];
  const invitation = await valueOf(ada, 'add_member', family.id, ben.id);
  await call(ben, 'request_connection_member', ada.id);
  // Both watch Ada's membership in the shared room, so the test can tell apart what the block
  // removes from what it must leave.
  await db.query('insert into public.movement_watches (subject_member_id, watcher_id) values ($1, $2), ($3, $4)', [
    shared.member[ada.id],
    ben.id,
    shared.member[ada.id],
    cleo.id,
  ]);
  await ada.ask('insert into blocks (blocker_id, blocked_id) values ($1, $2)', [ada.id, ben.id]);

  // Cleo's request stays: the block reaches only what lies between Ada and Ben.
  expect(await call(ada, 'join_requests_to_me')).toMatchObject([{ id: fromCleo?.request_id }]);
  expect(await answerRequest(ada, fromBen?.request_id)).toBe('gone');
  expect([await call(ben, 'my_invitations'), await answerInvitation(ben, invitation)]).toEqual([[], 'gone']);
  expect([await call(ada, 'my_connections'), await call(ben, 'my_connections')]).toEqual([[], []]);
  // Reads the whole table, so this holds only while no other test leaves a watch in the shared
  // database.
  expect((await db.query('select watcher_id from public.movement_watches')).rows).toEqual([{ watcher_id: cleo.id }]);
  // The block does not put Ben out of the room that the three share.
  expect(await roomsOf(ben)).toEqual([shared.id]);

  // From here on Ben gets the answers of an ordinary day: Ada's codes look unknown, and a new
  // request says 'requested'. An error of its own would give the block away.
  expect(await standing(ben, code)).toBeNull();
  expect(await call(ben, 'peek_personal_code', await valueOf(ada, 'my_personal_code'))).toEqual([]);
  expect(await valueOf(ben, 'request_connection_member', ada.id)).toBe('requested');
  expect(await refusalOf(call(ada, 'add_member', hers.id, ben.id))).toBe('not_allowed');
  // With the block lifted, the request Ben sent meanwhile does not turn up afterwards.
  await ada.ask('delete from blocks where blocked_id = $1', [ben.id]);
  expect(await call(ada, 'my_connections')).toEqual([]);
});

it('lets one block another who is just accepting an invitation', async () => {
  // The test needs a second connection that can wait while the transaction holds its locks; on any
  // other kind of database it ends here without checking anything.
  if (db.kind !== 'server') return; // takes two connections
  const [ada, ben] = await people(db, 'Ada', 'Ben');
  await room(db, 'friends', [ada, ben]);
  const circle = await room(db, 'friends', [ada]);
  const invitation = await valueOf(ada, 'add_member', circle.id, ben.id);
  await askIn(ben, await codeOf(ada, circle));
  let block: Promise<unknown> = Promise.resolve();
  await db.transaction(async (tx) => {
    // the steps of an answer, so that there is time between them
    await tx.query('select private.hold_room($1, array[$2::uuid])', [circle.id, ben.id]);
    await tx.query('select from private.invitations where id = $1 for update', [invitation]);
    // Not awaited on purpose: the insert may have to wait for locks held by this transaction, and
    // waiting for it here would then stop both. `refusalOf` also catches a rejection, so none is
    // left unhandled.
    block = refusalOf(ada.ask('insert into blocks (blocker_id, blocked_id) values ($1, $2)', [ada.id, ben.id]));
    // Gives the block time to reach the locks before the last step; without the pause the two
    // might never overlap.
    await pause(100);
    await tx.query('select private.let_in($1, $2, true, true, true, true)', [circle.id, ben.id]);
  });
  // Null means the block went through once the transaction was over, with neither a deadlock nor
  // another error.
  expect(await block).toBeNull();
});

it('tidies up only what is over, and closes its cards', async () => {
  const [ada, ben, sol] = await people(db, 'Ada', 'Ben', 'Sol');
  await connect(ada, ben);
  const circle = await room(db, 'friends', [ada]);
  const code = await codeOf(ada, circle);
  const asked = await askIn(sol, code);
  const invitation = await valueOf(ada, 'add_member', circle.id, ben.id);
  const sweep = () => db.query('select private.sweep_people(), private.sweep_invitations()');
  // The first run finds nothing that is over, so the request and the invitation must come through
  // unchanged.
  await sweep();
  expect([await standing(sol, code), await cardState(ben, invitation)]).toEqual(['asked', 'open']);
  await db.query('update private.join_requests set expires_at = now() where id = $1', [asked?.request_id]);
  await db.query('update private.invitations set expires_at = now() where id = $1', [invitation]);
  await sweep();
  expect(await cardState(ben, invitation)).toBe('closed');
  // The sweep closes the card but keeps the row, so a late answer still hears 'expired' and both
  // lists can show what became of it.
  expect(await answerInvitation(ben, invitation)).toBe('expired');
  expect(await call(ada, 'my_sent_invitations')).toMatchObject([{ id: invitation, state: 'expired' }]);
  expect(await call(sol, 'my_join_requests')).toMatchObject([{ state: 'expired' }]);
});
