import { afterEach, expect, it } from 'vitest';
import { setOwner } from '@/backend/data/owner';
import { openDatabase } from '@/platform/kept/database';
import { secretLoss } from './secretLoss';
import { createSecretHistory } from './store/secretHistory';
import { wipeSecretData } from './wipeSecretData';

afterEach(async () => {
  setOwner(null);
  await wipeSecretData();
});

it('counts what the user would lose of the secret chat, and nothing that has run out or is no message', async () => {
  setOwner('ada');
  expect(await secretLoss()).toBeNull();
  const history = createSecretHistory(openDatabase, () => {});
  const add = (owner: string, id: string, who: 'me' | 'them' | 'line', expiresAt: number | null = null) =>
    history.addLine(new Uint8Array(32), new Uint8Array(24), owner, 'couple', {
      id,
      who,
      body: 'The key is under the fern',
      at: 1,
      ttl: 0,
      expiresAt,
    });
  await add('ada', 'a', 'line');
  await add('ada', 'b', 'them', 1_000);
  await add('noor', 'c', 'me');
  expect(await secretLoss(1_000)).toBeNull();
  await add('ada', 'd', 'me');
  expect(await secretLoss(1_000)).toContain('on this phone alone: 1 message would be lost');
  await add('ada', 'e', 'them', 2_000);
  expect(await secretLoss(1_000)).toContain('2 messages would be lost');
});
