/*
 * Checks which calls reach the widget and in what order, using a fake that records them and can be
 * told to fail. The writer's methods return before their work is done, so each test lets it settle
 * before it looks. A second writer on the same fake plays the next start of the app.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { fakeWidget } from '@/platform/background/widget.fake';
import type { WidgetSnapshot } from './snapshot';
import { createWidgetWriter } from './widgetWriter';

// Failures are provoked on purpose here, so console errors are kept quiet.
beforeEach(() => void vi.spyOn(console, 'error').mockReturnValue());
afterEach(() => void vi.restoreAllMocks());

const settle = () => new Promise((resolve) => setTimeout(resolve, 5));
const snapshotOf = (constellation: string) => ({ constellation }) as WidgetSnapshot;

it('writes equal snapshots once, and again after a failure or a clearing', async () => {
  const widget = fakeWidget();
  const { writeWidgets, clearWidgets } = createWidgetWriter(widget.module);
  const write = () => writeWidgets(snapshotOf('Family'));
  widget.answers.write = () => Promise.reject(new Error('no room'));
  write();
  await settle();
  widget.answers.write = () => {};
  // The failed write forgot its text, so the first of these goes through and the second is skipped
  // as equal. Clearing forgets it again, so the last is written: five requests, four calls.
  for (const act of [write, write, clearWidgets, write]) act();
  await settle();
  expect(widget.calls.map(({ method }) => method)).toEqual(['write', 'write', 'clear', 'write']);
});

/** A widget that could not be cleared when somebody left, and would be now. */
async function uncleared() {
  const widget = fakeWidget();
  widget.answers.clear = () => {
    throw new Error('asleep');
  };
  createWidgetWriter(widget.module).clearWidgets();
  await settle();
  widget.answers.clear = () => {};
  return widget;
}

it('clears at the next start what it could not clear when somebody left', async () => {
  const widget = await uncleared();
  // The first start finds the note and clears; the second finds none. With the failed attempt
  // before them that makes two calls.
  for (let start = 0; start < 2; start++) {
    createWidgetWriter(widget.module).clearLeft();
    await settle();
  }
  expect(widget.calls).toHaveLength(2);
});

it('leaves what the next person has there by then', async () => {
  const widget = await uncleared();
  const { writeWidgets, clearLeft } = createWidgetWriter(widget.module);
  // Queued ahead of `clearLeft`, this write removes the note, so the clearing finds nothing to do.
  writeWidgets(snapshotOf('Choir'));
  clearLeft();
  await settle();
  expect(widget.calls.map(({ method }) => method)).toEqual(['clear', 'write']);
});
