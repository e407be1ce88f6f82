/*
 * Drives the store of the user's own code by hand, with reads that stay open until a test settles
 * them. That lets a test choose the order in which a read and a change are answered, which is what
 * the store has to cope with.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { createOwnCode } from './ownCode';

/**
 * A timer fires only after the promise callbacks already waiting have run, so the store has taken
 * in the answer by then.
 */
const settle = () => new Promise((resolve) => setTimeout(resolve));
beforeEach(() => void vi.spyOn(console, 'error').mockImplementation(() => {}));

function open() {
  // One entry for each read that was begun, in order, so the length also tells how many there
  // were.
  const reads: { resolve(code: string): void; reject(): void }[] = [];
  let comeBack = () => {};
  const own = createOwnCode({
    read: () =>
      new Promise((resolve, reject) => reads.push({ resolve, reject: () => reject(new Error('no network')) })),
    set: async (code) =>
      code === 'TAKEN1' ? { ok: false, why: 'taken', message: 'That code is taken.' } : { ok: true, code },
    shuffle: () => Promise.reject(new Error('no network')),
    onFrontChange: () => () => {},
    onBackOnline: (listener) => {
      comeBack = listener;
      return () => {};
    },
  });
  own.start();
  return { ...own, reads, comeBack: () => comeBack() };
}

it('reads the code again when the phone is back online, until it has it', async () => {
  const { state, reads, comeBack } = open();
  reads[0]?.reject();
  await settle();
  comeBack();
  reads[1]?.resolve('ADA234');
  await settle();
  expect(state.get().code).toBe('ADA234');
  comeBack();
  // The code is known by now, so coming back online starts no third read.
  expect(reads).toHaveLength(2);
});

it('never goes back to the code from before a change', async () => {
  const { state, reads, save } = open();
  // The first read is still open here, so its answer arrives after the change and has to be
  // dropped.
  expect(await save('ADA4EVER')).toBe(true);
  reads[0]?.resolve('OLD234');
  await settle();
  expect(state.get()).toMatchObject({ code: 'ADA4EVER', status: 'Code changed. Your old code no longer works.' });
  expect(await save('TAKEN1')).toBe(false);
  expect(state.get()).toMatchObject({ code: 'ADA4EVER', status: null, error: 'That code is taken.' });
});

it('looks what the code is when the answer to a change was lost', async () => {
  const { state, reads, shuffle } = open();
  reads[0]?.resolve('ADA234');
  await settle();
  expect(await shuffle()).toBe(false);
  // The failed shuffle began this second read by itself.
  reads[1]?.resolve('NEW234');
  await settle();
  expect(state.get().code).toBe('NEW234');
});
