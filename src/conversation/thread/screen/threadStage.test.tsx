/*
 * Checks in a real browser that the field at the bottom of a full stage stays above the keyboard.
 */
import { TextInput, View } from 'react-native';
import { afterEach, expect, it } from 'vitest';
import { page } from 'vitest/browser';
import { KeyboardLift } from '@/design/scroll/KeyboardLift';
import { OnPhone } from '@/testing/OnPhone';
import { show } from '@/testing/stage';
import { ThreadStage } from './ThreadStage';

let release = () => {};
afterEach(() => release());

it('shows what stands lowest above a keyboard that leaves too little room', async () => {
  release = show(
    <OnPhone typing>
      <KeyboardLift>
        <ThreadStage isPlain isFull>
          <View style={{ height: innerHeight - 400 }} />
          <TextInput aria-label="Message" style={{ height: 100 }} />
        </ThreadStage>
      </KeyboardLift>
    </OnPhone>,
  );
  const field = page.getByRole('textbox', { name: 'Message' });
  // Both children take innerHeight - 300 together, 48 more than fits above this edge, so the upper
  // one has to give way. Polled, as the layout may settle late.
  await expect.poll(() => innerHeight - field.element().getBoundingClientRect().bottom).toBe(348);
});
