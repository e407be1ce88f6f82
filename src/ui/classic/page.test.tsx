/*
 * Checks the classic page parts in a real browser, through computed styles, measured boxes and
 * accessible roles. Each test draws its elements with `draw`, which keeps the cleanup in the
 * shared `leave`, and the hook after each test takes the drawing away again. The first assertion
 * on a drawing is usually awaited, so that the plain, immediate reads after it find the elements
 * in place.
 */
import type { ReactElement } from 'react';
import { Text } from 'react-native';
import { afterEach, expect, it, vi } from 'vitest';
import { page } from 'vitest/browser';
import { show } from '@/testing/stage';
import { FieldRow } from './FieldRow';
import { Top } from './Page';
import { QrTile } from './QrTile';
import { Said } from './Said';
import { SkeletonPage } from './Skeleton';
import { Group } from './surfaces';
import { SectionTitle } from './titles';

/**
 * Does nothing until something has been drawn, so that the hook can call it even if a test fails
 * before its first `draw`.
 */
let leave = () => {};
/**
 * Keeps one cleanup at a time. A test that draws twice must call `leave` in between, or the first
 * drawing would stay on the page.
 */
const draw = (what: ReactElement) => (leave = show(what));
afterEach(() => leave());

it('shows a way back only where there is one, and what stands at the right there', async () => {
  draw(<Top right={<Text>Edit</Text>} />);
  const edit = page.getByText('Edit');
  await expect.element(edit).toBeVisible();
  // Without a back button at the left, the text must still end exactly at the right edge of the
  // window.
  expect(edit.element().getBoundingClientRect().right).toBe(innerWidth);
  expect(page.getByRole('button').query()).toBeNull();
  // Takes the first `Top` away, so that the search for a button below sees the second one alone.
  leave();

  const back = vi.fn<() => void>();
  draw(<Top close onBack={back} />);
  await page.getByRole('button', { name: 'Close' }).click();
  expect(back).toHaveBeenCalledTimes(1);
});

it('draws lines between the rows of a group that are there', async () => {
  draw(
    <Group>
      {null}
      <Text>One</Text>
      {false}
      {0}
      {''}
      <Text>Two</Text>
    </Group>,
  );
  await expect.element(page.getByText('Two')).toBeVisible();
  // The text's parent is the wrapper that `Group` puts around each row, and that wrapper carries
  // the line.
  const lines = ['One', 'Two'].map((row) => page.getByText(row).element().parentElement as HTMLElement);
  // The null, false, 0 and empty string between the rows count for nothing: "Two" is the second
  // row and has the single line.
  expect(lines.map((row) => getComputedStyle(row).borderTopWidth)).toEqual(['0px', '1px']);
});

it('counts up to 99, and nothing when there is nothing', async () => {
  draw(
    <>
      {[0, 99, 100].map((count) => (
        <SectionTitle key={count} count={count}>
          Asking
        </SectionTitle>
      ))}
    </>,
  );
  await expect.element(page.getByRole('heading').first()).toBeVisible();
  const sections = page.getByRole('heading').elements();
  // The badge's text follows the title's directly in the parent, so 99 reads "Asking99", 100 reads
  // "Asking99+" and 0 adds nothing.
  expect(sections.map((heading) => heading.parentElement?.textContent)).toEqual(['Asking', 'Asking99', 'Asking99+']);
});

it('speaks of failures at once, and has nothing to say without words', async () => {
  draw(
    <>
      <Said>Saved.</Said>
      <Said error>That code has run out.</Said>
      <Said error>{''}</Said>
    </>,
  );
  await expect.element(page.getByText('Saved.')).toHaveAttribute('aria-live', 'polite');
  await expect.element(page.getByRole('alert')).toHaveTextContent('That code has run out.');
  // The one match is "Saved."; the failure relies on its alert role instead, and the empty message
  // leaves no live region behind.
  expect(document.querySelectorAll('[aria-live]').length).toBe(1);
});

it('keeps the edge of a wrong field while somebody writes in it', async () => {
  draw(
    <>
      <FieldRow label="Code" value="AB" onChangeText={() => {}} error />
      <FieldRow label="Name" value="" onChangeText={() => {}} />
    </>,
  );
  const look = (label: string) => {
    // Copies the two values out, because the object from `getComputedStyle` is live and would
    // change with the focus later.
    const { borderColor, backgroundColor } = getComputedStyle(
      page.getByLabelText(label).element().parentElement as HTMLElement,
    );
    return { borderColor, backgroundColor };
  };
  await page.getByLabelText('Name').click();
  // Taken while "Name" has the focus: the wrong field at rest, and a correct field being written
  // in.
  const [wrong, written] = [look('Code'), look('Name')];
  await page.getByLabelText('Code').click();
  // With the focus on the wrong field, its ground must be that of a focused field while its border
  // stays that of the error. It polls because the new look may not be there right after the click.
  await expect.poll(() => look('Code')).toEqual({ ...written, borderColor: wrong.borderColor });
});

it('speaks of a code and of a page that loads as one thing each', async () => {
  draw(
    <>
      <QrTile value="https://velmora.app/join/AB12CD" label="The invite as a code" />
      <SkeletonPage label="Loading the plan" lines={3} />
    </>,
  );
  const tile = page.getByRole('img', { name: 'The invite as a code' });
  await expect.element(tile).toBeVisible();
  const { width, height } = tile.element().getBoundingClientRect();
  expect([width, height]).toEqual([190, 190]);
  expect(page.getByRole('progressbar', { name: 'Loading the plan' }).element().children.length).toBe(5);
});
