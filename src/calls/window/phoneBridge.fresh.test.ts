/*
 * Checks that a bridge which stays in place across two calls does not carry the first one's start
 * time into the second.
 */
import { expect, it, vi } from 'vitest';
import { fakeCallWindow } from '@/platform/sound/callWindow.fake';
import { fakeCalls, fakeCallState } from '../calls.fake';
import { createPhoneBridge } from './phoneBridge';

vi.mock('@/platform/device/nativeModule', () => import('@/platform/device/nativeModule.web'));
vi.mock('@/backend/client/supabase', () => ({ supabase: {} }));

it('begins the clock anew when a call has moved into its circle', () => {
  vi.useFakeTimers({ now: 1_000_000 });
  const phone = fakeCallWindow();
  const remove = phone.install();
  const calls = fakeCalls();
  const bridge = createPhoneBridge(calls);
  const end = bridge.start();
  bridge.show({ isInWindow: false, isCallShown: true, colour: undefined, clockColour: '', pageColour: '' });
  calls.state.set(fakeCallState({ seconds: 60 }));
  calls.state.set(fakeCallState({ phase: 'idle', everConnected: false, seconds: 0 }));
  calls.state.set(fakeCallState({ seconds: 0 }));
  const shown = phone.calls.filter(({ method }) => method === 'startCall');
  // The clock stands at 1,000,000 ms. A call of 60 seconds began at 940,000, the state that never
  // connected resets this to 0, and the next call begins at the present time.
  expect(shown.map(({ args }) => args[2])).toEqual([940_000, 0, 1_000_000]);
  end();
  remove();
  vi.useRealTimers();
});
