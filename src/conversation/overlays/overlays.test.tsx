/*
 * Tests the overlays in a real browser page: the menu's quick words, the report sheet and the two
 * toasts. Each test leaves its teardown in `release`, which `afterEach` runs before it brings back
 * the real timers. The toast tests go through `openToasts`, which fakes the clock, so that they
 * can step through the holding times without waiting.
 */
import type {} from '@vitest/browser-playwright';
import { useEffect } from 'react';
import { View } from 'react-native';
import { afterEach, expect, it, vi } from 'vitest';
import { page } from 'vitest/browser';
import { ME, SignedIn } from '@/testing/signedIn';
import { standStill } from '@/testing/motion';
import { show } from '@/testing/stage';
import { MessageMenu } from './MessageMenu';
import { ReportSheet } from './ReportSheet';
import { useToast } from './useToast';
import { useUndoToast } from './useUndoToast';

standStill();
let release = () => {};
afterEach(() => {
  release();
  vi.useRealTimers();
});

const button = (name: string) => page.getByRole('button', { name, exact: true });
const text = (words: string) => page.getByText(words, { exact: true });

it('takes one quick word, also of two presses at once', async () => {
  const onQuick = vi.fn<(text: string) => void>();
  release = show(<MessageMenu mine quick={['yes', 'ha']} onQuick={onQuick} actions={[]} onClose={() => {}} />);
  await expect.element(button('yes')).toBeVisible();
  // The three clicks follow each other without an await, so the menu has to refuse the later ones
  // by itself and can't rely on being closed in between.
  for (const name of ['yes', 'yes', 'ha']) (button(name).element() as HTMLElement).click();
  expect(onQuick.mock.calls).toEqual([['yes']]);
});

it('keeps a report that did not arrive, and sends it with the next try', async () => {
  const filed = vi.fn<(report: unknown) => void>();
  // Fails for the first report alone; the second call falls through to the bare mock and succeeds.
  filed.mockImplementationOnce(() => {
    throw new TypeError('Failed to fetch');
  });
  release = show(
    <SignedIn answers={{ reports: ({ body }) => filed(body) }}>
      <ReportSheet what="this message" blockWho="Noor" constellationId="room" messageId="message" onClose={() => {}} />
    </SignedIn>,
  );
  await expect.element(button('Send report')).toBeDisabled();
  await page.getByLabelText('Tell us what happened').fill('  They sell watches.\n');
  await page.getByRole('radio', { name: /^Spam/ }).click();
  await button('Send report').click();
  await expect.element(text("Your report didn't send. Nothing was filed. Try again.")).toBeVisible();
  // Nothing is filled in again before this press, so the reason and the note must have outlived
  // the failure.
  await button('Send report').click();
  await expect.element(text("You can also block Noor. They won't be told.")).toBeVisible();
  // The note arrives without the spaces and the line break that were typed around it.
  expect(filed).toHaveBeenLastCalledWith({
    reporter_id: ME,
    reason: 'spam',
    note: 'They sell watches.',
    constellation_id: 'room',
    message_id: 'message',
    subject_member: null,
  });
});

/** Draws both notices, and hands out what shows them. */
function openToasts() {
  // Date is faked along with the timers because an undo offer is stamped with the time it was
  // made.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'Date'] });
  const shown: { say?: (text: string) => void; offer?: (text: string, undo: () => void) => void } = {};
  function Notices() {
    const toast = useToast({ bottom: 20 });
    const undo = useUndoToast({ bottom: 90 });
    // Has no dependency list, so it hands out the functions after each render. `void` keeps the
    // object from being returned, as React would take it for a cleanup.
    useEffect(() => void Object.assign(shown, { say: toast.show, offer: undo.show }));
    return (
      <View style={{ flex: 1 }}>
        {toast.toast}
        {undo.toast}
      </View>
    );
  }
  release = show(<Notices />);
  return vi.waitUntil(() => shown.say && shown.offer && { say: shown.say, offer: shown.offer });
}

it('shows a few words for as long as the last of them need', async () => {
  const { say } = await openToasts();
  say('Copied');
  vi.advanceTimersByTime(2_000);
  say('Starred');
  // 4,500 ms after the first words but 2,500 after the second: had the first timer not been
  // cleared, it would have removed "Starred" by now.
  vi.advanceTimersByTime(2_500);
  await expect.element(text('Starred')).toBeVisible();
  expect(text('Copied').elements()).toEqual([]);
  vi.advanceTimersByTime(100);
  await expect.element(text('Starred')).not.toBeInTheDocument();
});

it('takes back only the last thing, once, and only for five seconds', async () => {
  const { offer } = await openToasts();
  const undo = vi.fn<(what: string) => void>();
  const hide = (what: string) => {
    offer(`Deleted ${what}`, () => undo(what));
    // Stops 100 ms short of the five seconds, so the offer still stands when the next one replaces
    // it.
    vi.advanceTimersByTime(4_900);
  };
  hide('one');
  hide('two');
  const pill = button('Undo. Deleted two');
  await expect.element(pill).toBeVisible();
  const pressed = pill.element() as HTMLElement;
  pressed.click();
  // The first press has already taken the offer, so this one finds none.
  pressed.click();
  hide('three');
  vi.advanceTimersByTime(100);
  await expect.element(button('Undo. Deleted three')).not.toBeInTheDocument();
  expect(undo.mock.calls).toEqual([['two']]);
});
