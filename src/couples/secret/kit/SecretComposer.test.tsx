import type {} from '@vitest/browser-playwright';
import { afterEach, expect, it } from 'vitest';
import { page } from 'vitest/browser';
import { show } from '@/testing/stage';
import { SecretComposer } from './SecretComposer';

let release = () => {};
afterEach(() => release());

it('sends words alone, and gives back what could not be taken unless something new was written', async () => {
  const sent: { text: string; answer: (isTaken: boolean) => void }[] = [];
  const onSend = (text: string) => new Promise((answer) => sent.push({ text, answer }));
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
  expect(sent.map(({ text }) => text)).toEqual(['Hello', 'Hello']);
});

it('says so where the field cuts what is pasted', async () => {
  release = show(<SecretComposer placeholder="Write" maxLength={2000} onSend={() => {}} />);
  const field = page.getByRole('textbox', { name: 'Write' });
  const notice = page.getByText('Messages can be up to 2,000 characters. The rest is left out.');
  await field.fill('x'.repeat(1999));
  await expect.element(notice).not.toBeInTheDocument();
  await field.fill('x'.repeat(2000));
  await expect.element(notice).toBeVisible();
});
