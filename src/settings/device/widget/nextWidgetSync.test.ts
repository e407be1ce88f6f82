/*
 * Runs the widget's decision through a table, one row for each situation: the state before, what
 * differs from the base input, and the action and state expected. The function keeps nothing
 * between calls, so the rows need no order and no setup.
 */
import { expect, it } from 'vitest';
import { nextWidgetSync, type WidgetSyncInput, type WidgetSyncState } from './nextWidgetSync';

/**
 * Ada is settled in circle one, with no reading yet; a row overrides only the fields it is about.
 */
const input: WidgetSyncInput = { settled: true, userId: 'ada', roomId: 'one', ledger: null };
const unknown: WidgetSyncState = { kind: 'unknown' };
const cleared: WidgetSyncState = { kind: 'cleared' };
const waiting = (roomId = 'one'): WidgetSyncState => ({ kind: 'waiting', roomId });
/**
 * The defaults match the base input, so `written()` stands for a picture of the right person and
 * circle.
 */
const written = (readAt = 1, userId = 'ada', roomId = 'one'): WidgetSyncState => {
  return { kind: 'written', userId, roomId, readAt };
};

// In "only the former one was read", the state and the ledger both name circle two while the input
// keeps circle one. The ids differ, so nothing is written, and the wait moves on to circle one.
it.each<[string, WidgetSyncState, Partial<WidgetSyncInput>, string, WidgetSyncState]>([
  ['it is not known who is there', written(), { settled: false, userId: null }, 'nothing', written()],
  ['nobody is there at the start', unknown, { userId: null }, 'clear', cleared],
  ['the person has left', written(), { userId: null }, 'clear', cleared],
  ['they left before', cleared, { userId: null }, 'nothing', cleared],
  ['they have no circle', waiting(), { roomId: null }, 'clear', cleared],
  ['the circle has been read', waiting(), { ledger: { roomId: 'one', readAt: 2 } }, 'write', written(2)],
  ['it has been read again', written(), { ledger: { roomId: 'one', readAt: 2 } }, 'write', written(2)],
  ['it is being read again', written(), {}, 'nothing', written()],
  ['it is read for the first time', unknown, {}, 'nothing', waiting()],
  ['another circle is first', written(), { roomId: 'two' }, 'clear', waiting('two')],
  ['only the former one was read', waiting('two'), { ledger: { roomId: 'two', readAt: 2 } }, 'nothing', waiting()],
  ['somebody else of the circle is there', written(1, 'noor'), {}, 'clear', waiting()],
])('when %s', (_when, state, given, action, next) => {
  expect(nextWidgetSync(state, { ...input, ...given })).toEqual({ action, state: next });
});
