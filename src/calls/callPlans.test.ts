/*
 * Takes call plans through their life with two people on a test backend: proposing, countering,
 * accepting, calling off and listing. Each person calls the functions of callPlans as themselves,
 * so one side's step is checked through what the other side reads.
 */
import { expect } from 'vitest';
import { withPeople } from '@/testing/people';

const it = withPeople(['Ada', 'Noor'], async () => ({
  ...(await import('./callPlans')),
  ...(await import('@/rooms/roomsData')),
}));

/**
 * Counted from the moment of the call; a negative number lies in the past.
 */
const inMinutes = (minutes: number) => new Date(Date.now() + minutes * 60_000);
const consent = { place: false, glow: false, activity: false, battery: false };

it('plans a call with somebody, who answers, and lists it for both', async ({ backend, ada, noor }) => {
  const { id: roomId } = await ada.createRoom('Us', 'couple', consent);
  await backend.db.query('select private.enter_room($1, $2, true, true, true, true)', [roomId, noor.id]);
  const wish = { roomId, kind: 'video', ringEveryone: true, weekly: false, invitees: [] } as const;
  const plan = await ada.schedule({ ...wish, startsAt: inMinutes(60), invitees: [] });
  expect(plan).toMatchObject({ roomId, createdBy: ada.id, kind: 'video', status: 'proposed', turnOf: noor.id });
  // Only accepted plans are upcoming, and this one still waits for Noor.
  expect(await noor.upcoming()).toEqual([]);
  // the same again, as after a lost answer
  expect(await ada.schedule({ ...wish, id: plan.id, startsAt: plan.startsAt, invitees: [] })).toEqual(plan);
  expect(await noor.roomPlans(roomId)).toEqual([plan]);

  // A counter moves the start and passes the turn back, so that now Ada is the one who can accept.
  const later = inMinutes(90);
  await noor.answerPlan(plan.id, 'counter', later);
  expect(await ada.planById(roomId, plan.id)).toMatchObject({ startsAt: later, turnOf: ada.id, proposedBy: noor.id });
  expect(await ada.answerPlan(plan.id, 'accept')).toBe('accepted');
  expect(await noor.upcoming()).toEqual([
    { ...plan, startsAt: later, status: 'accepted', turnOf: null, proposedBy: noor.id },
  ]);

  // Once the plan is called off, a late "accept" gets 'ended' and doesn't bring it back.
  await ada.cancelScheduled(plan.id);
  expect(await noor.answerPlan(plan.id, 'accept')).toBe('ended');
  expect(await ada.upcoming()).toEqual([]);
});

it('lists a weekly call with its next start, in the order in which calls come', async ({ backend, ada }) => {
  const { id: roomId } = await ada.createRoom('Home', 'friends', consent);
  const wish = { roomId, kind: 'audio', ringEveryone: false, invitees: [] as string[] } as const;
  const weekly = await ada.schedule({ ...wish, startsAt: inMinutes(5), weekly: true, invitees: [] });
  const once = await ada.schedule({ ...wish, startsAt: inMinutes(30), weekly: false, invitees: [] });
  const past = await ada.schedule({ ...wish, startsAt: inMinutes(30), weekly: false, invitees: [] });
  // Starts are moved in the database after planning. The list reaches back one hour, so the single
  // call of 61 minutes ago drops out, while the weekly one stays whatever its stored start is.
  const move = 'update scheduled_calls set starts_at = $2 where id = $1';
  await backend.db.query(move, [weekly.id, inMinutes(-20).toISOString()]);
  await backend.db.query(move, [past.id, inMinutes(-61).toISOString()]);
  const found = await ada.upcoming();
  // By its stored start, 20 minutes ago, the weekly call would come first. Shown with its next
  // start it is about 10,060 minutes away, beyond the 8,640 of six days asked for below, and so
  // sorts after the call in 30 minutes.
  expect(found.map(({ id }) => id)).toEqual([once.id, weekly.id]);
  expect(found[1]?.startsAt.getTime()).toBeGreaterThan(inMinutes(6 * 1_440).getTime());
});
