/*
 * Focuses a field low in a lifted scroll view and waits until its lower edge is clear of the
 * keyboard.
 */
import { TextInput, View } from 'react-native';
import { afterEach, expect, it } from 'vitest';
import { page } from 'vitest/browser';
import { OnPhone } from '@/testing/OnPhone';
import { show } from '@/testing/stage';
import { KeyboardLift } from './KeyboardLift';
import { LiftedScroll } from './LiftedScroll';

/**
 * Does nothing at first, so the cleanup also works if a test fails before it has shown anything.
 */
let release = () => {};
afterEach(() => release());

it('shows the field that somebody writes in, above the keyboard', async () => {
  release = show(
    <OnPhone>
      <KeyboardLift clearance={48}>
        <LiftedScroll>
          <View style={{ height: innerHeight - 150 }} />
          <TextInput aria-label="Your line" style={{ height: 40 }} />
        </LiftedScroll>
        <View style={{ height: 48 }} />
      </KeyboardLift>
    </OnPhone>,
  );
  const field = page.getByRole('textbox', { name: 'Your line' });
  await expect.element(field).toBeVisible();
  // Without `preventScroll` the browser could bring the field into view itself, and the test would
  // pass without `LiftedScroll`.
  (field.element() as HTMLElement).focus({ preventScroll: true });
  await expect.poll(() => field.element().getBoundingClientRect().bottom).toBeLessThanOrEqual(innerHeight - 348);
});
