import { afterAll, beforeAll, vi } from 'vitest';
import { cdp } from 'vitest/browser';
import { prefersReducedMotion } from '@/design/motion/reducedMotion';

/** Sets what the page's owner has asked their system for, and waits until the app has heard of it. */
export async function preferMotion(value: 'reduce' | 'no-preference') {
  await cdp().send('Emulation.setEmulatedMedia', { features: [{ name: 'prefers-reduced-motion', value }] });
  await vi.waitUntil(() => prefersReducedMotion() === (value === 'reduce'));
}

/** For a file whose tests press things: a click waits until its button stands still. */
export function standStill() {
  beforeAll(() => preferMotion('reduce'));
  afterAll(() => preferMotion('no-preference'));
}
