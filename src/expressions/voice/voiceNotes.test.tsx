/*
 * Runs voice notes in a real browser, with microphone, mouse and touch, and judges them mostly by
 * what a screen reader would find: the button's name and the slider's value. A test puts its view
 * up with `show` and leaves the way to take it down in `release`, which is called after each test.
 * The notes share one player and one speed, so some tests watch what one note does to another.
 */
import type {} from '@vitest/browser-playwright';
import type { ComponentProps } from 'react';
import { Pressable, ScrollView, View } from 'react-native';
import { afterEach, expect, it, vi } from 'vitest';
import { cdp, page, userEvent } from 'vitest/browser';
import { show } from '@/testing/stage';
import { startRecording, stopRecording } from './recorder';
import { endVoiceNotes } from './useVoicePlayback';
import { VoiceNote } from './VoiceNote';
import { voiceLength } from './voiceLength';

let release = () => {};
afterEach(() => release());

/**
 * Matches both names, since the button changes its name when pressed and must still be found at
 * the same place in the order.
 */
const button = (n: number) => page.getByRole('button', { name: /^(Play|Pause) voice note$/ }).nth(n);
const track = (n: number) => page.getByRole('slider', { name: 'Position in the voice note' }).nth(n);
const isPlaying = (n: number) => expect.element(button(n)).toHaveAccessibleName('Pause voice note');
const isStill = (n: number) => expect.element(button(n)).toHaveAccessibleName('Play voice note');
const secondOf = (n: number) => Number(track(n).element().getAttribute('aria-valuenow'));

/** A minute of silence as a WAV file: no machine is so slow that it ends before the test goes on. */
const minute = (() => {
  // One byte for each sample: 480,000 bytes at 8,000 a second last 60 seconds, and 128 is the
  // middle of an unsigned byte, which is silence.
  const [rate, size] = [8_000, 480_000];
  const head = [0x46464952, size + 36, 0x45564157, 0x20746d66, 16, 0x10001, rate, rate, 0x80001, 0x61746164, size];
  return URL.createObjectURL(new Blob([new Int32Array(head), new Uint8Array(size).fill(128)]));
})();

const Note = (props: Partial<ComponentProps<typeof VoiceNote>>) => (
  <VoiceNote uri={minute} length="1:00" button="black" played="black" {...props} />
);

it('records the microphone, and plays that to its end', async () => {
  const complain = vi.spyOn(console, 'error');
  expect(await startRecording()).toBe(true);
  await new Promise((resolve) => setTimeout(resolve, 4_000));
  const clip = await stopRecording();
  expect(clip?.peaks).toHaveLength(32);
  expect(Math.max(...(clip?.peaks ?? []))).toBeGreaterThan(20); // it beeps
  release = show(<Note uri={clip?.uri} length={voiceLength(clip?.seconds ?? 0)} />);
  await button(0).click();
  await isPlaying(0);
  // Waits for the end. Seeing it play first matters, as a note that never started is still too.
  await isStill(0);
  expect(complain).not.toHaveBeenCalled();
});

it('plays, goes where it is dragged, keeps its speed, and pauses there for another note', async () => {
  const [pressMessage, hold] = [vi.fn<() => void>(), vi.fn<() => void>()];
  release = show(
    <View style={{ padding: 20, gap: 20 }}>
      {['one', 'two'].map((id) => (
        <Pressable key={id} onPress={pressMessage}>
          <Note onHold={hold} />
        </Pressable>
      ))}
    </View>,
  );
  await isStill(0);
  const { width } = track(0).element().getBoundingClientRect();
  // From near the left edge to the middle, which is 30 of the 60 seconds. The drag moves the place
  // and doesn't start the note.
  await userEvent.dragAndDrop(track(0), track(0), {
    sourcePosition: { x: 5, y: 20 },
    targetPosition: { x: width / 2, y: 20 },
  });
  await expect.poll(() => secondOf(0)).toBe(30);
  await isStill(0);
  await page.getByRole('button', { name: 'Playback speed, Normal speed' }).click();
  await button(0).click();
  await isPlaying(0);
  await button(1).click();
  await isPlaying(1);
  await isStill(0);
  expect(secondOf(0)).toBeGreaterThanOrEqual(30);
  // Both notes offer the speed now, and the choice made on the first holds for the second, as
  // speed belongs to the kind of recording.
  await expect.poll(() => page.getByRole('button', { name: 'Playback speed, 1.25 times speed' }).length).toBe(2);
  await userEvent.click(track(1), { position: { x: width - 1, y: 20 } });
  await isStill(1); // at its end
  expect(secondOf(1)).toBe(0);
  await userEvent.keyboard('{ArrowRight}');
  await expect.poll(() => secondOf(1)).toBe(5);
  await userEvent.keyboard('{ArrowLeft}');
  await expect.poll(() => secondOf(1)).toBe(0);
  // Held for 400 ms, a press is a hold: the note stays still, and the message around it hears no
  // press.
  await userEvent.click(button(1), { delay: 400 });
  expect(hold).toHaveBeenCalledOnce();
  await isStill(1);
  expect(pressMessage).not.toHaveBeenCalled();
});

it('plays on out of sight when it has its message, and ends with the chat', async () => {
  const note = <Note message={{ roomId: 'home', messageId: 'one' }} />;
  release = show(note);
  await button(0).click();
  await expect.poll(() => secondOf(0)).toBeGreaterThan(0);
  release();
  // A new view with the same message finds the note that went on in `kept`, so it shows as playing
  // without a press.
  release = show(note);
  await isPlaying(0);
  endVoiceNotes('home');
  await isStill(0);
});

it('follows a finger that moves sideways, and leaves one that moves up to the list around', async () => {
  release = show(
    <ScrollView contentContainerStyle={{ height: 3000, paddingTop: 300 }}>
      <Note />
    </ScrollView>,
  );
  await isStill(0);
  const { left, top, width } = track(0).element().getBoundingClientRect();
  // The frame may be shown at another size than its own pixels. At half size the scale is 0.5, and
  // a point at 200 is sent as 100.
  const scale = (window.frameElement?.getBoundingClientRect().height ?? innerHeight) / innerHeight;
  const send = (type: string, ...points: [x: number, y: number][]) => {
    const touchPoints = points.map(([x, y]) => ({ x: x * scale, y: y * scale }));
    return cdp().send('Input.dispatchTouchEvent', { type, touchPoints } as never);
  };
  async function swipe(x: number, y: number) {
    const from = { x: left + 20, y: top + 20 };
    await send('touchStart', [from.x, from.y]);
    for (let step = 1; step <= 10; step++) {
      await send('touchMove', [from.x + (x * step) / 10, from.y + (y * step) / 10]);
      await new Promise(requestAnimationFrame);
    }
    await send('touchEnd');
  }
  // Starts 20 in from the left, so it ends at the middle, second 30. The 10 downwards must not
  // scroll the list.
  await swipe(width / 2 - 20, 10);
  await expect.poll(() => secondOf(0)).toBe(30);
  expect(track(0).element().getBoundingClientRect().top).toBe(top);
  await swipe(5, -200);
  await expect.poll(() => track(0).element().getBoundingClientRect().top).toBeLessThan(top - 100);
  expect(secondOf(0)).toBe(30);
});
