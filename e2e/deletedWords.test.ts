import { expect } from 'vitest';
import { meet, press, said, write } from './chatPage';
import { it } from './world';

it('shows deleted words nowhere: not in a reply that has begun, nor in an open menu, the lists or a quote', async ({
  backend,
  invite,
}) => {
  const people = [await invite('Ada'), await invite('Noor')] as const;
  const { id } = await meet(backend, 'friends', [...people]);
  const [ada, noor] = [people[0].page, people[1].page];
  await Promise.all([ada, noor].map((page) => page.goto(`/thread/${id}`)));
  const open = (page: typeof ada, words: string) => page.getByText(words, { exact: true }).click();
  const button = (page: typeof ada, name: string) => page.getByRole('button', { name, exact: true });

  for (const [words, step] of [
    ['my secret plan', () => button(ada, 'Reply').click()],
    ['my other plan', () => button(ada, 'Copy').waitFor()],
  ] as const) {
    await write(noor, words);
    await open(ada, words);
    await step();
    await open(noor, words);
    await button(noor, 'Delete for everyone').click();
    await press(noor, 'Delete for everyone');
    await expect.poll(() => ada.getByText(words).count()).toBe(0);
    await expect.poll(() => button(ada, 'Copy').count()).toBe(0);
    await ada.keyboard.press('Escape');
  }

  await write(noor, 'The party is at 8');
  await open(ada, 'The party is at 8');
  await button(ada, 'Delete for me').click();
  await ada.getByText('Deleted for you').waitFor();
  await said(noor, /The party is at 8/).click();
  await button(noor, 'Reply').click();
  await write(noor, 'I will be late');
  await said(ada, /I will be late/).waitFor();
  await ada.getByText('Message deleted', { exact: true }).waitFor();
  await expect.poll(() => ada.getByText(/The party is at 8/).count()).toBe(0);
  await write(ada, 'Never mind');
  await open(ada, 'Never mind');
  await button(ada, 'Delete for me').click();
  await press(ada, /^Back/);
  await ada.goto('/signals');
  await ada.getByText('Groups').first().click();
  await ada.getByText('Message deleted').first().waitFor();
  expect(
    await ada
      .getByText(/Never mind/)
      .filter({ visible: true })
      .count(),
  ).toBe(0);
});
