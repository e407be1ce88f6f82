/*
 * Drives the You tab in a real browser page, finding things by role and text as a user would.
 * `PeopleStage` answers the backend calls from the variables below, which a test may change midway
 * to play a later state of the server. `beforeEach` resets them, and `open` leaves its clean-up
 * function in `release` for `afterEach`. The last test shows `Appearance` by itself. The empty
 * type import only brings in the browser provider's type declarations.
 */
import type {} from '@vitest/browser-playwright';
import { router } from 'expo-router';
import type { ComponentProps } from 'react';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { page } from 'vitest/browser';
import { saveOutbox } from '@/backend/data/outbox';
import { setOwner } from '@/backend/data/owner';
import { PeopleStage } from '@/circles/people/people.fake';
import { losses } from '@/account/leaving';
import { dialogs } from '@/platform/screen/dialogs';
import { storage } from '@/platform/kept/storage';
import { LightContext, type LightContextValue } from '@/presence/LightContext';
import { lightUntil } from '@/presence/light.fake';
import { circleOf } from '@/testing/signedIn';
import { markLedgerStale } from '@/rooms/ledger/staleLedgers';
import type { Room } from '@/rooms/room';
import { standStill } from '@/testing/motion';
import { show } from '@/testing/stage';
import { Appearance } from './Appearance';
import { YouTab } from './YouTab';

/**
 * Most tests open this one circle, and its `memberId` also marks the user's own entry in the faked
 * answers.
 */
const family = circleOf(1, 'Family');
/**
 * Stands in for the call that sends a feeling, so a test can inspect its arguments or make it fail
 * once.
 */
const setFeeling = vi.fn<LightContextValue['setFeeling']>();
/** What the backend knows. */
let feeling: string | null;
/**
 * Loosely typed because one test answers null, which is no valid setting.
 */
let receipts: unknown;
/**
 * Counts the reads of the setting, which is how a test knows that a second read took place when
 * nothing on screen changes.
 */
let reads: number;
/**
 * Makes the write of the receipts fail like a lost connection, while reads go on working.
 */
let isRefusing: boolean;

/**
 * Does nothing until something is shown, so `afterEach` can call it in any case.
 */
let release = () => {};
beforeEach(() => {
  feeling = null;
  receipts = true;
  reads = 0;
  isRefusing = false;
  setFeeling.mockReset();
  // Failures are provoked on purpose here, and their console output would only clutter the
  // results.
  vi.spyOn(console, 'error').mockReturnValue();
});
afterEach(() => {
  // Takes the stage down while the mocks are still in place, so that nothing on it meets the real
  // functions.
  release();
  vi.restoreAllMocks();
});

standStill();

function open(rooms: readonly Room[], lists?: ComponentProps<typeof PeopleStage>['lists']) {
  const self = { member_id: family.memberId, display_name: 'Ines', is_self: true };
  // Months count from 0, so this is 1 May 2099 at 8:05 local time. Being built from local parts,
  // it reads as 8:05 in whatever time zone the test runs.
  const expires_at = new Date(2099, 4, 1, 8, 5).toISOString();
  release = show(
    <PeopleStage
      rooms={rooms}
      lists={lists}
      answers={{
        constellation_people: () => [self],
        // Built anew at each call, so a change of `feeling` shows with the next read of the
        // ledger.
        constellation_ledger: () => [{ ...self, glow: feeling, captured_at: new Date().toISOString(), expires_at }],
        my_join_requests: () => [{ id: 'request', kind: 'circle', name: 'Choir', state: 'declined', expires_at }], // waits no more
        my_read_receipts() {
          reads++;
          return receipts;
        },
        set_read_receipts({ body }) {
          if (isRefusing) throw new TypeError('Failed to fetch');
          // Echoes the requested value as the setting now in force.
          return body.p_on;
        },
      }}
    >
      <LightContext value={{ ...lightUntil(null), setFeeling }}>
        <YouTab />
      </LightContext>
    </PeopleStage>,
  );
}

/**
 * Finds a feeling by the word users see, which can differ from its key: "tired" is sent as `flat`.
 */
const chip = (word: string) => page.getByRole('button', { name: `Feeling ${word} until midnight` });
const words = (text: string | RegExp) => page.getByText(text);

it('shows a feeling as soon as it is picked, and a later one once the room has heard of it', async () => {
  open([family]);
  await chip('tired').click();
  await expect.element(words(/^tired, until 23:59/)).toBeVisible();
  // The null is the activity: the ledger names none, so none is sent along.
  expect(setFeeling).toHaveBeenCalledWith('flat', null, expect.any(Date));
  feeling = 'buzzing'; // from the sheet
  // Has the ledger read again. That read is later than the press and contains a feeling, so the
  // room's "excited" replaces the picked "tired".
  markLedgerStale();
  await expect.element(words(/^excited, until 8:05/)).toBeVisible();
  // Only the next call fails. The message must appear and the feeling from the room must stay, as
  // nothing was saved.
  setFeeling.mockRejectedValueOnce(new TypeError('Failed to fetch'));
  await chip('calm').click();
  await expect.element(words("You're offline. Check your connection and try again.")).toBeVisible();
  await expect.element(words(/^excited, until 8:05/)).toBeVisible();
});

