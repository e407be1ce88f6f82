import { expect, vi } from 'vitest';
import type { RingWire } from '@/backend/models/ring';
import { withPeople } from '@/testing/people';
import { room } from '../../../supabase/tests/kit';

const it = withPeople(['Ada', 'Noor', 'Stranger'], async () => ({
  ...(await import('@/backend/push/ringPush')),
  ...(await import('./ringLine')),
  ...(await import('./ringOutcome')),
}));

it('rings in a room, hears the answer, and can ask for it when it was lost', async ({
  backend,
  ada,
  noor,
  stranger,
}) => {
  const { id: roomId } = await room(backend.db, 'direct', [ada, noor]);
  const heard = { ada: vi.fn<(message: RingWire) => void>(), noor: vi.fn<(message: RingWire) => void>() };
  const lines = [ada.ringLine(roomId, ada.id, heard.ada), noor.ringLine(roomId, noor.id, heard.noor)] as const;
  await vi.waitFor(() => expect(lines.map((line) => line.status())).toEqual(['joined', 'joined']));

  const ring: RingWire = {
    kind: 'ring',
    ringId: 'ring-1',
    userId: ada.id,
    name: 'Ada',
    callKind: 'audio',
    mode: 'direct',
    to: [noor.id],
    callKey: ada.directKey(ada.id, noor.id),
    people: [],
  };
  expect(await lines[0].send(ring)).toBe(1);
  await vi.waitFor(() => expect(heard.noor).toHaveBeenCalledWith(expect.objectContaining(ring)));
  expect(await ada.ringOutcome(roomId, 'ring-1')).toEqual({ answered: false, declined: false, ended: false });
  await lines[1].send({ kind: 'decline', ringId: 'ring-1', userId: noor.id, words: 'Call you back' });
  await vi.waitFor(() => expect(heard.ada).toHaveBeenCalledWith(expect.objectContaining({ words: 'Call you back' })));
  expect(await ada.ringOutcome(roomId, 'ring-1')).toMatchObject({ declined: true, answered: false });
  expect(await noor.ringOutcome(roomId, 'ring-1')).toBeNull();

  const told = vi.spyOn(console, 'error').mockReturnValue();
  await expect(stranger.sendRing(roomId, { ...ring, userId: stranger.id })).rejects.toThrow('not_allowed');
  expect(told).toHaveBeenCalledWith('[velmora] ring.send:', expect.anything());
  told.mockRestore();
  for (const line of lines) line.close();
  expect(lines[1].status()).toBe('closed');
});
