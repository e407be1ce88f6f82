/*
 * Checks the rows of a thread in a real browser: where presses lead, what the status says, and
 * what outlasts a row that is taken away. Each test shows its rows with `show` and keeps the
 * returned function in `release`, which the hook calls afterwards. Two tests also call it halfway
 * and show the row again, to prove that a kept voice file or a photo's size is found by message
 * id. Such ids must therefore not be shared carelessly between tests.
 */
import { useState } from 'react';
import { Text, View } from 'react-native';
import { afterEach, expect, it, vi } from 'vitest';
import { page } from 'vitest/browser';
import { standStill } from '@/testing/motion';
import { addresses } from '@/backend/media/signedAddresses';
import { files } from '@/platform/files/files';
import { show } from '@/testing/stage';
import { PhotoRow } from './PhotoRow';
import type { RowReader } from './rowPeople';
import { VoiceRow } from './VoiceRow';
import { WordsBubble } from './WordsBubble';

/**
 * Empty at first, so that the hook has something to call even if a test fails before it shows
 * anything.
 */
let release = () => {};
afterEach(() => release());
standStill();

const readers = (count: number): RowReader[] =>
  Array.from({ length: count }, (_, n) => ({ key: `${n}`, letter: `Reader ${n}`, tone: 'sage', userId: null }));
/**
 * Exact, or a name would also match longer labels that contain it.
 */
const label = (name: string) => page.getByLabelText(name, { exact: true });

it('opens the menu by a press on the words, and goes to the quoted message by one on the quote', async () => {
  const done = vi.fn<(what: string) => void>();
  const line = { mine: false, meta: '10:02', quote: { who: 'Ben', text: 'Where?' }, onTap: () => done('menu') };
  release = show(
    <View>
      <WordsBubble {...line} body="Here" onQuote={() => done('quote')} />
      <WordsBubble {...line} body="There" />
    </View>,
  );
  await page.getByRole('button', { name: 'Replying to Ben: Where?' }).click(); // the other one is no button
  await label('Someone: replying to Ben, There, 10:02').click();
  expect(done.mock.calls.flat()).toEqual(['quote', 'menu']);
});

// The body is a link on purpose: in a line that was sent, a press there would meet the link first.
it('sends failed words again wherever they are pressed', async () => {
  const [onTap, onRetry] = [vi.fn<() => void>(), vi.fn<() => void>()];
  release = show(
    <WordsBubble body="https://example.invalid" mine meta="10:02" pending="failed" onTap={onTap} onRetry={onRetry} />,
  );
  await page.getByRole('button', { name: 'You: https://example.invalid, Not sent. Tap to try again' }).click();
  expect(onRetry).toHaveBeenCalledOnce();
  expect(onTap).not.toHaveBeenCalled();
});

it('shows at most six of those who have read a line', async () => {
  release = show(<WordsBubble body="Hi" mine meta="10:02" readers={readers(8)} />);
  // Waits until the row is drawn, because `elements()` below counts once and doesn't try again.
  await expect.element(page.getByText('10:02 · read by')).toBeVisible();
  expect(page.getByRole('img', { name: /^Reader/ }).elements()).toHaveLength(6);
});

it('leads to the sender by the face beside their words, and not by the one beside their photo', async () => {
  const onOpen = { label: 'Ben: contact info', open: () => {} };
  const line = { mine: false, meta: '10:02', showSender: true } as const;
  const sender = { name: 'Ben', tone: 'sage', userId: null, onOpen } as const;
  release = show(
    <View>
      <WordsBubble {...line} sender={sender} body="Here" />
      <PhotoRow {...line} sender={sender} messageId="photo" uri={null} />
    </View>,
  );
  // The name above the photo comes last. Once it is there both rows are drawn, and a count of one
  // button can't come from looking too early.
  await expect.element(page.getByText('Ben').last()).toBeVisible();
  expect(page.getByRole('button', { name: onOpen.label }).elements()).toHaveLength(1);
});

