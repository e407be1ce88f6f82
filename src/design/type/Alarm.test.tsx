/*
 * Shows two alarm texts at once, one on the screen in front and one on a covered screen, and
 * checks which words reach screenReader.
 */
import { NavigationContext } from 'expo-router/react-navigation';
import type { ComponentProps } from 'react';
import { expect, it, vi } from 'vitest';
import { page } from 'vitest/browser';
import { screenReader } from '@/platform/keys/screenReader';
import { show } from '@/testing/stage';
import { DText } from './DText';

type Screen = ComponentProps<typeof NavigationContext>['value'];

it('is announced where alerts are not read by themselves, and only of the screen in front', async () => {
  const said = vi.spyOn(screenReader, 'announce');
  screenReader.readsAlerts = false; // as on a phone
  // Gives useFocused a fixed answer; the listener is dropped, so the focus doesn't change during
  // the test.
  const screen = (isFocused: boolean) =>
    ({ isFocused: () => isFocused, addListener: () => () => {} }) as unknown as Screen;
  const release = show(
    <>
      {[true, false].map((isInFront) => (
        <NavigationContext key={`${isInFront}`} value={screen(isInFront)}>
          <DText aria-live="assertive">{isInFront ? 'No lists' : 'No moments'}</DText>
        </NavigationContext>
      ))}
    </>,
  );
  // The covered text has to be on the page first, or its missing announcement would prove nothing.
  await expect.element(page.getByText('No moments')).toBeVisible();
  expect(said.mock.calls).toEqual([['No lists']]);
  release();
  // screenReader is one shared object: the flag and the spy would otherwise outlast this test.
  screenReader.readsAlerts = true;
  said.mockRestore();
});
