/*
 * Runs the expression panel and the bubble of a chat line in a real browser page, with the
 * services faked by `fakeWorld` and the sending and tray modules spied on. `Chat` is a small
 * screen that joins `useExpressionPanel` to the panel and prints the last edit, so that the tests
 * can read as text what the composer would be told. Most steps go through accessible names, so
 * changing a label breaks tests here. What a test shows is pushed to `releases`, which `afterEach`
 * lets go after the fakes.
 */
import { useState } from 'react';
import { Button, Text, TextInput, View } from 'react-native';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { picker } from '@/platform/pictures/picker';
import { show } from '@/testing/stage';
import type { ExpressionLine } from '../expression';
import { ExpressionBubble } from './ExpressionBubble';
import { ExpressionPanel } from './ExpressionPanel';
import { fakeWorld, gifOf } from './pictures.fake';
import { sendGif, sendPackSticker, sendTraySticker } from './sending';
import { StickerRefused } from './stickerImage';
import { addToTray, listTray, removeFromTray, type TrayItem } from './tray';
import { useExpressionPanel } from './useExpressionPanel';

// With `spy` the modules keep their real code and their exports become spies, so a test replaces
// only the calls it names.
vi.mock('./sending', { spy: true });
vi.mock('./tray', { spy: true });

const item = (id: string, label: string | null = null): TrayItem => ({
  id,
  path: `ada/${id}.webp`,
  shape: 'circle',
  label,
  createdAt: '2026-01-01T00:00:00Z',
});

let releases: (() => void)[] = [];
beforeEach(() => {
  vi.spyOn(console, 'error').mockReturnValue();
  // Sending succeeds without doing anything, unless a test makes the next call fail.
  for (const send of [sendGif, sendPackSticker, sendTraySticker]) vi.mocked(send).mockReset().mockResolvedValue();
  vi.mocked(listTray)
    .mockReset()
    .mockResolvedValue([item('1', 'Our cat'), item('2')]);
  releases = [fakeWorld()];
});
afterEach(() => releases.forEach((release) => release()));

const press = (name: string | RegExp, role: 'button' | 'tab' = 'button') =>
  page.getByRole(role, { name, exact: true }).click();
const reads = (words: string) => expect.element(page.getByText(words)).toBeVisible();
/**
 * Looks at once and doesn't wait, so it can also tell that the panel is gone. Where the change
 * takes time it is polled.
 */
const panel = () => page.getByRole('tablist').elements().length > 0;

function Chat({ memberId = 'ada' as string | null }) {
  // Setting this to false plays the part of another screen coming to the front.
  const [active, setActive] = useState(true);
  const { composer, shown, panel: hears } = useExpressionPanel(active);
  return (
    <View style={{ flex: 1 }}>
      <TextInput accessibilityLabel="Message" />
      <Text>{JSON.stringify(composer.edit)}</Text>
      <Button title="Panel" onPress={composer.toggle} />
      <Button title={active ? 'Leave' : 'Return'} onPress={() => setActive(!active)} />
      {shown && <ExpressionPanel roomId="home" memberId={memberId} bottom={0} {...hears} onSent={() => {}} />}
    </View>
  );
}

it('gives way to a keyboard for the message, to the back button and to another screen, but not to its own search', async () => {
  releases.push(show(<Chat />));
  // Leaving comes last because it turns `active` off and nothing here presses "Return" after it.
  const ways = [
    () => page.getByRole('textbox', { name: 'Message' }).click(),
    () => userEvent.keyboard('{Escape}'),
    () => press('Leave'),
  ];
  for (const leave of ways) {
    await press('Panel');
    await press('GIFs', 'tab');
    // Focus in the panel's own search field may bring up a keyboard too, but the panel has to be
    // still there two steps later.
    await page.getByRole('textbox', { name: 'Search GIFs on GIPHY' }).click();
    await press('Stickers', 'tab');
    expect(panel()).toBe(true);
    await leave();
    await expect.poll(panel).toBe(false);
  }
});

