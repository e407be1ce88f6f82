import type {} from '@vitest/browser-playwright';
import { afterEach, expect, it } from 'vitest';
import { page } from 'vitest/browser';
import { show } from '@/testing/stage';
import { SecretComposer } from './SecretComposer';

let release = () => {};
afterEach(() => release());

it('sends words alone, and gives back what was not sent unless something new was written', async () => {
  const sent: { text: string; isAgain: boolean; answer: (isSent: boolean) => void }[] = [];
  const onSend = (text: string, isAgain: boolean) => new Promise((answer) => sent.push({ text, isAgain, answer }));
  release = show(<SecretComposer placeholder="Write" maxLength={2000} onSend={onSend} />);
  const field = page.getByRole('textbox', { name: 'Write' });
  const send = page.getByRole('button', { name: 'Send' });
  await field.fill('   ');
  await expect.element(send).toBeDisabled();

  await field.fill(' Hello ');
  await send.click();
  await expect.element(field).toHaveValue('');
  sent[0]?.answer(false);
  await expect.element(field).toHaveValue('Hello');
  await send.click();
  await field.fill('Something new');
  sent[1]?.answer(false);
  await new Promise((done) => setTimeout(done, 50));
  await expect.element(field).toHaveValue('Something new');
  await field.fill('Hello'); // written anew
  await send.click();
  expect(sent.map(({ text, isAgain }) => [text, isAgain])).toEqual([
    ['Hello', false],
    ['Hello', true],
    ['Hello', false],
  ]);
});
