/*
 * Checks the accessible name of a full row, and that a row without `onPress` is no button.
 */
import { View } from 'react-native';
import { afterEach, expect, it } from 'vitest';
import { page } from 'vitest/browser';
import { show } from '@/testing/stage';
import { Row } from './Row';

let release = () => {};
// The arrow looks `release` up after each test; passing it directly would keep the empty function.
afterEach(() => release());

it('reads a row out as one, and is a button only where it leads somewhere', async () => {
  const chat = { title: 'Ada', detail: 'Dinner?', when: '9:41', unread: 3, disappearing: true };
  release = show(
    <View>
      <Row {...chat} onPress={() => {}} />
      <Row title="Noor" />
    </View>,
  );
  const name = 'Ada, disappearing messages on, Dinner?, 9:41, 3 unread messages';
  await expect.element(page.getByRole('button')).toHaveAccessibleName(name);
});
