/*
 * Mounts the whole kit page in a real browser and uses it as a person would. The first test checks
 * the headings and tries the moving rows and the shared toggle; the second opens and closes the
 * sheet. Each test stores its cleanup in `release`, which runs after it even when an expectation
 * fails.
 */
import { afterEach, expect, it } from 'vitest';
import { page } from 'vitest/browser';
import { standStill } from '@/testing/motion';
import { show } from '@/testing/stage';
import { KitScreen } from './KitScreen';

standStill();

const SECTIONS = [
  'Surfaces',
  'Buttons',
  'Chips',
  'Toggles and checks',
  'Segments and tabs',
  'Lists and forms',
  'Hexagons',
  'Home',
  'Circles',
  'Thread',
  'Actions and calls',
  'Motion',
  'Sheet',
  'Tab bar',
  'Couples room · garnet',
];

/**
 * Starts as a function that does nothing, so the cleanup can run even if a test fails before it
 * has shown anything.
 */
let release = () => {};
afterEach(() => release());

/**
 * The match is exact because names on the page overlap: "Delete" would otherwise also find
 * "Delete, not armed".
 */
const button = (name: string) => page.getByRole('button', { name, exact: true });

it('shows every kind of piece, and lets the moving ones be tried', async () => {
  release = show(<KitScreen />);
  await expect.element(page.getByText('Reduce motion is on', { exact: false })).toBeInTheDocument();
  const headings = page.getByRole('heading').elements();
  expect(headings.map(({ textContent }) => textContent)).toEqual(expect.arrayContaining(SECTIONS));
  for (const piece of ['Roll', 'Pause loops']) await expect.element(button(piece)).toBeInTheDocument();

  // The rows begin as 1, 2, 3. Delete takes the first and leaves 2, 3; Add then puts 4 in front,
  // which gives 4, 2, 3.
  await button('Delete').click();
  await button('Add').last().click(); // the first is in a call
  await expect.element(page.getByText('Row 4')).toBeVisible();
  await expect.element(page.getByText('Row 1', { exact: true })).not.toBeInTheDocument();

  await page.getByRole('switch', { name: 'With a toggle' }).click(); // one value for all of them
  await expect.element(page.getByRole('switch', { name: 'Toggle', exact: true })).not.toBeChecked();
  await expect.element(page.getByRole('switch', { name: 'Toggle off' })).toBeChecked();
});

it('opens its sheet from any tab bar, and closes it with whatever stands in it', async () => {
  release = show(<KitScreen />);
  await button('Open the sheet').click();
  await button('Join a circle').click();
  await expect.element(button('Done')).not.toBeInTheDocument();
  await page.getByRole('button', { name: 'Send a check-in' }).last().click();
  await button('Done').click();
  await expect.element(button('Done')).not.toBeInTheDocument();
});
