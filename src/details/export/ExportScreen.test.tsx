/*
 * Drives the export screen in a browser against faked backend answers: stopping it between two
 * photos, reading again after being offline, waiting while the chats load, and the message after
 * saving. Each test hands what `show` returns to the shared `release`, which the hook after each
 * test calls. Where something must not happen, a test waits a fixed time before it checks, since
 * there is nothing to poll for.
 */
import type {} from '@vitest/browser-playwright';
import { useState } from 'react';
import { Text } from 'react-native';
import { afterEach, expect, it, vi } from 'vitest';
import { page } from 'vitest/browser';
import { setOwner } from '@/backend/data/owner';
import { Opened } from '@/circles/opened.fake';
import { PeopleStage } from '@/circles/people/people.fake';
import { files } from '@/platform/files/files';
import { circleOf, ME } from '@/testing/signedIn';
import { standStill } from '@/testing/motion';
import { show } from '@/testing/stage';
import { Ready } from './cards';
import { ExportScreen } from './ExportScreen';

let release = () => {};
afterEach(() => release());

standStill();

const family = circleOf(1, 'Family');
/**
 * The id is also the media path, so a request for an address shows which photo it is for.
 */
const photo = (id: string) => ({ id, kind: 'photo', media_path: id, created_at: '2025-03-07T09:00:00Z' });

/** A way out that leaves the backend as it is. */
function Screen() {
  // Leaving takes the export screen out of the tree, which runs the effect cleanup that stops the
  // export.
  const [isOpen, setOpen] = useState(true);
  return isOpen ? (
    <>
      <Text onPress={() => setOpen(false)}>Leave</Text>
      <ExportScreen />
    </>
  ) : (
    <Text>Left</Text>
  );
}

it.each([
  ['cancelled', 'Cancel'],
  ['left', 'Leave'],
])('asks for no further file once it is %s', async (_, way) => {
  // The export stops at its first check when nobody is signed in, so an owner has to be set before
  // it starts.
  setOwner(ME);
  const asked: unknown[] = [];
  let answer = () => {};
  const media = ({ body }: { body: Record<string, unknown> }) => {
    asked.push(body.paths);
    // Held back until the test calls `answer`, so the export is surely in the middle of the first
    // photo when it is stopped.
    return new Promise((resolve) => (answer = () => resolve([{ path: body.paths, signedURL: null }])));
  };
  release = show(
    <PeopleStage rooms={[family]} answers={{ messages: () => [photo('b'), photo('a')], media }}>
      <Opened by={{ id: family.id }}>
        <Screen />
      </Opened>
    </PeopleStage>,
  );
  await page.getByRole('button', { name: 'Export with media: 2 photos' }).click();
  await expect.element(page.getByText('Adding photos and voice notes: 0 of 2')).toBeVisible();
  // The backend lists b before a, and the export asks for a first and by itself, since it takes
  // one file at a time.
  await expect.poll(() => asked).toEqual([['a']]);
  await page.getByText(way, { exact: true }).click();
  answer();
  await new Promise((done) => setTimeout(done, 200)); // the next one would be asked for at once
  expect(asked).toEqual([['a']]);
});

it('reads the chat again once the phone is back online', async () => {
  vi.spyOn(console, 'error').mockReturnValue();
  // The spy changes what the property says, and the event tells those who listen. Neither brings
  // about the other, so both are needed here and again below.
  const onLine = vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(false);
  dispatchEvent(new Event('offline'));
  // Looks at `navigator.onLine` on each call, so the same answer fails at first and succeeds after
  // the return.
  const messages = () => (navigator.onLine ? [photo('a')] : Promise.reject(new TypeError('Failed to fetch')));
  release = show(
    <PeopleStage rooms={[family]} answers={{ messages }}>
      <Opened by={{ id: family.id }}>
        <ExportScreen />
      </Opened>
    </PeopleStage>,
  );
  await expect.element(page.getByText(/^You're offline/)).toBeVisible();
  onLine.mockRestore();
  dispatchEvent(new Event('online'));
  await expect.element(page.getByRole('button', { name: 'Export with media: 1 photo' })).toBeVisible();
});

it('opens the chat for as long as nobody knows whose it is', async () => {
  // The chat isn't among the rooms, but while the lists load that proves nothing, so the screen
  // must not say yet that it isn't there.
  release = show(
    <PeopleStage rooms={[]} lists="loading">
      <Opened by={{ id: family.id }}>
        <ExportScreen />
      </Opened>
    </PeopleStage>,
  );
  await expect.element(page.getByText('Opening the chat…')).toBeVisible();
});

it('says that the export was saved only when a folder was chosen', async () => {
  // The first press ends without a folder, the second with one.
  const save = vi.spyOn(files, 'saveToFolder').mockResolvedValueOnce(false).mockResolvedValueOnce(true);
  const left = { limit: 0, refused: 0, failed: 0 };
  release = show(<Ready file={{ uri: 'file:///a.zip', name: 'a.zip', bytes: 9, messages: 1, left }} />);
  const button = page.getByRole('button', { name: 'Save to a folder' });
  const saved = page.getByText(/^Saved to the folder/);
  await button.click();
  await expect.poll(() => save.mock.calls.length).toBe(1);
  // The call count shows only that saving has begun. The pause gives a wrong message time to
  // appear before the next line looks for it.
  await new Promise((resolve) => setTimeout(resolve, 200));
  expect(saved.elements()).toEqual([]);
  await button.click();
  await expect.element(saved).toBeVisible();
  save.mockRestore();
});
