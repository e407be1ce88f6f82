import { router } from 'expo-router';
import { Text } from 'react-native';
import { afterEach, expect, it, vi } from 'vitest';
import { page } from 'vitest/browser';
import { show } from '@/testing/stage';
import { useCirclePeople } from './useCirclePeople';

let release = () => {};
afterEach(() => {
  release();
  vi.restoreAllMocks();
});

function People() {
  const people = useCirclePeople(['family', 'club']);
  return <Text>People: {JSON.stringify(Object.values(people).map((each) => each.map(({ name }) => name)))}</Text>;
}

it('reads on each return, and keeps all that it had when one room fails', async () => {
  vi.spyOn(console, 'error').mockReturnValue();
  let round = 1;
  let asked = 0;
  vi.spyOn(globalThis, 'fetch').mockImplementation(async (_to, init) => {
    if (init?.method === 'HEAD') return new Response(); // whether the backend is there
    asked++;
    const { p_constellation: room } = JSON.parse(String(init?.body));
    if (round === 2 && room === 'club') return Response.json({}, { status: 500 });
    return Response.json([{ member_id: room, display_name: `${room} ${round}` }]);
  });
  release = show(<People />);
  const first = page.getByText('People: [["family 1"],["club 1"]]');
  await expect.element(first).toBeVisible();
  for (round = 2; round <= 3; round++) {
    router.push('/elsewhere');
    await expect.element(page.getByText('At /elsewhere')).toBeVisible();
    router.back();
    await vi.waitFor(() => expect(asked).toBe(2 * round));
    await expect.element(round === 2 ? first : page.getByText('People: [["family 3"],["club 3"]]')).toBeVisible();
  }
});
