/*
 * Runs `useGoTo` in a real router, with '/couples' as a stack of its own and '/us' as a tab that
 * shows the same room. `Layout` hands the function out through `go`; the tests tap their way
 * through addresses, then check the screen in front and what lies beneath.
 */
import { router, Stack, useLocalSearchParams, usePathname } from 'expo-router';
import { Tabs } from 'expo-router/js-tabs';
import { useEffect } from 'react';
import { Button, Text, View } from 'react-native';
import { afterEach, expect, it } from 'vitest';
import { page } from 'vitest/browser';
import { showRoutes } from '@/testing/stage';
import { useGoTo } from './useGoTo';

let go: ReturnType<typeof useGoTo>;
let release = () => {};
afterEach(() => release());

const stack = { headerShown: false, animation: 'none' } as const;

function Layout() {
  const goTo = useGoTo();
  useEffect(() => void (go = goTo), [goTo]);
  return (
    <View style={{ flex: 1 }}>
      <Text>In front: {usePathname()}</Text>
      <Stack screenOptions={stack} />
    </View>
  );
}

const Blank = () => null;
const Room = () => <Text>Room at {useLocalSearchParams().place}</Text>;
const isInFront = (path: string) => expect.element(page.getByText(`In front: ${path}`, { exact: true })).toBeVisible();

async function start(path: '/sky' | '/us') {
  // The tabs keep no way back of their own, so `canGoBack` is false once only the shell is left.
  release = showRoutes({
    './_layout.tsx': Layout,
    './index.tsx': () => <Button title="Begin" onPress={() => router.replace(path)} />,
    './(shell)/_layout.tsx': () => <Tabs backBehavior="none" />,
    './(shell)/sky.tsx': Blank,
    './(shell)/us.tsx': Room,
    './thread/[id].tsx': Blank,
    './couples/_layout.tsx': () => <Stack screenOptions={stack} />,
    './couples/index.tsx': Room,
    './couples/secret.tsx': Blank,
  });
  await page.getByRole('button', { name: 'Begin' }).click();
  await isInFront(path);
}

// In the second row each tap first lifts the older copy out from beneath: sky, couples, thread
// becomes sky, thread, couples. In the third, only the room leaves the inner stack, and 'secret'
// stays where it was.
it.each<[tapped: string[], backTo: string[]]>([
  [
    ['/couples?place=chat', '/couples?place=chat', '/couples?place=games'],
    ['/couples', '/sky'],
  ],
  [
    ['/couples?place=chat', '/thread/7', '/couples?place=watch', '/thread/7', '/couples?place=games'],
    ['/couples', '/thread/7', '/sky'],
  ],
  [
    ['/couples?place=chat', '/couples/secret', '/thread/7', '/thread/8', '/couples?place=games'],
    ['/couples', '/thread/8', '/thread/7', '/couples/secret', '/sky'],
  ],
  [
    ['/couples?place=chat', '/couples/secret', '/couples?place=games'],
    ['/couples', '/couples/secret', '/sky'],
  ],
])('opens each screen once, however often it is asked for: %j', async (tapped, backTo) => {
  await start('/sky');
  for (const to of tapped) {
    go(to);
    // The printed path has no query, so it is cut off here too.
    await isInFront(to.replace(/\?.*/, ''));
  }
  // If the last tap leaves the path as it was, the wait above passes at once; only this text
  // proves that the new `place` has arrived.
  await expect.element(page.getByText('Room at games')).toBeVisible();
  for (const [i, path] of backTo.entries()) {
    if (i > 0) router.back();
    await isInFront(path);
  }
  expect(router.canGoBack()).toBe(false);
});

it('stays in the tab that is the room', async () => {
  await start('/us');
  // The room is already in front as a tab, so only its parameters may change and the address must
  // stay '/us'.
  go({ pathname: '/couples', params: { place: 'watch' } });
  await expect.element(page.getByText('Room at watch')).toBeVisible();
  expect(location.pathname).toBe('/us');
});