it('lets nobody pick a feeling that no room would keep', async () => {
  // A direct chat is enough for the feelings to be enabled, although it isn't a circle.
  open([circleOf(2, 'Noor', 'direct')]);
  await expect.element(chip('calm')).toBeEnabled();
  // Removes the first stage before the second is shown; otherwise both would match the same
  // queries, and `release` would know only the later one.
  release();
  open([]);
  await expect.element(chip('calm')).toBeDisabled();
  await expect.element(page.getByRole('button', { name: 'Start or join a circle' })).toBeVisible();
});

it.each(['loading', 'failed'] as const)('does not say that there is no circle while that is %s', async (lists) => {
  open([], lists);
  await expect.element(page.getByRole('heading', { name: 'Your circles' })).toBeVisible();
  // `elements()` looks once and doesn't wait, so the heading is awaited first. The pattern covers
  // the line in the head as well as the offer to start or join.
  expect(words(/Not in a circle|Start or join/).elements()).toEqual([]);
});

it('puts the read receipts back when they were not changed, and keeps them when they cannot be read', async () => {
  open([family]);
  const receiptsSwitch = page.getByRole('switch', { name: 'Read receipts' });
  isRefusing = true;
  await receiptsSwitch.click();
  await expect.element(words('That was not changed. Try again.')).toBeVisible();
  // The switch is back on because the write failed, matching what the server still holds.
  await expect.element(receiptsSwitch).toBeChecked();
  isRefusing = false;
  await receiptsSwitch.click();
  await expect.element(receiptsSwitch).not.toBeChecked();
  // From here on a read gives no usable answer. Leaving the tab and coming back causes such a
  // read, and the switch has to stay off as last set.
  receipts = null;
  const before = reads;
  await page.getByRole('button', { name: 'Notifications' }).click();
  await expect.element(words('At /notifications')).toBeVisible();
  router.back();
  // Exactly one further read, which proves that the return to the tab asked again.
  await expect.poll(() => reads).toBe(before + 1);
  await new Promise((resolve) => setTimeout(resolve, 50)); // what was answered is drawn
  await expect.element(receiptsSwitch).not.toBeChecked();
});

it.each([
  ['Ines. Your profile', '/you-profile'],
  ['Change your profile picture', '/you-profile'],
  ['Your own feeling, an activity and how long', '/glow'],
  ['Who sees what. Place, feeling, battery', '/beacon'],
  ['Pause sharing. Go quiet for a while', '/dark'],
  ['See all your circles', '/constellations'],
  ['Family. Member', `/members/${family.id}`],
  ['Invitations', '/invitations'],
  ['Notifications', '/notifications'],
  ['Home layout. Circle first or chat first', '/home-layout'],
  ['Data and history. Kept for 30 days', '/beacon'],
  ['Devices. Where you are signed in', '/devices'],
  ['Profile. Picture, birthday, phone and email', '/you-profile'],
  ['People', '/people'],
  ['Permissions', '/permissions/grants'],
  ['Terms and privacy', '/legal'],
])('leads from "%s" to %s', async (name, path) => {
  open([family]);
  // Names are matched as substrings by default; `exact` ties each case to the one button with that
  // full name, made of title and second line.
  await page.getByRole('button', { name, exact: true }).click();
  await expect.element(words(`At ${path}`)).toBeVisible();
});

it('signs nobody out who would lose what was never sent, and thinks better of it', async () => {
  setOwner('ines');
  // One unsent message here and two moments below, both under the owner set above, make up the "1
  // message and 2 moments" in the question.
  await saveOutbox(family.id, [{ localId: 'a', body: 'See you', at: '', state: 'failed' }]);
  await storage.write('velmora.outbox.moments', JSON.stringify([{ owner: 'ines' }, { owner: 'ines' }]));
  // The user declines, so the sign-out must stop there.
  const asked = vi.spyOn(dialogs, 'confirm').mockResolvedValue(false);
  // Adds one more loss with its own sentence, which has to follow the counted ones in the message.
  // The list is shared by the module, hence the `pop` at the end.
  losses.push(async () => async () => 'Nothing else has the secret chat.');
  open([family]);
  await page.getByRole('button', { name: /^Sign out/ }).click();
  const message = "1 message and 2 moments haven't been sent yet, and would be lost. Nothing else has the secret chat.";
  // Comparing the whole list of calls also proves that the question came only once.
  await expect.poll(() => asked.mock.calls).toEqual([[expect.objectContaining({ message })]]);
  // Leaves a wrongly continued sign-out time to show before the button is looked for.
  await new Promise((resolve) => setTimeout(resolve, 50));
  await expect.element(page.getByRole('button', { name: /^Sign out/ })).toBeVisible();
  losses.pop();
  await storage.remove(`velmora.outbox.${family.id}`, 'velmora.outbox.moments');
  setOwner(null);
});

it('follows the phone again after a theme of its own', async () => {
  release = show(<Appearance />);
  const choice = (name: string) => page.getByRole('radio', { name });
  // Dark comes first, so that going back to the phone's theme is a real change.
  for (const name of ['Dark', 'Match phone']) {
    await choice(name).click();
    await expect.element(choice(name)).toBeChecked();
  }
});
