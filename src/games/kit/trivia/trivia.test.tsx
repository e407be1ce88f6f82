/*
 * Draws trivia parts in a browser and checks them by role, accessible name, text and enabled
 * state, as a screen reader would find them. The first two tests pass fixed props; the last keeps
 * its count in a small stateful wrapper, so a press goes out through onChange and comes back as a
 * new value.
 */
import { useState } from 'react';
import { expect, it } from 'vitest';
import { page } from 'vitest/browser';
import { show } from '@/testing/stage';
import { AnswerRow, Answers } from './AnswerRow';
import { LengthCard } from './LengthCard';
import { TriviaLine } from './TriviaLine';

it('tells those who listen how an answer went, and everybody who picked it', async () => {
  const names = ['Noor', 'Ada', 'Sam', 'Bo', 'Chidi', 'Émile', 'Wei'];
  const release = show(
    <Answers question="Where is the Louvre?">
      <AnswerRow
        index={1}
        label="Paris"
        state="wrong"
        me="Noor"
        pickers={names.map((name) => ({ userId: name, name }))}
      />
    </Answers>,
  );
  // Index 1 becomes the letter B. Noor's id equals me, so that name is said as "you", and the
  // other six follow in their given order.
  const said = 'B. Paris. Picked, not right. Picked by you, Ada, Sam, Bo, Chidi, Émile, Wei';
  await expect.element(page.getByRole('radio', { name: said, exact: true })).toBeDisabled();
  release();
});

it('tells of an error as it comes up, but not of each second', async () => {
  const release = show(
    <>
      <TriviaLine tone="error">Try again.</TriviaLine>
      <TriviaLine tone="clock">0:17 to pick</TriviaLine>
    </>,
  );
  await expect.element(page.getByRole('alert')).toHaveTextContent(/^Try again\.$/);
  // closest starts at the element itself and climbs, so null means that neither the clock line nor
  // anything around it is a polite live region.
  expect(page.getByText('0:17 to pick').element().closest('[aria-live="polite"]')).toBeNull();
  release();
});

function Length({ steps }: { steps: number[] }) {
  const [count, setCount] = useState(7);
  return <LengthCard title="Questions" hint="" value={count} steps={steps} onChange={setCount} />;
}

it('goes from one length to the next, and no further than there are', async () => {
  const release = show(<Length steps={[5, 7, 10]} />);
  const fewer = page.getByRole('button', { name: 'Fewer questions' });
  const more = page.getByRole('button', { name: 'More questions' });
  // The count starts at 7, the middle step: one press reaches 10, then two presses back go by way
  // of 7 to 5.
  await more.click();
  await expect.element(page.getByText('10', { exact: true })).toBeVisible();
  await expect.element(more).toBeDisabled();
  await fewer.click();
  await fewer.click();
  await expect.element(page.getByText('5', { exact: true })).toBeVisible();
  await expect.element(fewer).toBeDisabled();
  release();
});
