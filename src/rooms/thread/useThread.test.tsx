/*
 * Renders a component that uses useThread with an id that is no room, and checks that sending is
 * refused and that neither a channel nor a request for data comes of it.
 */
import { useEffect } from 'react';
import { Text } from 'react-native';
import { afterEach, expect, it, vi } from 'vitest';
import { page } from 'vitest/browser';
import { show } from '@/testing/stage';
import { useThread } from './useThread';

// Hoisted code runs before the imports are evaluated, so the configuration already stands in the
// page when the modules load. Its type keeps the browser from running it as a script.
vi.hoisted(() => {
  const served = document.head.appendChild(document.createElement('script'));
  served.type = 'application/json';
  served.id = 'velmora-config';
  served.textContent = '{ "supabaseUrl": "http://backend.invalid", "supabaseAnonKey": "key" }';
});
afterEach(() => vi.restoreAllMocks());

it('reads, follows and sends nothing for an id that is no room', async () => {
  const { supabase } = await import('@/backend/client/supabase');
  const fetched = vi.spyOn(globalThis, 'fetch').mockRejectedValue(new TypeError('Failed to fetch'));
  const answers: boolean[] = [];

  function Chat() {
    const { loading, outbox, send } = useThread('../secrets', 'me');
    useEffect(() => void answers.push(send('Hello')), [send]);
    return <Text>{loading ? 'Loading' : `${outbox.length} waiting`}</Text>;
  }
  const release = show(<Chat />);
  await expect.element(page.getByText('0 waiting')).toBeVisible();
  // The effect runs again whenever send changes, so there may be several answers. The set demands
  // at least one, and that each is false.
  expect(new Set(answers)).toEqual(new Set([false]));
  expect(supabase.getChannels()).toEqual([]);
  const asked = fetched.mock.calls.map(([to]) => new URL(to instanceof Request ? to.url : to).pathname);
  expect(asked.filter((path) => path !== '/rest/v1/')).toEqual([]); // which only tells whether the backend is there
  release();
});