it('says that a voice note is loading until it has an address', async () => {
  const note = { roomId: 'r', messageId: 'm', length: '0:42', mine: false, meta: '10:02' };
  function Chat() {
    const [uri, setUri] = useState<string | null>(null);
    return (
      <View>
        <VoiceRow {...note} uri={uri} />
        <Text onPress={() => setUri('https://example.invalid/a.m4a')}>Sign</Text>
      </View>
    );
  }
  // Starts without an address; the press on "Sign" supplies one to the same mounted row.
  release = show(<Chat />);
  await expect.element(page.getByText('10:02 · loading')).toBeVisible();
  await page.getByText('Sign').click();
  await expect.element(page.getByText('10:02', { exact: true })).toBeVisible();
});

it('plays a voice note that was heard before without a network', async () => {
  vi.spyOn(console, 'error').mockReturnValue(); // what the server answers here is no sound
  const uri = `${location.origin}/echo/200`;
  const note = { roomId: 'r', messageId: 'heard', path: 'a', length: '0:42', mine: false, meta: '10:02' };
  // Gives path `a` a signed address that holds for a minute, so the test needs no backend to sign
  // one.
  addresses.get().signed.set('media/a', { url: uri, until: Date.now() + 60_000 });
  release = show(<VoiceRow {...note} uri={uri} />);
  await page.getByRole('button', { name: /^Play/ }).click();
  // `toggle` doesn't wait for the file to be kept, so this polls until it has bytes. It has to
  // come before `release()`, as the second showing depends on the file.
  await vi.waitFor(async () => expect(await files.size(`${files.cache}chat-files/heard/voice.m4a`)).toBeTruthy());
  release();
  // With no `uri`, only the kept file can give an address; without it the status would be "10:02 ·
  // loading".
  release = show(<VoiceRow {...note} uri={null} />);
  await expect.element(page.getByText('10:02', { exact: true })).toBeVisible(); // not "loading"
});

it('warns of a voice note that was not sent as it does of words', async () => {
  // The voice note below has no address either, yet must not say "loading": a pending state goes
  // first.
  const line = { mine: true, meta: '10:02', pending: 'failed' } as const;
  release = show(
    <View>
      <WordsBubble {...line} body="Hi" />
      <VoiceRow {...line} roomId="r" messageId="m" length="0:42" uri={null} />
    </View>,
  );
  const warnings = page.getByText('Not sent. Tap to try again');
  await expect.element(warnings.last()).toBeVisible();
  const [words, note] = warnings.elements().map((warning) => getComputedStyle(warning).color);
  expect(note).toBe(words);
});

it('gives a photo the shape it loads with, and at once when it comes back into sight', async () => {
  // Three times as high as wide, which `photoBox` holds at 4/3: 240 × 4/3 = 320.
  const tall = `data:image/svg+xml,${encodeURIComponent('<svg xmlns="http://www.w3.org/2000/svg" width="10" height="30"/>')}`;
  // A function, so that each poll measures again.
  const heights = () =>
    page
      .getByRole('img', { name: 'Your photo, 10:02' })
      .elements()
      .map((tile) => tile.clientHeight);
  const photo = { mine: true, meta: '10:02' };
  release = show(<PhotoRow {...photo} messageId="tall" uri={tall} />);
  // A precision of -1 allows a difference of less than 5, which leaves room for a border, as
  // `clientHeight` doesn't count it.
  await expect.poll(heights).toEqual([expect.closeTo(320, -1)]);
  release();
  release = show(
    <View>
      <PhotoRow {...photo} messageId="tall" uri={null} />
      <PhotoRow {...photo} messageId="other" uri={null} />
    </View>,
  );
  // Neither has an address now: "tall" gets its height from memory, "other" the 180 of an unknown
  // photo.
  await expect.poll(heights).toEqual([expect.closeTo(320, -1), expect.closeTo(180, -1)]);
});
