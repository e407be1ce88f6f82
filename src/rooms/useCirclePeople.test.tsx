/*
 * Checks that `useCirclePeople` reads again on each return to the screen and survives a failed
 * read. The mocked fetch takes `round` from the test's loop: it names people after it, and fails
 * in round 2.
 */
import { router } from 'expo-router';
import { Text } from 'react-native';
import { afterEach, expect, it, vi } from 'vitest';
import { page } from 'vitest/browser';
import { show } from '@/testing/stage';
import { useCirclePeople } from './useCirclePeople';

/**
 * Does nothing until the screen is shown, so that the cleanup also works for a test that fails
 * earlier.
 */
let release = () => {};
afterEach(() => {
  release();
  vi.restoreAllMocks();
});

function People() {
  const people = useCirclePeople(['family', 'club']);
  return <Text>People: {JSON.stringify(Object.values(people).map((each) => each.map(({ name }) => name)))}</Text>;
}

it('reads all rooms at once on each return, and keeps what it had when that fails', async () => {
  vi.spyOn(console, 'error').mockReturnValue();
  let round = 1;
  let asked = 0;
  vi.spyOn(globalThis, 'fetch').mockImplementation(async (to, init) => {
    if (!String(to).includes('/memberships')) return new Response(); // whether the backend is there
    // HEAD requests aren't counted, since only real reads should add up.
    if (init?.method !== 'HEAD') asked++;
    if (round === 2) return Response.json({}, { status: 500 });
    const rows = ['family', 'club'].map((room) => ({
      id: room,
      constellation_id: room,
      profiles: { display_name: `${room} ${round}` },
    }));
    return Response.json(rows);
  });
  release = show(<People />);
  const first = page.getByText('People: [["family 1"],["club 1"]]');
  await expect.element(first).toBeVisible();
  for (round = 2; round <= 3; round++) {
    router.push('/elsewhere');
    await expect.element(page.getByText('At /elsewhere')).toBeVisible();
    router.back();
    // One request per round although there are two rooms: a read for each room would overshoot the
    // number.
    await vi.waitFor(() => expect(asked).toBe(round));
    // After the failure in round 2 the names from round 1 must still stand; round 3 replaces them.
    await expect.element(round === 2 ? first : page.getByText('People: [["family 3"],["club 3"]]')).toBeVisible();
  }
});
