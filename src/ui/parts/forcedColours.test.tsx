/*
 * Renders toggles, a segmented control and chips while the browser emulates forced colours, then
 * reads their computed outlines. What is on or chosen must have an outline 3 px wide, and its
 * counterpart none. The emulation goes through the browser's debugging protocol and is switched on
 * before each test and off after it.
 */
import type {} from '@vitest/browser-playwright';
import { View } from 'react-native';
import { afterEach, beforeEach, expect, it } from 'vitest';
import { cdp, page } from 'vitest/browser';
import { show } from '@/testing/stage';
import { Chip } from '../dev2/Chip';
import { SegmentedGlass } from '../dev2/Segmented';
import { Toggle } from '../dev2/Toggle';

const force = (value: 'active' | 'none') =>
  cdp().send('Emulation.setEmulatedMedia', { features: [{ name: 'forced-colors', value }] });

/**
 * Does nothing until a test puts its own release here, so the cleanup can call it even if showing
 * failed.
 */
let release = () => {};
beforeEach(async () => void (await force('active')));
// The emulation belongs to the page and not to what is shown in it, so it would outlast the test
// without the second step.
afterEach(async () => {
  release();
  await force('none');
});

const nothing = () => {};

it('shows what is chosen or on where the system replaces all colours', async () => {
  release = show(
    <View style={{ gap: 20, padding: 20 }}>
      <Toggle label="On" value onChange={nothing} />
      <Toggle label="Off" value={false} onChange={nothing} />
      <SegmentedGlass
        items={[
          { key: 'on', label: 'Chats' },
          { key: 'off', label: 'Calls' },
        ]}
        value="on"
        onChange={nothing}
      />
      <Chip label="Picked" picked onPress={nothing} />
      <Chip label="Other" picked={false} onPress={nothing} />
    </View>,
  );
  // Finds the control by role and accessible name, and turns a computed width such as "3px" into
  // the number 3.
  const frame = (role: 'switch' | 'tab' | 'button', name: string) =>
    parseFloat(getComputedStyle(page.getByRole(role, { name }).element()).outlineWidth);
  await expect.element(page.getByRole('switch', { name: 'On' })).toBeVisible();
  expect([frame('switch', 'On'), frame('tab', 'Chats'), frame('button', 'Picked')]).toEqual([3, 3, 3]);
  for (const [role, name] of [
    ['switch', 'Off'],
    ['tab', 'Calls'],
    ['button', 'Other'],
  ] as const) {
    expect(getComputedStyle(page.getByRole(role, { name }).element()).outlineStyle).toBe('none');
  }
});
