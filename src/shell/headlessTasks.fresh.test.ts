/*
 * Checks the table of tasks that native code starts by name, and that odd input makes none of them
 * reject.
 */
import { expect, it, vi } from 'vitest';
import { chatActionFromNotification, drawnActionFromNotification } from '@/backend/push/notificationTasks';
import { callAwakeTask, declineFromNotification, releaseCallAwake } from '@/backend/push/ringTasks';
import { headlessTasks } from './headlessTasks';

vi.mock('@/backend/client/supabase', () => ({ supabase: {}, realtimePaused: () => false, onRealtimeResume: () => {} }));

it('runs what the native modules ask for by name', () => {
  // The names are written out, the one from CALL_AWAKE_TASK too, so changing that constant fails
  // here.
  expect(headlessTasks).toEqual({
    VelmoraDecline: declineFromNotification,
    VelmoraCallAwake: callAwakeTask,
    VelmoraChatAction: chatActionFromNotification,
    VelmoraPushAction: drawnActionFromNotification,
  });
});

it('never fails on what they are given', async () => {
  const given = [undefined, null, 'text', {}, { op: 'reply', roomId: 4 }];
  // Five inputs for four tasks make 20 runs, all started before any is awaited.
  const running = given.flatMap((data) =>
    Object.values(headlessTasks).map((run: (data: unknown) => unknown) => run(data)),
  );
  releaseCallAwake();
  await expect(Promise.all(running)).resolves.toBeDefined();
});
