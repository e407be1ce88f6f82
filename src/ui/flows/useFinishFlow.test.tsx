/*
 * Runs `useFinishFlow` in a real router with a small set of routes. Components inside the tree
 * hand their function out through `end`; `walk` opens the screens, a test calls `end`, and going
 * back then shows what is left in the stack. Between steps the tests wait for the path that
 * `Layout` prints.
 */
import { Stack, router, useLocalSearchParams, usePathname } from 'expo-router';
import { Tabs } from 'expo-router/js-tabs';
import { useEffect } from 'react';
import { Button, Text, View } from 'react-native';
import { afterEach, expect, it } from 'vitest';
import { page } from 'vitest/browser';
import { showRoutes } from '@/testing/stage';
import { FLOWS, type FlowName } from './flows';
import { useFinishFlow } from './useFinishFlow';

/**
 * `Layout` and `People` both write this, and the effect that ran last wins: once `People` is open,
 * `end` is the function of that screen.
 */
let end: ReturnType<typeof useFinishFlow>;
let release = () => {};
afterEach(() => release());

function Layout() {
  const finish = useFinishFlow();
  // Without `void` the effect would return the assigned function, and React would call it as a
  // cleanup.
  useEffect(() => void (end = finish), [finish]);
  const path = usePathname();
  return (
    <View style={{ flex: 1 }}>
      <Text>In front: {path}</Text>
      <Stack screenOptions={{ headerShown: false, animation: 'none' }} />
    </View>
  );
}

/**
 * A stack within the root stack: '/couples' and '/couples/info' are two screens here but a single
 * entry in the root, so closing that entry takes both.
 */
const Inner = () => <Stack screenOptions={{ headerShown: false, animation: 'none' }} />;
const Blank = () => null;

/** A screen whose work takes its time. */
function People() {
  // Asked for inside the screen, so that the hook's check for focus is about this screen and not
  // the layout.
  const finish = useFinishFlow();
  useEffect(() => void (end = finish), [finish]);
  return null;
}
const Thread = () => <Text>Message {useLocalSearchParams().at}</Text>;

const isInFront = (path: string) => expect.element(page.getByText(`In front: ${path}`, { exact: true })).toBeVisible();

/** Opens one screen after the other, as a person would. */
async function walk(...paths: string[]) {
  release = showRoutes({
    './_layout.tsx': Layout,
    './index.tsx': () => <Button title="Begin" onPress={() => router.replace(paths[0] ?? '/')} />,
    './(shell)/_layout.tsx': Tabs,
    './(shell)/sky.tsx': Blank,
    './(shell)/you.tsx': Blank,
    './thread/[id].tsx': Thread,
    './people.tsx': People,
    './new/name.tsx': Blank,
    './new/invite.tsx': Blank,
    './couples/_layout.tsx': Inner,
    './couples/index.tsx': Blank,
    './couples/info.tsx': Blank,
  });
  // The button replaces the index route, so the stack begins at the first path and nothing lies
  // beneath it.
  await page.getByRole('button', { name: 'Begin' }).click();
  await isInFront(paths[0] ?? '/');
  for (const path of paths.slice(1)) {
    router.push(path);
    await isInFront(path);
  }
}

// `backTo` starts with the place where the flow ends, and each further path is one step back. A
// walk that starts at '/new/name' has no shell, yet '/sky' must lie beneath the thread afterwards.
it.each<{ walked: string[]; flow: FlowName; target: string | null; backTo: string[] }>([
  {
    walked: ['/sky', '/new/name', '/new/invite'],
    flow: 'startCircle',
    target: '/thread/7',
    backTo: ['/thread/7', '/sky'],
  },
  { walked: ['/sky', '/new/name', '/new/invite'], flow: 'startCircle', target: null, backTo: ['/sky'] },
  { walked: ['/new/name', '/new/invite'], flow: 'startCircle', target: '/thread/7', backTo: ['/thread/7', '/sky'] },
  { walked: ['/sky', '/couples', '/couples/info'], flow: 'couples', target: '/you', backTo: ['/you', '/sky'] },
])('$flow after $walked, ending at $target', async ({ walked, flow, target, backTo }) => {
  await walk(...walked);
  end(target, FLOWS[flow]);
  for (const [i, path] of backTo.entries()) {
    if (i > 0) router.back();
    await isInFront(path);
  }
  expect(router.canGoBack()).toBe(false); // nothing of the flow is left beneath
});

it('gives the query to the screen that it comes back to', async () => {
  await walk('/sky', '/thread/7', '/people');
  // The thread is still beneath, so it must be uncovered and given `at`, not opened a second time;
  // the step back to '/sky' would show a copy.
  end('/thread/7?at=12', FLOWS.addPerson);
  await isInFront('/thread/7');
  await expect.element(page.getByText('Message 12')).toBeVisible();
  router.back();
  await isInFront('/sky');
});

it('leads nobody away who has left the flow before it was done', async () => {
  await walk('/sky', '/thread/7', '/people');
  router.back();
  await isInFront('/thread/7');
  // Still the function of `People`, which has been left by now.
  end('/you', FLOWS.addPerson);
  // No change is expected, so there is none to wait for; half a second gives a wrong move time to
  // show.
  await new Promise((resolve) => setTimeout(resolve, 500));
  expect(page.getByText('In front: /thread/7', { exact: true }).elements()).toHaveLength(1);
});

it.each<[walked: string[], target: string, before: string]>([
  [['/new/name', '/new/invite'], '/thread/7', '/sky'],
  [['/sky', '/new/name', '/new/invite'], '/you', '/sky'],
])("keeps the browser's Back out of the flow: after %s, %s, then %s", async (walked, target, before) => {
  history.pushState(null, ''); // one step too far would leave the tests
  await walk(...walked);
  end(target, FLOWS.startCircle);
  await isInFront(target);
  // The browser's history is a list apart from the router's stack and could still hold steps of
  // the flow, so it is tried by itself.
  history.back();
  await isInFront(before);
  expect(router.canGoBack()).toBe(false);
});
