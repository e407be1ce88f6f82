/*
 * Draws a small screen in a browser and takes the network away and back, to see that the online
 * state and the failure sentence both follow. `navigator.onLine` is mocked before the window's
 * events are sent by hand, and a mocked `fetch` plays the backend.
 */
import { Button, Text } from 'react-native';
import { afterEach, expect, it, vi } from 'vitest';
import { page } from 'vitest/browser';
import { show } from '@/testing/stage';
import { humanError } from './humanError';
import { useOnline } from './online';
import { useFailure } from './useFailure';

afterEach(() => vi.restoreAllMocks());

function State() {
  const online = useOnline();
  const [failure, setFailure] = useFailure();
  // `fetch` rejects with a `TypeError` when no answer comes, so the sentence is made as for a lost
  // request.
  const fail = () => setFailure(humanError(new TypeError('Failed to fetch'), 'Not saved.'));
  return (
    <>
      <Text>Online: {String(online)}</Text>
      <Button title="Save" onPress={fail} />
      <Text>{failure}</Text>
    </>
  );
}

it('draws a screen anew when the phone loses its network and finds it again, and takes back that it had none', async () => {
  vi.spyOn(globalThis, 'fetch').mockResolvedValue(new Response()); // the backend is there
  const release = show(<State />);
  await expect.element(page.getByText('Online: true')).toBeVisible();
  const onLine = vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(false);
  dispatchEvent(new Event('offline'));
  await expect.element(page.getByText('Online: false')).toBeVisible();
  await page.getByRole('button', { name: 'Save' }).click();
  await expect.element(page.getByText(/^You're offline/)).toBeVisible();
  // Must come before the event, so that a listener which reads the property finds the phone
  // online.
  onLine.mockRestore();
  dispatchEvent(new Event('online'));
  await expect.element(page.getByText('Online: true')).toBeVisible();
  await expect.element(page.getByText(/^You're offline/)).not.toBeInTheDocument();
  release();
});
