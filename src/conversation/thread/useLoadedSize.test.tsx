/*
 * Presses a text in place of a picture that loads, then draws the chat anew for another owner and
 * for the first one again, to see whose size comes back.
 */
import { Text } from 'react-native';
import { afterEach, expect, it } from 'vitest';
import { page } from 'vitest/browser';
import { setOwner } from '@/backend/data/owner';
import { readCachedList } from '@/rooms/cache/messageCache';
import { show } from '@/testing/stage';
import { useLoadedSize, useSizesRead } from './useLoadedSize';

let release = () => {};
// The arrow looks up `release` when it runs, so it takes down the latest drawing.
afterEach(() => release());

function Photo() {
  const [size, onLoad] = useLoadedSize('message');
  return (
    <Text onPress={() => onLoad({ width: 30, height: 40 })}>{size ? `${size.width} × ${size.height}` : 'unknown'}</Text>
  );
}
const Chat = () => useSizesRead() && <Photo />;

it('knows how high a picture is before it has loaded again, also after a restart, and tells nobody else', async () => {
  setOwner('ada');
  release = show(<Chat />);
  await page.getByText('unknown').click();
  // Saving waits on a timer after the load, so the cache is polled.
  await expect.poll(() => readCachedList('ada', 'photo sizes')).toEqual([['message', 30, 40]]);
  for (const [owner, words] of [
    ['noor', 'unknown'],
    ['ada', '30 × 40'],
  ] as const) {
    release();
    setOwner(owner);
    release = show(<Chat />);
    await expect.element(page.getByText(words)).toBeVisible();
  }
  setOwner(null);
});