it('tells the composer of every emoji, also of the same one twice', async () => {
  releases.push(show(<Chat />));
  await press('Panel');
  const emoji = page.getByRole('button', { name: 'grinning face', exact: true }).first();
  await emoji.click();
  await emoji.click();
  // The number goes up with each edit, so a second 😀 differs from the first and isn't taken for
  // the same edit. The deletion after it is number 3.
  await reads('{"n":2,"insert":"😀"}');
  await press(/Delete the last/);
  await expect.element(page.getByText('{"n":3,"backspace":true}')).toBeVisible();
});

it('sends what is picked at once, and says why something was not sent', async () => {
  releases.push(show(<Chat />));
  await press('Panel');
  await press('Stickers', 'tab');
  // Three kinds of failure lead to three messages: an error of no known kind gives the general
  // one, a `StickerRefused` names its reason, and the `TypeError` of a failed fetch is read as
  // being offline.
  vi.mocked(sendPackSticker).mockRejectedValueOnce(new Error('room_is_closed'));
  await press('Send sticker: A star');
  expect(sendPackSticker).toHaveBeenCalledExactlyOnceWith('home', 'ada', 'orbit', 'star');
  await reads("Your sticker wasn't sent. Try again.");
  await press('Mine', 'tab');
  vi.mocked(sendTraySticker).mockRejectedValueOnce(new StickerRefused('unreadable'));
  await press('Send sticker: Our cat');
  await reads("That sticker couldn't be read. Try again.");
  await press('GIFs', 'tab');
  vi.mocked(sendGif).mockRejectedValueOnce(new TypeError('Failed to fetch'));
  await press('Send GIF: Cat 1');
  // The height of 90 comes from the fake results, whose heights go round 150, 90 and 300 by
  // number. The item sent must carry the size that the service gave, not the default of `gifOf`.
  expect(sendGif).toHaveBeenCalledExactlyOnceWith('home', 'ada', gifOf(1, 200, 90));
  await reads("You're offline. Check your connection and try again.");
});

it('sends nothing for somebody who is not in the room', async () => {
  releases.push(show(<Chat memberId={null} />));
  await press('Panel');
  await press('Stickers', 'tab');
  await press('Send sticker: A star');
  expect(sendPackSticker).not.toHaveBeenCalled();
});

it('reads the user’s own stickers once, and removes one only when asked twice', async () => {
  releases.push(show(<Chat />));
  await press('Panel');
  await press('Stickers', 'tab');
  // The tray is read only when its tab is opened for the first time.
  expect(listTray).not.toHaveBeenCalled();
  await press('Mine', 'tab');
  const cat = page.getByRole('button', { name: 'Send sticker: Our cat' });
  // A press held for 700 ms asks about removal where a short one would send. Going to another tab
  // and back has to drop that question.
  await cat.click({ delay: 700 });
  await press('Orbit', 'tab');
  await press('Mine', 'tab');
  expect(page.getByText('Remove this sticker?').elements()).toEqual([]);
  vi.mocked(removeFromTray).mockRejectedValueOnce(new Error('no')).mockResolvedValueOnce();
  // The first removal fails and leaves the sticker in place, the second succeeds and takes it
  // away. `left` is how many are found after each.
  for (const left of [1, 0]) {
    await cat.click({ delay: 700 });
    await press('Remove the sticker');
    await reads("That sticker wasn't removed. Try again.");
    await expect.poll(() => cat.elements()).toHaveLength(left);
  }
  // Neither the change of tabs nor the removals may read the list again.
  expect(listTray).toHaveBeenCalledOnce();
  expect(sendTraySticker).not.toHaveBeenCalled();
});

