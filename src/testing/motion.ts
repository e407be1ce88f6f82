import { afterAll, beforeAll } from 'vitest';
import { cdp } from 'vitest/browser';

/** What the page's owner has asked their system for. */
export const preferMotion = (value: 'reduce' | 'no-preference') =>
  cdp().send('Emulation.setEmulatedMedia', { features: [{ name: 'prefers-reduced-motion', value }] });

/** For a file whose tests press things: a click waits until its button stands still. */
export function standStill() {
  beforeAll(() => preferMotion('reduce'));
  afterAll(() => preferMotion('no-preference'));
}
