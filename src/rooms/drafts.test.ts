/*
 * Checks whose drafts can be read, when typing is saved and what wins when a stored draft arrives
 * late. The clock is faked, so waits are exact, and each test leaves the storage without drafts.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { setOwner } from '@/backend/data/owner';
import { storage } from '@/platform/kept/storage';
import { createDraft, readDraft, writeDraft } from './drafts';

beforeEach(() => {
  vi.useFakeTimers();
  setOwner('noor');
});
afterEach(async () => {
  vi.useRealTimers();
  setOwner(null);
  await storage.remove(...(await storage.keys('velmora.draft.')));
});

/**
 * Advancing by nothing lets pending promises go on before the keys are counted.
 */
const stored = async () => {
  await vi.advanceTimersByTimeAsync(0);
  return (await storage.keys('velmora.draft.')).length;
};

it('shows a draft to nobody but its owner', async () => {
  await writeDraft('thread:home', 'See you at');
  setOwner('sam');
  expect(await readDraft('thread:home')).toBe('');
  setOwner('noor');
  expect(await readDraft('thread:home')).toBe('See you at');
  // Written past `writeDraft`, so it carries no owner. It stays hidden until an owner is set who
  // may adopt such drafts.
  await storage.write('velmora.draft.thread:home', 'From before');
  expect(await readDraft('thread:home')).toBe('');
  setOwner('noor', { adoptUntagged: true });
  expect(await readDraft('thread:home')).toBe('From before');
});

it('saves what was typed a moment after the last change, or when its field closes', async () => {
  const draft = createDraft('thread:home');
  const close = draft.start();
  draft.set('See');
  await vi.advanceTimersByTimeAsync(399);
  // Each change starts the 400 ms again: 798 ms after the first one, nothing is saved yet, and one
  // more millisecond does it.
  draft.set('See you');
  await vi.advanceTimersByTimeAsync(399);
  expect(await readDraft('thread:home')).toBe('');
  await vi.advanceTimersByTimeAsync(1);
  expect(await readDraft('thread:home')).toBe('See you');
  draft.set('See you at');
  // Closing saves at once what was still waiting.
  close();
  const opened = createDraft('thread:home');
  opened.start();
  await vi.advanceTimersByTimeAsync(0);
  expect(opened.text.get()).toBe('See you at');
  opened.set(' \n');
  await vi.advanceTimersByTimeAsync(400);
  expect(await stored()).toBe(0);
});

it('lets what the user does stand against the stored draft, however late that is read', async () => {
  await writeDraft('thread:home', 'Old');
  const [typed, sent] = [createDraft('thread:home'), createDraft('thread:home')];
  typed.start();
  // Typed before the stored text has been read, so `Old` must not replace it when it arrives.
  typed.set('New');
  await vi.advanceTimersByTimeAsync(0);
  expect(typed.text.get()).toBe('New');
  const close = sent.start();
  sent.set('Sent');
  sent.clear();
  expect(await stored()).toBe(0);
  expect(sent.text.get()).toBe('');
  close();
  // Stops at 399 because `typed` is still open under the same key, and its own save is due at 400.
  // Until then, a key could only come from the draft that was sent.
  await vi.advanceTimersByTimeAsync(399);
  expect(await stored()).toBe(0);
});
