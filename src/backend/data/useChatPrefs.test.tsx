/*
 * Shows a small chat that switches rooms and mutes, while the test holds back the backend's
 * answers and gives them in an order of its own. Each answer may only touch the room it was asked
 * for, and one that was asked before a change by the user must not undo that change.
 */
import { useState } from 'react';
import { Pressable, Text } from 'react-native';
import { afterEach, expect, it, vi } from 'vitest';
import { page } from 'vitest/browser';
import { show } from '@/testing/stage';
import { markChatPrefsChanged } from './chatPrefs';
import { useChatPrefs } from './useChatPrefs';

// Hoisted code runs before the imports, so the configuration is in the document by the time the
// imported modules load.
vi.hoisted(() => {
  const served = document.head.appendChild(document.createElement('script'));
  served.type = 'application/json';
  served.id = 'velmora-config';
  served.textContent = '{ "supabaseUrl": "http://backend.invalid", "supabaseAnonKey": "key" }';
});
afterEach(() => vi.restoreAllMocks());

/** Holds every question for a room's choices until the test answers it. */
function backend() {
  const asked: { room: string | undefined; answer: (muted: boolean) => void }[] = [];
  // Kept from before the spy is set, so that other requests go through; calling the global one
  // inside the mock would end up in the mock again.
  const { fetch } = globalThis;
  vi.spyOn(globalThis, 'fetch').mockImplementation((to, init) => {
    const { pathname, searchParams } = new URL(to instanceof Request ? to.url : to, location.href);
    if (!pathname.endsWith('/chat_prefs')) return fetch(to, init);
    return new Promise((resolve) => {
      asked.push({
        room: searchParams.get('constellation_id')?.replace('eq.', ''),
        answer: (muted) => resolve(Response.json([{ muted, cleared_before: null }])),
      });
    });
  });
  return asked;
}

function Chat() {
  const [room, setRoom] = useState('home');
  const { muted, loaded, set } = useChatPrefs(room);
  return (
    <>
      <Text>
        {room}: {loaded ? (muted ? 'muted' : 'loud') : 'not known'}
      </Text>
      <Pressable role="button" onPress={() => setRoom('work')}>
        <Text>Go to work</Text>
      </Pressable>
      <Pressable role="button" onPress={() => set({ muted: true, clearedBefore: null, available: true })}>
        <Text>Mute</Text>
      </Pressable>
    </>
  );
}

it('shows the choices for the chat at hand, whenever the answers come', async () => {
  const asked = backend();
  const reads = (words: string) => expect.element(page.getByText(words, { exact: true })).toBeVisible();
  const release = show(<Chat />);
  await reads('home: not known');
  await page.getByText('Go to work').click();
  await reads('work: not known');
  expect(asked.map(({ room }) => room)).toEqual(['home', 'work']);
  asked[1]?.answer(false);
  await reads('work: loud');
  asked[0]?.answer(true);

  markChatPrefsChanged('home');
  markChatPrefsChanged('work');
  // Of the two rooms marked as changed, the one on screen is asked about again: two questions
  // become three.
  await vi.waitFor(() => expect(asked).toHaveLength(3));
  await page.getByText('Mute').click();
  await reads('work: muted');
  asked[2]?.answer(false); // asked before the change
  markChatPrefsChanged('work');
  await vi.waitFor(() => expect(asked).toHaveLength(4));
  // The fourth question gets no answer, so what is shown still comes from the press and not from
  // the backend.
  await reads('work: muted');
  release();
});
