/*
 * Presses Escape to check in which order the back listeners are asked, and that an open dialog
 * keeps the press from them.
 */
import { expect, it } from 'vitest';
import { userEvent } from 'vitest/browser';
import { dialogs } from '../screen/dialogs';
import { onHardwareBack } from './hardwareBack';

it('asks the newest listener first, until one keeps the press', async () => {
  const heard: string[] = [];
  // push returns the new length, so the comparison is true and the answer is just what keeps says.
  const listen = (name: string, keeps: boolean) => onHardwareBack(() => heard.push(name) > 0 && keeps);
  const releases = [listen('screen', true), listen('panel', true), listen('field', false)];
  await userEvent.keyboard('{Escape}');
  expect(heard).toEqual(['field', 'panel']);
  releases[1]?.();
  await userEvent.keyboard('{Escape}');
  expect(heard).toEqual(['field', 'panel', 'field', 'screen']);
  // The panel is released a second time here, which does nothing as its entry is already gone.
  for (const release of releases) release();
});

it('leaves the press that closes a dialog to the dialog', async () => {
  let presses = 0;
  // Would count and keep the press if it were asked.
  const release = onHardwareBack(() => ++presses > 0);
  const answer = dialogs.tell({ title: 'Hello' });
  await userEvent.keyboard('{Escape}');
  await answer;
  expect(presses).toBe(0);
  release();
});
