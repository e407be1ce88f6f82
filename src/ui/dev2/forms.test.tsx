import type {} from '@vitest/browser-playwright';
import { type ReactNode, useState } from 'react';
import { Text } from 'react-native';
import { afterEach, expect, it, vi } from 'vitest';
import { cdp, page, userEvent } from 'vitest/browser';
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
  await expect.element(page.getByText(first).first()).toBeVisible();
}

const nothing = () => {};

function Code({ letters = false, start = '' }) {
  const [code, setCode] = useState(start);
  return (
    <>
      <Text>Typed: {code}</Text>
      <CodeBoxes value={code} onChange={setCode} letters={letters} />
    </>
  );
}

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
  (field.element() as HTMLElement).focus();
  await cdp().send('Input.insertText', { text: pasted } as never); // as a paste does
  await expect.element(page.getByText(`Typed: ${code}`, { exact: true })).toBeVisible();
  await expect.element(page.getByRole('textbox', { name: `Code, ${code.length} of 6` })).toHaveValue(code);
});

it('takes a code key by key, and no seventh', async () => {
  await open(<Code start="48" />, 'Typed: 48');
  await page.getByText('8', { exact: true }).click(); // a box, which gives the field beside it the focus
  await userEvent.keyboard('0x7219{Backspace}3');
  await expect.element(page.getByText('Typed: 480723')).toBeVisible();
  await expect.element(page.getByRole('textbox', { name: 'Code, 6 of 6' })).toHaveFocus();
});

it('opens one row of an accordion at a time', async () => {
  const items = ['One', 'Two'].map((title) => ({ title, body: <Text>Body of {title}</Text> }));
  await open(<Accordion items={items} />, 'One');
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
  expect(page.getByRole('button').elements()).toHaveLength(1);
});

it('shakes a field when an error comes up, and not when it changes', async () => {
  let say: (error: string | null) => void = nothing;
  function Name() {
    const [error, setError] = useState<string | null>(null);
    say = setError;
    return <Input label="Name" error={error} />;
  }
  await open(<Name />, 'Name');
  const field = page.getByRole('textbox', { name: 'Name' });
  const rest = field.element().getBoundingClientRect().x;
  const shakes = async (error: string | null) => {
    say(error);
    let far = 0;
    for (const end = performance.now() + 400; performance.now() < end;) {
      await new Promise(requestAnimationFrame);
      far = Math.max(far, Math.abs(field.element().getBoundingClientRect().x - rest));
    }
    return far > 1;
  };
  expect(await shakes('Too short.')).toBe(true);
  await expect.element(page.getByText('Too short.')).toBeVisible();
  expect(await shakes('Taken.')).toBe(false);
  expect(await shakes(null)).toBe(false);
  expect(await shakes('Taken.')).toBe(true);
});
