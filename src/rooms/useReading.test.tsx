/*
 * Checks that `useReading` recovers by itself: a read that failed offline is repeated when the
 * browser tells that it is online, without the screen being left.
 */
import { Text } from 'react-native';
import { afterEach, expect, it, vi } from 'vitest';
import { page } from 'vitest/browser';
import { show } from '@/testing/stage';
import { useReading } from './useReading';

afterEach(() => vi.restoreAllMocks());

/**
 * Looks at the network on every call, so the same function fails first and succeeds later.
 */
async function read() {
  if (!navigator.onLine) throw new Error('nobody there');
  return 'Found';
}

function Shown() {
  const { answer, error } = useReading(read, 'test.read');
  return <Text>{answer ?? (error ? 'Failed' : 'Reading')}</Text>;
}

it('reads what it has missed as soon as the phone is back online', async () => {
  vi.spyOn(console, 'error').mockReturnValue();
  vi.spyOn(globalThis, 'fetch').mockResolvedValue(new Response()); // the backend is there
  const onLine = vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(false);
  dispatchEvent(new Event('offline')); // for whoever watches the network already
  const release = show(<Shown />);
  await expect.element(page.getByText('Failed')).toBeVisible();
  // Has to come before the event, or the read that it sets off would still find the phone offline
  // and fail again.
  onLine.mockRestore();
  dispatchEvent(new Event('online'));
  await expect.element(page.getByText('Found')).toBeVisible();
  release();
});
