import { Text } from 'react-native';
import { afterEach, expect, it, vi } from 'vitest';
import { page } from 'vitest/browser';
import { show } from '@/testing/stage';
import { useOnline } from './online';

afterEach(() => vi.restoreAllMocks());

const State = () => <Text>Online: {String(useOnline())}</Text>;

it('draws a screen anew when the phone loses its network and finds it again', async () => {
  vi.spyOn(globalThis, 'fetch').mockResolvedValue(new Response()); // the backend is there
  const release = show(<State />);
  await expect.element(page.getByText('Online: true')).toBeVisible();
  const onLine = vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(false);
  dispatchEvent(new Event('offline'));
  await expect.element(page.getByText('Online: false')).toBeVisible();
  onLine.mockRestore();
  dispatchEvent(new Event('online'));
  await expect.element(page.getByText('Online: true')).toBeVisible();
  release();
});
