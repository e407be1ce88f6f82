/*
 * Checks that PinPad hears a keyboard without being focused, yet leaves digits alone that go to a
 * text field or come while Reach has its screen behind another. The host component keeps the
 * digits and prints them, so the text shows what the callbacks did.
 */
import { useState } from 'react';
import { Text, TextInput, View } from 'react-native';
import { expect, it } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { Reach } from '@/platform/keys/reach';
import { show } from '@/testing/stage';
import { PinPad } from './PinPad';

function Pin({ isInFront }: { isInFront: boolean }) {
  const [digits, setDigits] = useState('');
  return (
    <View>
      <Reach isInFront={isInFront}>
        <PinPad onDigit={(digit) => setDigits(digits + digit)} onDelete={() => setDigits(digits.slice(0, -1))} />
      </Reach>
      <TextInput accessibilityLabel="Name" />
      <Text>{`PIN ${digits}.`}</Text>
    </View>
  );
}

it('takes the digits of a keyboard, but not those of a field, nor behind another screen', async () => {
  let release = show(<Pin isInFront />);
  await expect.element(page.getByRole('button', { name: '1' })).toBeVisible();
  // Backspace takes the 3 off 123, and the 4 then makes 124.
  await userEvent.keyboard('123{Backspace}4');
  await expect.element(page.getByText('PIN 124.')).toBeVisible();
  await userEvent.type(page.getByRole('textbox', { name: 'Name' }), '7');
  await expect.element(page.getByText('PIN 124.')).toBeVisible();
  release();
  release = show(<Pin isInFront={false} />);
  await expect.element(page.getByText('PIN .')).toBeVisible();
  // Nothing has the focus here, so only isInFront can hold the 5 back.
  await userEvent.keyboard('5');
  await expect.element(page.getByText('PIN .')).toBeVisible();
  release();
});
