/*
 * Runs the birthday hooks and the field in a browser against a backend that is played by
 * `answers`. Three readers of one person's birthday stand beside the user's own field. A save
 * through the field changes `born` and forgets the remembered birthdays, which makes the readers
 * ask again, and `asked` counts the reads that get through.
 */
import type {} from '@vitest/browser-playwright';
import { Text } from 'react-native';
import { afterEach, beforeEach, expect, it } from 'vitest';
import { page } from 'vitest/browser';
import { SignedIn } from '@/testing/signedIn';
import { standStill } from '@/testing/motion';
import { show } from '@/testing/stage';
import { BirthdayField } from './BirthdayField';
import { type Birthday, birthdayLabel } from './birthdayRules';
import { setMyBirthday } from './birthdays';
import { useBirthday, useMyBirthday } from './useBirthday';

let born: Birthday;
let asked: number;
/**
 * Does nothing at first, so that `afterEach` can call it even if a test fails before `show` has
 * answered.
 */
let release = () => {};
beforeEach(() => {
  born = { month: 1, day: 31, year: null };
  asked = 0;
});
afterEach(() => release());

standStill();

const answers = {
  birthday_of() {
    asked++;
    return [born];
  },
  birthdays: () => [born],
  set_my_birthday({ body }: { body: Record<string, unknown> }) {
    born = { month: Number(body.p_month), day: Number(body.p_day), year: null };
  },
};

function Shown() {
  const birthday = useBirthday('Imke');
  return <Text>Born {birthday ? birthdayLabel(birthday) : String(birthday)}</Text>;
}

function Mine() {
  const { birthday, reload } = useMyBirthday();
  async function change(next: Birthday | null) {
    if (next) await setMyBirthday(next);
    // The save already tells the readers that use `useBirthday`, but `useMyBirthday` doesn't
    // listen for that and needs this call.
    reload();
  }
  // Undefined means not known yet. A null would show the field with its placeholder.
  return birthday === undefined ? null : <BirthdayField value={birthday} onChange={(next) => void change(next)} />;
}

it('asks once for all who show a birthday, and tells them of another one', async () => {
  release = show(
    <SignedIn answers={answers}>
      <Shown />
      <Shown />
      <Shown />
      <Mine />
    </SignedIn>,
  );
  // Waits until all three readers show the words, since each sets its state in its own time.
  const shown = (words: string) => expect.poll(() => page.getByText(`Born ${words}`).elements().length).toBe(3);
  await shown('31 January');
  expect(asked).toBe(1);

  await page.getByRole('button', { name: 'Birthday: 31 January' }).click();
  await page.getByRole('button', { name: 'April' }).click(); // has no such day
  await page.getByRole('button', { name: 'Done, 30 April' }).click();
  await shown('30 April');
  await expect.element(page.getByRole('button', { name: 'Birthday: 30 April' })).toBeVisible();
  // One more read, not three: the readers are told together, and the first to ask starts the read
  // that the others share.
  expect(asked).toBe(2);
});