it('makes a sticker from a photo, and keeps all that was chosen until it is saved', async () => {
  releases.push(show(<Chat />));
  await press('Panel');
  await press('Stickers', 'tab');
  await press('Mine', 'tab');
  // Only the first choice is denied. Once such a single answer is used up, the spy falls through
  // to the picker of `fakeWorld`, which gives a drawn photo.
  const choose = vi.spyOn(picker, 'fromLibrary').mockResolvedValueOnce({ status: 'denied' });
  await press('Make a sticker from a photo');
  await reads('Allow access to your photos to make a sticker.');
  await expect.element(page.getByRole('button', { name: 'Save sticker' })).toBeDisabled();
  await press('Another photo');
  await expect.element(page.getByRole('img', { name: 'Your sticker, as it will look' })).toBeVisible();
  // Cancelling a second choice must keep the photo that is there, or there would be nothing to
  // save below.
  choose.mockResolvedValueOnce({ status: 'cancelled' });
  await press('Another photo');
  await press('Square');
  const words = page.getByRole('textbox', { name: /What the sticker shows/ });
  // 70 letters go in and 60 stay, both in the field and in what is saved.
  await words.fill('a'.repeat(70));
  // The first save is refused because the tray is full, and the words must outlive that. The
  // second gives back an item labelled "The boat", so the name found later comes from the saved
  // item and not from the typed words.
  vi.mocked(addToTray).mockRejectedValueOnce(new StickerRefused('full')).mockResolvedValueOnce(item('3', 'The boat'));
  await press('Save sticker');
  await reads('Your stickers are full. Remove one to add another (you can keep 120).');
  await expect.element(words).toHaveValue('a'.repeat(60));
  await vi.waitFor(() => press('Save sticker'));
  await expect.element(page.getByRole('button', { name: /Send sticker/ }).first()).toHaveAccessibleName(/The boat/);
  expect(addToTray).toHaveBeenLastCalledWith({ uri: expect.any(String), shape: 'square', label: 'a'.repeat(60) });
  // When the first choice is cancelled there is no photo to work on, so the user is back at the
  // tray.
  choose.mockResolvedValueOnce({ status: 'cancelled' });
  await press('Make a sticker from a photo');
  await expect.element(page.getByRole('button', { name: 'Make a sticker from a photo' })).toBeVisible();
});

// A GIF is 220 wide and keeps its proportions: 200 by 100 becomes 220 by 110. One of 200 by 356
// would be about 392 high, but the height stops at 280 while the width stays. Two emoji of 68 side
// by side make 136. A line without a sender is read as "Someone".
it.each<[string, Partial<ExpressionLine>, number, number]>([
  [
    'Noor, 7:05. GIF: Cat 1, GIF via GIPHY',
    { what: { type: 'gif', ref: gifOf(1, 200, 100) }, body: 'GIF: Cat 1' },
    220,
    110,
  ],
  [
    'You, 7:05. GIF, GIF via GIPHY',
    { self: true, what: { type: 'gif', ref: gifOf(3, 200, 356) }, body: 'GIF' },
    220,
    280,
  ],
  ['Someone, 7:05. 😀 😀', { from: undefined, what: { type: 'emoji', glyphs: ['😀', '😀'] }, body: '😀 😀' }, 136, 68],
  [
    'Noor, 7:05. Sticker',
    { what: { type: 'photo', path: 'a', shape: 'circle', label: null }, body: 'Sticker' },
    148,
    148,
  ],
])('a line of a chat is "%s"', async (name, line, width, height) => {
  const hold = vi.fn<() => void>();
  const from = { who: 'N', tone: 'sage', name: 'Noor' } as const;
  // `line` is spread last, so a row can override the sender, even with undefined.
  const m = { kind: 'expression', self: false, meta: '7:05', from, ...line } as ExpressionLine;
  releases.push(show(<ExpressionBubble m={m} onHold={hold} />));
  const picture = page.getByRole('img', { name, exact: true });
  await expect.element(picture).toBeVisible();
  const box = picture.element().getBoundingClientRect();
  expect([box.width, box.height]).toEqual([width, height]);
  await picture.click();
  expect(hold).not.toHaveBeenCalled();
  // A short click must not count as holding, while 400 ms is long enough and calls back exactly
  // once.
  await picture.click({ delay: 400 });
  expect(hold).toHaveBeenCalledOnce();
});
