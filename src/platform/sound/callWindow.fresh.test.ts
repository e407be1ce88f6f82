/*
 * Takes the fake call module through its whole life: absent, installed, read, sending events,
 * removed. Its answers are changed after it was found, so the test also shows that a found module
 * follows later changes.
 */
import { expect, it, vi } from 'vitest';
import { findCallWindow } from './callWindow';
import { fakeCallWindow } from './callWindow.fake';

vi.mock('../device/nativeModule', () => import('../device/nativeModule.web'));

it('is absent until a module stands in, which answers, notes and sends as scripted', () => {
  expect(findCallWindow()).toBeNull();
  const fake = fakeCallWindow();
  const remove = fake.install();
  const found = findCallWindow();
  fake.answers.bluetoothAudio = () => 'Buds';
  delete fake.answers.isOnScreen;
  expect(found?.bluetoothAudio?.()).toBe('Buds');
  expect(found?.isOnScreen).toBeUndefined();
  // One entry only: reading `isOnScreen` without calling it notes nothing.
  expect(fake.calls).toEqual([{ method: 'bluetoothAudio', args: [] }]);

  const heard = vi.fn<(event: unknown) => void>();
  const subscription = found?.addListener('onAction', heard);
  fake.send('onAction', { action: 'hangup' });
  subscription?.remove();
  // Sent after the listener was removed; one that stayed would count two calls.
  fake.send('onAction', { action: 'camera' });
  expect(heard).toHaveBeenCalledExactlyOnceWith({ action: 'hangup' });
  remove();
  expect(findCallWindow()).toBeNull();
});
