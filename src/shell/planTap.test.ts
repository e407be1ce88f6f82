/*
 * Checks when a tapped call plan is joined, for whom, and which screen opens when it is not. phone
 * builds a plan tap on fake parts and records what it opens. tap and holds may come in either
 * order, since the plan is read only once a user and its room are both there. Nothing returns the
 * promise of the joining, so the tests wait with settled before they look.
 */
import { expect, it, vi } from 'vitest';
import type { CallPlan } from '@/calls/callPlan';
import { createPlanTap } from './planTap';

const PLAN = { id: 'plan', kind: 'video', status: 'accepted' } as CallPlan;
/**
 * A timer runs after the promise callbacks that are pending, and the fakes use no timers, so
 * reading, joining and opening are over by then.
 */
const settled = () => new Promise((done) => void setTimeout(done));

/**
 * The defaults are the case that goes well; an Error in place of a plan makes reading it fail.
 */
function phone(plan: CallPlan | null | Error = PLAN, answer: 'ringing' | 'failed' | 'dark' = 'ringing') {
  const opened: unknown[] = [];
  const joinPlan = vi.fn<(plan: CallPlan) => Promise<typeof answer>>(async () => answer);
  const planById = vi.fn<(roomId: string, planId: string) => Promise<CallPlan | null>>(async () => {
    if (plan instanceof Error) throw plan;
    return plan;
  });
  const { tap, follow } = createPlanTap({ planById, open: (screen) => opened.push(screen) });
  const holds = (userId: string | null, ...roomIds: string[]) => follow({ userId, roomIds, joinPlan });
  return { tap, holds, opened, joinPlan, planById };
}

const thread = { pathname: '/thread/[id]', params: { id: 'room' } };
const watch = { pathname: '/watch/[id]', params: { id: 'room' } };

it('joins the plan that was tapped last, once its room is there', async () => {
  const { tap, holds, opened, joinPlan, planById } = phone();
  tap({ roomId: 'gone', planId: 'first' });
  tap({ roomId: 'room', planId: 'plan' });
  holds('ada');
  holds('ada', 'other');
  expect(planById).not.toHaveBeenCalled();
  // Both rooms are known now, yet only the second plan is read, because its tap took the place of
  // the first.
  holds('ada', 'gone', 'room');
  // The tap was cleared before joining began, so being told the same again does not join twice.
  holds('ada', 'gone', 'room');
  await settled();
  expect(planById.mock.calls).toEqual([['room', 'plan']]);
  expect(joinPlan.mock.calls).toEqual([[PLAN]]);
  // A call that rings opens its screen through the call provider, so nothing may open from here.
  expect(opened).toEqual([]);
});

// Only watching has a screen of its own here; whatever else keeps a call from ringing leads to the
// thread of the room.
it.each([
  ['an evening of watching', { ...PLAN, kind: 'watch' } as CallPlan, 'ringing', watch],
  ['a plan that is gone', null, 'ringing', thread],
  ['a plan that was cancelled', { ...PLAN, status: 'cancelled' } as CallPlan, 'ringing', thread],
  ['a plan that can not be read', new Error('no network'), 'ringing', thread],
  ['a call that fails', PLAN, 'failed', thread],
  ['a call to somebody who has gone dark', PLAN, 'dark', thread],
] as const)('opens a screen for %s', async (_what, plan, answer, screen) => {
  const { tap, holds, opened } = phone(plan, answer);
  holds('ada', 'room');
  tap({ roomId: 'room', planId: 'plan' });
  await settled();
  expect(opened).toEqual([screen]);
});

// A waiting tap belongs to the first user it meets, and another user or nobody drops it. With ada,
// null, ada it is gone at null, so her return finds nothing.
it.each([
  ['the next one', ['ada', 'noor']],
  ['the next one after a sign-out', ['ada', null, 'noor']],
  ['whoever signs in first', [null, 'noor']],
  ['the same one after a sign-out', ['ada', null, 'ada']],
])('leaves a tap that waited to nobody else: not to %s', async (_who, users) => {
  const { tap, holds, planById } = phone();
  holds(users[0] ?? null);
  tap({ roomId: 'room', planId: 'plan' });
  for (const user of users) holds(user);
  // The room appears only now, so a tap that had wrongly been kept would read its plan here.
  holds(users.at(-1) ?? null, 'room');
  await settled();
  expect(planById).not.toHaveBeenCalled();
});

it('does not join for the next one while the plan is being read', async () => {
  const { tap, holds, opened, joinPlan } = phone();
  holds('ada', 'room');
  tap({ roomId: 'room', planId: 'plan' });
  // The plan has been asked for but its answer is not handled yet. By then noor is signed in, so
  // neither the call nor the thread opens.
  holds('noor', 'room');
  await settled();
  expect([joinPlan.mock.calls, opened]).toEqual([[], []]);
});
