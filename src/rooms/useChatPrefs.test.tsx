/*
 * Checks how `useChatPrefs` settles answers that arrive late or compete with a choice made on the
 * screen. `backend` replaces fetch and queues each question for a room's choices, so a test
 * decides when and in which order they are answered. `Chat` shows the state as text and offers
 * buttons to change the room and the mute.
 */
import { useState } from 'react';
import { Pressable, Text } from 'react-native';
import { afterEach, expect, it, vi } from 'vitest';
import { page } from 'vitest/browser';
import { show } from '@/testing/stage';
import { markChatPrefsChanged } from '@/backend/data/chatPrefs';
import { useChatPrefs } from './useChatPrefs';

// Hoisted above the imports, so that this element is in the page before an imported module can
// look for it.
vi.hoisted(() => {
  const served = document.head.appendChild(document.createElement('script'));
  served.type = 'application/json';
  served.id = 'velmora-config';
  served.textContent = '{ "supabaseUrl": "http://backend.invalid", "supabaseAnonKey": "key" }';
});
afterEach(() => vi.restoreAllMocks());

/** Holds every question for a room's choices until the test answers it. */
function backend() {
  const asked: { room: string | undefined; answer: (muted: boolean, cleared?: string) => void }[] = [];
  // Taken before the spy is set; calling the global one from inside the mock would call the mock
  // again.
  const { fetch } = globalThis;
  vi.spyOn(globalThis, 'fetch').mockImplementation((to, init) => {
    const { pathname, searchParams } = new URL(to instanceof Request ? to.url : to, location.href);
    if (!pathname.endsWith('/chat_prefs')) return fetch(to, init);
    return new Promise((resolve) => {
      asked.push({
        room: searchParams.get('constellation_id')?.replace('eq.', ''),
        answer: (muted, cleared) => resolve(Response.json([{ muted, cleared_before: cleared ?? null }])),
      });
    });
  });
  return asked;
}

function Chat() {
  const [room, setRoom] = useState('home');
  const { muted, clearedBefore, loaded, set } = useChatPrefs(room);
  return (
    <>
      <Text>
        {room}: {loaded ? (muted ? 'muted' : 'loud') : 'not known'}
        {clearedBefore && `, cleared ${clearedBefore}`}
      </Text>
      <Pressable role="button" onPress={() => setRoom('work')}>
        <Text>Go to work</Text>
      </Pressable>
      <Pressable role="button" onPress={() => set((held) => ({ ...held, muted: !held.muted }))}>
        <Text>Mute</Text>
      </Pressable>
    </>
  );
}

const reads = (words: string) => expect.element(page.getByText(words, { exact: true })).toBeVisible();
const mute = () => page.getByRole('button', { name: 'Mute' }).click();

it('shows the choices for the chat at hand, whenever the answers come', async () => {
  const asked = backend();
  const release = show(<Chat />);
  await reads('home: not known');
  await page.getByText('Go to work').click();
  await reads('work: not known');
  markChatPrefsChanged('home');
  markChatPrefsChanged('work');
  // Three questions, not four: the holder for home stopped listening when the room changed, so its
  // change asks nothing.
  await vi.waitFor(() => expect(asked.map(({ room }) => room)).toEqual(['home', 'work', 'work']));
  asked[0]?.answer(true);
  asked[1]?.answer(true);
  // Both answers should leave the screen as it is, which gives nothing to wait for; the pause lets
  // a wrong update show itself.
  await new Promise((later) => setTimeout(later, 50));
  await reads('work: not known'); // it has been asked again since
  asked[2]?.answer(false);
  await reads('work: loud');
  release();
});

it('lets a choice on the screen stand against an answer from before it, and takes the rest of that answer', async () => {
  const asked = backend();
  const release = show(<Chat />);
  await reads('home: not known');
  await mute();
  // The mute went from false to true after this question was asked, so it outlasts the answer's
  // false, while `today`, which nobody touched here, is taken over.
  asked[0]?.answer(false, 'today');
  await reads('home: muted, cleared today');
  markChatPrefsChanged('home');
  await vi.waitFor(() => expect(asked).toHaveLength(2));
  // This question was asked with the mute already on, so nothing has been chosen since and the
  // answer's false wins.
  asked[1]?.answer(false, 'today'); // somebody has changed it on another phone
  await reads('home: loud, cleared today');
  release();
});
