/*
 * Checks links inside a message that can itself be pressed: an invite opens a screen of the app,
 * other links go to the system, and neither press may reach the message around them.
 */
import { router } from 'expo-router';
import { Pressable, Text } from 'react-native';
import { afterEach, expect, it, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { SITE } from '@/account/site';
import { links } from '@/platform/device/links';
import { show } from '@/testing/stage';
import { LinkedText } from './LinkedText';

/**
 * Does nothing until a test has shown something, so the clean-up can call it regardless.
 */
let release = () => {};
afterEach(() => {
  release();
  vi.restoreAllMocks();
});

const onMessage = vi.fn<() => void>();

function showMessage(text: string) {
  onMessage.mockClear();
  release = show(
    <Pressable onPress={onMessage}>
      <Text>
        <LinkedText text={text} />
      </Text>
    </Pressable>,
  );
}

it('opens an invite in the app, once for two quick taps, and leaves the message around the link alone', async () => {
  showMessage(`Come: http://${SITE}/j/ABC234!`);
  // The exclamation mark after the address must stay outside the link.
  const link = page.getByRole('link', { name: `http://${SITE}/j/ABC234`, exact: true });
  await expect.element(link).toBeVisible();
  // Clicks on the element itself follow each other without a wait, as a quick double tap does.
  const invite = link.element() as HTMLElement;
  invite.click();
  invite.click();
  await expect.element(page.getByText('At /j/ABC234')).toBeVisible();
  // One step back has to be enough; a second opened screen would still cover the link.
  router.back();
  await expect.element(link).toBeVisible();
  expect(onMessage).not.toHaveBeenCalled();
});

it('hands any other link to the system, by finger and by key', async () => {
  const open = vi.spyOn(links, 'open').mockResolvedValue();
  showMessage('See www.a.org.');
  const link = page.getByRole('link', { name: 'www.a.org', exact: true });
  await link.click();
  (link.element() as HTMLElement).focus();
  await userEvent.keyboard('{Enter}');
  expect(open.mock.calls).toEqual([['https://www.a.org'], ['https://www.a.org']]);
  expect(onMessage).not.toHaveBeenCalled();
});
