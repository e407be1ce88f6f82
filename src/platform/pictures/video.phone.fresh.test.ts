/*
 * Checks that the phone's player tells its end from loading, and a round of a loop from an end.
 * `expo-video` is replaced by a fake whose state the test changes by hand and whose collected
 * listeners it calls.
 */
import { expect, it, vi } from 'vitest';
import { createVideoPlayer } from './video.tsx';

const phone = vi.hoisted(() => ({
  status: 'loading',
  duration: -9_223_372_036_854_776,
  tell: {} as Record<string, (event: object) => void>,
}));

vi.mock('expo-video', () => ({
  VideoView: () => null,
  // The player inherits from `phone`, so later changes to `phone` show through it, while what the
  // wrapper writes stays on the player.
  createVideoPlayer: () =>
    Object.assign(Object.create(phone), {
      addListener(event: string, listener: () => void) {
        phone.tell[event] = listener;
        return { remove: () => {} };
      },
    }),
}));

it('knows a player at its end from one that loads, and a round from an end', () => {
  const player = createVideoPlayer({ uri: 'file:///cache/clip.mp4' });
  const heard: string[] = [];
  player.listen({ onStatus: (status) => heard.push(status), onEnd: () => heard.push('end') });
  expect(player.duration).toBe(0); // the phone says this of a live stream, and before it knows

  Object.assign(phone, { status: 'readyToPlay', duration: 12 });
  phone.tell.statusChange?.({ status: 'readyToPlay' });
  player.setLooping(true);
  phone.tell.playToEnd?.({});
  player.setLooping(false);
  phone.tell.playToEnd?.({});
  // Idle with a duration of 12 reads as ready, and the idle event adds nothing to `heard`.
  phone.status = 'idle';
  phone.tell.statusChange?.({ status: 'idle' });
  expect(heard).toEqual(['ready', 'end']);
  expect(player).toMatchObject({ status: 'ready', duration: 12 });
});
