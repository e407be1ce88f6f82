import { expect, it, vi } from 'vitest';
import { setOwner } from '@/backend/data/owner';
import { keptLedger } from './keptLedger';
import { createLedger } from './ledger';
import type { LedgerRead } from './ledgerData';

const saved = vi.hoisted((): unknown[] => []);
vi.mock('../cache/messageCache', () => ({
  ledgerOf: (id: string) => id,
  readCachedList: async () => null,
  saveCachedList: async (owner: string) => void saved.push(owner),
}));

it('keeps an answer that comes after a sign-out for nobody', async () => {
  const room = '00000000-0000-4000-8000-000000000001';
  const answers: ((answer: LedgerRead) => void)[] = [];
  const read = () => new Promise<LedgerRead>((resolve) => answers.push(resolve));
  const answered = async (at: number) => {
    answers[at]?.({ entries: [], withPhotos: Promise.resolve(null) });
    await new Promise(setImmediate);
  };
  setOwner('ada');
  const { refresh } = createLedger(room, { read, keptOf: keptLedger });
  void refresh();
  setOwner('noor');
  await answered(0);
  expect(saved).toEqual([]);
  void refresh();
  await answered(1);
  expect(saved).toEqual(['noor']);
});
