/*
 * Drives the couple's settings screen in a browser page, over a fake stage whose backend answers
 * each test can replace. `open` mounts the screen within the couple's layers and leaves in
 * `release` what takes it away again. The lock outlives the mounted screen, so the hook after each
 * test turns it off as well. The tests act through roles and visible words, then look at the
 * stored lock, the requests sent or the failures reported.
 */
import type {} from '@vitest/browser-playwright';
import { afterEach, expect, it, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { setOwner } from '@/backend/data/owner';
import { PeopleStage } from '@/circles/people/people.fake';
import { biometrics } from '@/platform/kept/biometrics';
import { circleOf, idOf, ME } from '@/testing/signedIn';
import { standStill } from '@/testing/motion';
import { show } from '@/testing/stage';
import { readConfig, readTries } from '../lock/lockDevice';
import { couplesLock } from '../lock/useCouplesLock';
import { CoupleLayers } from '../room/CoupleLayers';
import { notePartner, takePartner } from '../room/lastPartner';
import { CoupleSettingsScreen } from './CoupleSettingsScreen';

/**
 * Does nothing until `open` replaces it, so the hook below can call it even after a test that
 * failed before mounting.
 */
let release = () => {};
// The screen goes first, so that it isn't there to react when the lock is turned off. The spies
// are restored last, or the next test would inherit their answers.
afterEach(async () => {
  release();
  await couplesLock.turnOff();
  vi.restoreAllMocks();
});
standStill();

const person = { hex_tone: 'sage', role: 'member' };
/**
 * The two names make up the placeholder "Ines and Noor" of the room's name field, and "Noor" is
 * whom the leave dialog speaks of.
 */
const both = [
  { ...person, member_id: idOf(101), user_id: ME, display_name: 'Ines', is_self: true },
  { ...person, member_id: idOf(102), user_id: idOf(2), display_name: 'Noor', is_self: false },
];
type Stage = Parameters<typeof PeopleStage>[0];

/**
 * `answers` is spread after the default, so a test may replace the list of members too. An empty
 * `rooms` stands for a user without a couple's room.
 */
function open(answers: Stage['answers'] = {}, rooms = [circleOf(1, 'Us', 'couple')]) {
  release = show(
    <PeopleStage rooms={rooms} answers={{ constellation_members: () => both, ...answers }}>
      <CoupleLayers onExit={() => {}}>
        <CoupleSettingsScreen />
      </CoupleLayers>
    </PeopleStage>,
  );
}

/**
 * Without `exact` a name would also match as a part of a longer one.
 */
const button = (name: string) => page.getByRole('button', { name, exact: true });
const words = (text: string | RegExp) => expect.element(page.getByText(text)).toBeVisible();
const lockSwitch = page.getByRole('switch', { name: 'Lock the couples room', exact: true });
/**
 * Each click is awaited before the next, which keeps the digits in order.
 */
async function type(pin: string) {
  for (const digit of pin) await button(digit).click();
}

it('sets the lock with a PIN typed twice, and takes it off only for whoever knows it', async () => {
  vi.spyOn(biometrics, 'isReady').mockResolvedValue(true);
  // The first request for a fingerprint or face is cancelled; further down the same spy is told to
  // confirm.
  const confirm = vi.spyOn(biometrics, 'confirm').mockResolvedValue('cancelled');
  open();
  await lockSwitch.click();
  await type('045');
  // Three digits are one too few. The next digit completes 0451 and frees the button.
  await expect.element(button('Next')).toBeDisabled();
  await type('1');
  await button('Next').click();
  // One digit more than the first entry, so the two differ. The mismatch discards both, which is
  // why 0451 is typed twice again below.
  await type('04510');
  await button('Set PIN').click();
  await words("Those PINs didn't match. Choose one again.");
  await type('0451');
  await button('Next').click();
  await type('0451');
  await button('Set PIN').click();
  await words('The lock is on. Also unlock with fingerprint or face?');
  await button('Use fingerprint or face').click();
  // A cancelled check doesn't undo the lock: it stays on with `bio` false, and its record holds
  // the length of 0451, which is 4.
  await expect.element(page.getByRole('switch', { name: /^Also unlock/, checked: false })).toBeVisible();
  expect(await readConfig()).toMatchObject({ user: ME, bio: false, record: { length: 4 } });

  await lockSwitch.click();
  await words('Enter your PIN to turn the lock off.');
  // No button follows: the fourth digit reaches the stored length and the PIN is checked at once.
  await type('1111');
  await words("That PIN didn't match. Try again.");
  expect((await readTries()).failures).toBe(1);
  // Leaves the lock on, with one failure counted.
  await button('Cancel').click();
  confirm.mockResolvedValue('confirmed');
  await page.getByRole('switch', { name: /^Also unlock/ }).click();
  await vi.waitFor(async () => expect((await readConfig())?.bio).toBe(true));

  await button('Change PIN').click();
  // The current PIN is asked for before a new one can be chosen, and again its fourth digit is
  // enough.
  await type('0451');
  await words('Choose a new PIN of 4 to 6 digits.');
  await type('123456');
  await button('Next').click();
  await type('123456');
  await button('Set PIN').click();
  // The new PIN changes the length from 4 to 6, while the consent to fingerprint or face is kept.
  await vi.waitFor(async () => expect(await readConfig()).toMatchObject({ bio: true, record: { length: 6 } }));
  await lockSwitch.click();
  // Now it takes six digits until the PIN is checked, and the right one removes the whole
  // configuration.
  await type('123456');
  await expect.element(lockSwitch).not.toBeChecked();
  expect(await readConfig()).toBeNull();
});

it('sets the PIN that was typed on a keyboard, where Enter goes on', async () => {
  open();
  await lockSwitch.click();
  await words('Choose a PIN of 4 to 6 digits.');
  // The first Enter comes after three digits and must change nothing, so that the 1 still joins
  // them. The second Enter finds 0451 and goes on.
  await userEvent.keyboard('045{Enter}1{Enter}');
  await words('Enter it again.');
  await userEvent.keyboard('0451{Enter}');
  await vi.waitFor(async () => expect(await readConfig()).toMatchObject({ record: { length: 4 } }));
});

it('names the room, says why it kept its name, and forgets the name for that of the two', async () => {
  const sent: unknown[] = [];
  let refuse = false;
  open({
    rename_constellation({ body }) {
      // Noted before the refusal below, so a request that fails is in the list too.
      sent.push(body.p_name);
      if (refuse) throw new TypeError('Failed to fetch');
      return body.p_name;
    },
  });
  const field = page.getByRole('textbox', { name: 'Room name' });
  // A room called "Us" counts as one without a name of its own: the field is empty and the
  // members' names show as its placeholder.
  await expect.element(field).toHaveAttribute('placeholder', 'Ines and Noor');
  await expect.element(field).toHaveValue('');
  // Blanks alone are the same as the empty name that is there already, so there is nothing to
  // save.
  await field.fill('  ');
  await expect.element(button('Save name')).not.toBeInTheDocument();
  await field.fill(' Home ');
  await button('Save name').click();
  await words('Saved.');
  await expect.element(field).toHaveValue('Home');
  refuse = true;
  vi.spyOn(console, 'error').mockImplementation(() => {}); // reports
  // Emptying a field that held a name offers the way back to the members' names instead of "Save
  // name".
  await field.fill('');
  await button('Use our names').click();
  await words("The name didn't change. Try again.");
  // " Home " went out without its blanks, and the emptied name went out as "Us".
  expect(sent).toEqual(['Home', 'Us']);
});

it('removes nothing of a room that could not be closed, and closes it although its files could not be removed', async () => {
  setOwner(ME);
  notePartner('Noor');
  const fail = () => {
    throw new TypeError('Failed to fetch');
  };
  // Only the first attempt to leave fails; the second gets an answer. `media` fails throughout.
  open({ media: fail, leave_constellation: vi.fn<() => unknown>().mockImplementationOnce(fail) });
  const reports = vi.spyOn(console, 'error').mockImplementation(() => {});
  const failures = () => reports.mock.calls.map(([where]) => where);
  await button('Leave the room').click();
  await words(/Noor will see that the room was closed, but not why\.$/);
  await button('Close the room').click();
  await words("We couldn't close the room. It's still open. Try again.");
  // One report alone: the removal of files isn't even tried while the room stays.
  expect(failures()).toEqual(['[velmora] couples.settings.leave:']);
  expect(await takePartner()).toBe('Noor'); // or nobody would be told when the other one closes it
  await button('Close the room').click();
  await words('At /you');
  // Waited for, because leaving doesn't wait for the files: the user is at /you whether or not
  // their removal fails.
  await vi.waitFor(() => expect(failures()).toContain('[velmora] couples.leave.files:'));
  setOwner(null);
});

it('closes no room with the second of two quick taps, under which the button for it has come', async () => {
  const left = vi.fn<() => unknown>();
  open({ media: () => [], leave_constellation: left });
  await expect.element(button('Leave the room')).toBeVisible();
  // Clicks the element directly, without a locator's waiting for it to be ready, which would make
  // the taps too slow for this test.
  const press = (what: Element | null) => what instanceof HTMLElement && what.click();
  press(button('Leave the room').element());
  // A few frames let the confirmation appear, yet keep the second tap close to the first.
  for (let n = 0; n < 4; n++) await new Promise(requestAnimationFrame);
  const { x, y, width, height } = button('Close the room').element().getBoundingClientRect();
  // Taps whatever lies on top at the button's centre, as a finger would, and not necessarily the
  // button itself.
  press(document.elementFromPoint(x + width / 2, y + height / 2));
  await new Promise((done) => setTimeout(done, 200)); // it would be left at once
  expect(left).not.toHaveBeenCalled();
});

it('leads to the way into a room where there is none', async () => {
  open({}, []);
  await expect.element(page.getByText('At /couples')).toBeVisible();
});
