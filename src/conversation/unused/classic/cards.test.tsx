/*
 * Checks in a browser page that a check-in takes a single answer, and what ReadBy shows for
 * different numbers of readers. Each test keeps the result of show in release, which runs after
 * the test so that its elements are gone before the next one searches the page.
 */
import { afterEach, expect, it, vi } from 'vitest';
import { page } from 'vitest/browser';
import { standStill } from '@/testing/motion';
import { show } from '@/testing/stage';
import type { RowReader } from '../../thread/messages/rowPeople';
import { CheckInCard } from './CheckInCard';
import { ReadBy } from '../../thread/messages/ReadBy';

/**
 * Does nothing at first, so afterEach has something to call even if the first test fails before
 * show returns.
 */
let release = () => {};
afterEach(() => release());
standStill();

// Buttons are found by phrase, while the callback gets the stored key: "Later" reads "Not yet".
// The second click is forced, as a normal one would wait for a disabled button to become enabled.
it('takes one answer to a check-in, and lets it stand', async () => {
  const onAnswer = vi.fn<(answer: string) => void>();
  const answers = ['Home now', 'Later'];
  release = show(<CheckInCard from="Ada" fromUserId={null} title="Home safe?" answers={answers} onAnswer={onAnswer} />);
  await page.getByRole('button', { name: 'Answer: Not yet' }).click();
  await page.getByRole('button', { name: "Answer: I'm home" }).click({ force: true });
  await expect.element(page.getByRole('button', { name: 'Answer: Not yet', pressed: true })).toBeDisabled();
  expect(onAnswer.mock.calls).toEqual([['Later']]);
});

// Seven readers are expected as five initials, and an empty list as the plain line.
it.each<[line: string, readers: number, shown: string]>([
  ['Read by everyone', 2, 'read byRR'],
  ['Read by Ada, Ben and 5 others', 7, 'read byRRRRR'],
  ['Read by Ada', 0, 'Read by Ada'],
])('%s with %i readers shows "%s"', async (line, count, shown) => {
  // The index is the key, because all readers share one letter.
  const readers = Array.from({ length: count }, (_, n): RowReader => {
    return { key: `${n}`, letter: 'Reader', tone: 'sage', userId: null };
  });
  release = show(<ReadBy line={line} readers={readers} />);
  await expect.element(page.getByRole('group', { name: line })).toHaveTextContent(shown);
});
