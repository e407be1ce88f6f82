/*
 * Tests code boxes, accordion, list rows and inputs in a real browser, with real focus, keys and
 * layout. `open` mounts a tree, stores its clean-up in `leave` and waits for a text, so that a
 * test begins on a drawn page. Small components such as `Code` and `Name` hold the state that a
 * screen would hold. For the shake, frames are held and passed by hand, so the position is read at
 * known moments.
 */
import type {} from '@vitest/browser-playwright';
import { type ReactNode, useState } from 'react';
import { Text } from 'react-native';
import { afterEach, expect, it, vi } from 'vitest';
import { cdp, page, userEvent } from 'vitest/browser';
import { holdFrames } from '@/testing/frames';
import { show } from '@/testing/stage';
import { Accordion } from './Accordion';
import { CodeBoxes } from './CodeBoxes';
import { Input } from './Input';
import { ListGroup } from './ListGroup';
import { ListRow } from './ListRow';

let leave = () => {};
afterEach(() => leave());

async function open(what: ReactNode, first: string) {
  leave = show(<>{what}</>);
  // `first()` because the text may stand on the page more than once, and a locator with several
  // matches would fail.
  await expect.element(page.getByText(first).first()).toBeVisible();
}

/**
 * Prints the state next to the boxes, so a test sees what `onChange` delivered apart from what the
 * field holds.
 */
function Code({ letters = false, start = '' }) {
  const [code, setCode] = useState(start);
  return (
    <>
      <Text>Typed: {code}</Text>
      <CodeBoxes value={code} onChange={setCode} letters={letters} />
    </>
  );
}

// Each row holds the pasted text, the expected code and whether letters count. Filtering has to
// come before the cut to six: 'AB1-2CD' cut first would be 'AB1-2C' and end as 'AB12C'. An 'ä' is
// dropped, not turned into 'A'.
it.each([
  ['ab-12 cd9', 'AB12CD', true],
  ['AB1-2CD', 'AB12CD', true],
  [' a b 1 2 c d ', 'AB12CD', true],
  ['äb1_2.c', 'B12C', true],
  ['12 34-5x678', '123456', false],
  ['Your code: 482 915', '482915', false],
  ['no code', '', false],
])('takes a pasted "%s" as %s', async (pasted, code, letters) => {
  await open(<Code letters={letters} />, 'Typed:');
  const field = page.getByRole('textbox', { name: 'Code, 0 of 6' });
  await expect.element(field).toHaveValue('');
  // The text is inserted wherever the focus is, so the field needs it first.
  (field.element() as HTMLElement).focus();
  await cdp().send('Input.insertText', { text: pasted } as never); // as a paste does
  await expect.element(page.getByText(`Typed: ${code}`, { exact: true })).toBeVisible();
  await expect.element(page.getByRole('textbox', { name: `Code, ${code.length} of 6` })).toHaveValue(code);
});

it('takes a code key by key, and no seventh', async () => {
  await open(<Code start="48" />, 'Typed: 48');
  await page.getByText('8', { exact: true }).click(); // a box, which gives the field beside it the focus
  // From 48, 0 gives 480, x is refused, and 7, 2 and 1 fill up to 480721. The 9 finds no room,
  // Backspace leaves 48072, and 3 makes 480723.
  await userEvent.keyboard('0x7219{Backspace}3');
  await expect.element(page.getByText('Typed: 480723')).toBeVisible();
  await expect.element(page.getByRole('textbox', { name: 'Code, 6 of 6' })).toHaveFocus();
});

it('opens one row of an accordion at a time', async () => {
  const items = ['One', 'Two'].map((title) => ({ title, body: <Text>Body of {title}</Text> }));
  await open(<Accordion items={items} />, 'One');
  // Looked up anew at each use, so it means whichever row is open then. With two open, the check
  // below would fail for finding more than one.
  const opened = page.getByRole('button', { expanded: true });
  await page.getByRole('button', { name: 'One' }).click();
  await page.getByRole('button', { name: 'Two' }).click();
  await expect.element(opened).toHaveTextContent('Two');
  await expect.element(page.getByText('Body of Two')).toBeVisible();
  await expect.element(page.getByText('Body of One')).not.toBeInTheDocument();
  await opened.click();
  await expect.element(page.getByText(/Body/)).not.toBeInTheDocument();
});

it('is a button with both its lines where a row can be pressed, and plain words where not', async () => {
  const press = vi.fn<() => void>();
  await open(
    <ListGroup title="Circle">
      <ListRow title="Notifications" sub="Off" onPress={press} />
      {null}
      <ListRow title="Made in March" />
    </ListGroup>,
    'Circle',
  );
  await page.getByRole('button', { name: 'Notifications, Off', exact: true }).click();
  expect(press).toHaveBeenCalledOnce();
  // One button in all, so the row without `onPress` isn't one.
  expect(page.getByRole('button').elements()).toHaveLength(1);
});

it('calls a field what it was told to be called, before the words above it', async () => {
  await open(<Input label="Name" accessibilityLabel="Name of the circle" />, 'Name');
  await expect.element(page.getByRole('textbox', { name: 'Name of the circle', exact: true })).toBeVisible();
});

it('shakes a field when an error comes up, and not when it changes', async () => {
  function Name() {
    const [error, setError] = useState('');
    // Each key becomes a text to press, and its value is the error that press sets; the empty one
    // clears it.
    const errors = { Shorten: 'Too short.', Take: 'Taken.', Mend: '' };
    return (
      <>
        <Input label="Name" error={error} />
        {Object.entries(errors).map(([name, next]) => (
          <Text key={name} onPress={() => setError(next)}>
            {name}
          </Text>
        ))}
      </>
    );
  }
  await open(<Name />, 'Name');
  const x = () => page.getByRole('textbox', { name: 'Name' }).element().getBoundingClientRect().x;
  // The place to compare with, so it has to be read before the first error.
  const rest = x();
  const frames = holdFrames();
  const moves = async (press: string) => {
    (page.getByText(press, { exact: true }).element() as HTMLElement).click();
    // Looks 40 into the motion, then lets 400 more pass, by when the field must be back where it
    // was.
    await frames.pass(40);
    const isAway = Math.abs(x() - rest) > 1;
    await frames.pass(400);
    expect(x()).toBeCloseTo(rest);
    return isAway;
  };
  try {
    // The order matters: the error goes from none to 'Too short.', to 'Taken.', to none and to
    // 'Taken.' again. The same text shakes the field only the second time, when no error stood
    // there before it.
    expect(await moves('Shorten')).toBe(true);
    expect(await moves('Take')).toBe(false);
    expect(await moves('Mend')).toBe(false);
    expect(await moves('Take')).toBe(true);
  } finally {
    // Runs after a failed expectation too, so held frames don't outlast the test.
    frames.release();
  }
  await expect.element(page.getByText('Taken.')).toBeVisible();
});
