/*
 * Checks which accent a room's call is drawn in, and that the stored one is read for couples
 * alone. The hook runs inside a fake call, with the reading of the accent replaced by a mock.
 */
import { Text } from 'react-native';
import { afterEach, expect, it, vi } from 'vitest';
import { page } from 'vitest/browser';
import type { AccentKey } from '@/design/tokens/accents';
import type { RoomKind } from '@/rooms/room';
import { show } from '@/testing/stage';
import { InCall, ROOM_ID } from './kit.fake';
import { useAuraAccent } from './useAuraAccent';

/**
 * `vi.mock` is moved above the imports, so the mock its factory uses must be hoisted too.
 */
const readCoupleAccent = vi.hoisted(() => vi.fn<(roomId: string) => Promise<AccentKey | null>>());
vi.mock('@/couples/data/accent', () => ({ readCoupleAccent }));

let leave = () => {};
afterEach(() => leave());

const Accent = () => <Text>Accent: {useAuraAccent(ROOM_ID) ?? 'none'}</Text>;

it.each<[RoomKind, AccentKey | null, string]>([
  ['couple', 'ocean', 'ocean'],
  ['couple', null, 'garnet'],
  ['friends', 'ocean', 'none'],
])('draws the call of a room (%s, in %s) in the accent %s', async (kind, shared, accent) => {
  // Clearing matters because the calls are counted for each row. A couple with null stored falls
  // back to the theme's accent, garnet here.
  readCoupleAccent.mockClear().mockResolvedValue(shared);
  leave = show(
    <InCall kind={kind}>
      <Accent />
    </InCall>,
  );
  await expect.element(page.getByText(`Accent: ${accent}`)).toBeVisible();
  // What is there at once is drawn before anything is read.
  await expect.poll(() => readCoupleAccent).toHaveBeenCalledTimes(kind === 'couple' ? 1 : 0);
});
