/*
 * Checks the rules for plans as tables of input and outcome, seen by the user 'noor' at one fixed
 * moment. Plans are placed by their minutes from `now`, which lets a row hit the ten minutes of
 * lateness exactly. Actions are joined into one string, so their order is checked along with them.
 */
import { expect, it } from 'vitest';
import type { CallPlan } from '../callPlan';
import { asShown, canPlanAnother, type PlanAction, planButtonRows, planCardView } from './planRules';

const MINUTE = 60_000;
const WEEK = 10_080;
const now = Date.parse('2027-03-05T12:00:00Z');

/**
 * The cast lets a plan go without the fields that these rules don't read. Its creator is 'ada'
 * unless `fields` says otherwise, so 'noor' gets no 'cancel' by default.
 */
const plan = (status: CallPlan['status'], minutes = 60, fields: Partial<CallPlan> = {}) =>
  ({ status, startsAt: new Date(now + minutes * MINUTE), createdBy: 'ada', turnOf: null, ...fields }) as CallPlan;

// At -9.99 minutes a call is 599,400 ms late and can still be joined; at -10 it is 600,000 ms
// late, which is no longer below the limit.
it.each<[string, CallPlan, string | null, string]>([
  ['my turn', plan('proposed', 60, { turnOf: 'noor' }), null, 'accept counter decline'],
  ['another one’s turn', plan('proposed', 60, { turnOf: 'sam' }), 'Waiting for Sam', ''],
  ['nobody’s turn yet', plan('proposed', 60, { createdBy: 'noor' }), 'Waiting for an answer', 'cancel'],
  ['ahead, and mine', plan('accepted', 1, { createdBy: 'noor' }), null, 'open cancel'],
  ['ahead', plan('accepted', 1), null, 'open'],
  ['just beginning', plan('accepted', 0, { createdBy: 'noor' }), 'Starting now', 'join'],
  ['late', plan('accepted', -9.99), 'Starting now', 'join'],
  ['too late', plan('accepted', -10), 'Over', ''],
  ['declined', plan('declined'), 'Declined', ''],
  ['expired', plan('expired'), 'No answer', ''],
  ['cancelled', plan('cancelled'), 'Cancelled', ''],
  ['ended', plan('ended'), 'Called off', ''],
])('shows a plan that is %s', (_, shown, status, actions) => {
  const view = planCardView(shown, 'noor', { now, isAdmin: false, nameOf: () => 'Sam' });
  expect([view.status, view.actions.join(' ')]).toEqual([status, actions]);
});

// Signed out, `me` is null and so is this plan's `turnOf`. Were the two compared without a check
// for null, nobody would be asked to accept.
it('lets an admin cancel what others planned, and nobody who is signed out', () => {
  const viewing = { now, nameOf: () => '' };
  expect(planCardView(plan('accepted'), 'noor', { ...viewing, isAdmin: true }).actions).toEqual(['open', 'cancel']);
  expect(planCardView(plan('proposed'), null, { ...viewing, isAdmin: false }).actions).toEqual([]);
});

it.each([
  ['accept counter decline', 'accept decline / counter'],
  ['open cancel', 'open cancel'],
  ['join', 'join'],
  ['', ''],
])('lays out %s', (actions, rows) => {
  const wanted = actions.split(' ').filter(Boolean) as PlanAction[];
  expect(
    planButtonRows(wanted)
      .map((row) => row.join(' '))
      .join(' / '),
  ).toBe(rows);
});

// Eight days late is 11,520 minutes: one whole week fits in, one more is added, and -11,520 +
// 20,160 gives 8,640, or six days ahead.
it.each([
  [true, -9.99, -9.99],
  [true, -10, WEEK - 10],
  [true, -8 * 1_440, 6 * 1_440],
  [false, -10, -10],
])('shows a plan (weekly: %s) of %s minutes from now at %s', (weekly, starts, shown) => {
  const { startsAt } = asShown(plan('accepted', starts, { weekly }), now);
  expect((startsAt.getTime() - now) / MINUTE).toBeCloseTo(shown);
});

it('makes room for another plan once the last one is out of reach', () => {
  expect(canPlanAnother([], now)).toBe(true);
  expect(canPlanAnother([plan('proposed', -9)], now)).toBe(false);
  expect(canPlanAnother([plan('accepted', -10), plan('declined'), plan('cancelled')], now)).toBe(true);
});
