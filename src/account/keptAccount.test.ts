/*
 * Checks which stored records may stand in for the backend's answer about an account. Records are
 * written straight to storage to try shapes that keepAccount wouldn't produce; the last test goes
 * through keepAccount and the owner mark.
 */
import { expect, it } from 'vitest';
import { writeMark } from '@/backend/data/owner';
import { storage } from '@/platform/kept/storage';
import { keepAccount, keptAccount } from './keptAccount';

const profile = { id: 'ada', display_name: 'Ada', hex_tone: 'plum', photo_path: null };
const setup = { existing: false, email_proved: true, has_password: true, done: true };
/**
 * Drops photo_path altogether. A null photo is a valid answer, but a missing field marks a record
 * from before the field existed, which is refused.
 */
const { photo_path: _, ...olderProfile } = profile;

it.each<[what: string, stored: unknown, counts: boolean]>([
  ['a whole account', { profile, setup }, true],
  ['one with fields that came later', { profile: { ...profile, pronouns: 'she' }, setup, plan: 1 }, true],
  ['one without a field of today', { profile: olderProfile, setup }, false],
  ['a name that is none', { profile: { ...profile, display_name: { first: 'Ada' } }, setup }, false],
  ['somebody else’s', { profile: { ...profile, id: 'noor' }, setup }, false],
  ['a setup that is not done', { profile, setup: { ...setup, done: false, email_proved: false } }, false],
  ['a setup of other words', { profile, setup: { done: 'yes' } }, false],
  ['a list', [profile, setup], false],
  ['nothing', null, false],
])('reads what was kept, or counts it as missing: %s', async (_what, stored, counts) => {
  await storage.write('velmora.account.kept', JSON.stringify(stored));
  // Fields unknown to this build, such as pronouns, are left out of the result and don't spoil it.
  expect(await keptAccount('ada')).toEqual(counts ? { profile, setup } : null);
});

it('survives a record cut short, and keeps nothing for whoever has left', async () => {
  await storage.write('velmora.account.kept', '{"profile":{"id":"ada"');
  expect(await keptAccount('ada')).toBeNull();
  // The mark no longer names 'ada', so keepAccount returns before writing and the broken record
  // stays in place.
  await writeMark('');
  await keepAccount('ada', { profile, setup });
  expect(await keptAccount('ada')).toBeNull();
  await writeMark('ada');
  await keepAccount('ada', { profile, setup });
  expect(await keptAccount('ada')).toEqual({ profile, setup });
});
