/*
 * Times two pairs in a page: the emoji tab against a plain list of the same emoji, and the ground
 * with doodles against a canvas that is only filled with a gradient. `measure` takes the two sides
 * of a pair by turns and passes both through the same helper, `timeToOpen` or `timeToDrift`, so
 * that they bear the same cost of measuring. `open` mounts a component and lays it out before it
 * returns. `groundTime` holds the page's timers and its clock in its own hands for a while, so its
 * runs must not overlap with other work.
 */
import type { ComponentType } from 'react';
import { flushSync } from 'react-dom';
import { createRoot } from 'react-dom/client';
import { FlatList, Text, View } from 'react-native';
import { ThemeProvider } from '@/design/theme/ThemeProvider';
import { DoodleGround } from '@/expressions/doodles/DoodleGround';
import { EMOJI_GROUPS } from '@/expressions/emoji/emojiNames';
import { EmojiTab } from '@/expressions/emoji/EmojiTab';
import { median } from '../timing';

const HEIGHT = 276;
const COLUMNS = 8;
/**
 * Milliseconds of pretended time per step. Half a minute of them makes 30,000 / 500 = 60 steps.
 */
const STEP = 500;
const nothing = () => {};

const all = EMOJI_GROUPS.flatMap(({ items }) => items);
/**
 * Rounding up keeps a last row that is not full: 20 emoji would give rows of 8, 8 and 4.
 */
const rows = Array.from({ length: Math.ceil(all.length / COLUMNS) }, (_, row) =>
  all.slice(row * COLUMNS, (row + 1) * COLUMNS),
);

const Tab = () => <EmojiTab height={HEIGHT} onEmoji={nothing} onBackspace={nothing} onSearching={nothing} />;

const Texts = () => (
  <FlatList
    data={rows}
    getItemLayout={(_, index) => ({ index, length: 44, offset: 44 * index })}
    renderItem={({ item }) => (
      <View style={{ flexDirection: 'row' }}>
        {item.map(({ emoji }) => (
          <Text key={emoji} style={{ flex: 1, fontSize: 28, lineHeight: 44, textAlign: 'center' }}>
            {emoji}
          </Text>
        ))}
      </View>
    )}
    style={{ height: HEIGHT }}
  />
);

function open(What: ComponentType) {
  const frame = document.body.appendChild(document.createElement('div'));
  frame.style.cssText = 'position: fixed; inset: 0; display: flex; flex-direction: column';
  const root = createRoot(frame);
  // Without `flushSync` React would draw later, and the clock in `timeToOpen` would stop before
  // the work.
  flushSync(() =>
    root.render(
      <ThemeProvider>
        <What />
      </ThemeProvider>,
    ),
  );
  frame.getBoundingClientRect(); // lays out
  function close() {
    root.unmount();
    frame.remove();
  }
  return { frame, close };
}

function timeToOpen(What: ComponentType): number {
  const began = performance.now();
  const { close } = open(What);
  // Taken before closing, so that unmounting doesn't count.
  const took = performance.now() - began;
  close();
  return took;
}

/** Half a minute of steps one right after the other, each until it is drawn. */
function timeToDrift(canvas: HTMLCanvasElement, step: (n: number) => void): number {
  const sheet = canvas.getContext('2d');
  const began = performance.now();
  for (let n = 0; n < 30_000 / STEP; n++) {
    step(n);
    // Reading a pixel back makes the canvas carry out what was drawn. Otherwise the time would
    // cover little more than handing over the commands.
    sheet?.getImageData(0, 0, 1, 1);
  }
  return performance.now() - began;
}

async function groundTime(): Promise<number> {
  const { setInterval } = globalThis;
  const { now } = Date;
  const beats: (() => void)[] = [];
  // Keeps the callbacks instead of starting timers, so the steps can come as fast as they are
  // drawn. The new length that `push` returns passes for the timer's id.
  globalThis.setInterval = ((beat: () => void) => beats.push(beat)) as never;
  const { frame, close } = open(DoodleGround);
  // The canvas and the first callback may come only after the mount, so the real `setInterval`
  // must stay replaced until both are there.
  while (!frame.querySelector('canvas') || beats.length === 0) await new Promise(requestAnimationFrame);
  globalThis.setInterval = setInterval;
  const took = timeToDrift(frame.querySelector('canvas') as HTMLCanvasElement, (n) => {
    // Whatever reads the clock during a step finds it half a second further on: 0, 500, and 29,500
    // at the last one.
    Date.now = () => n * STEP;
    flushSync(() => beats.forEach((beat) => beat()));
  });
  // The later runs and the rest of the page need the real clock again.
  Date.now = now;
  close();
  return took;
}

function canvasTime(): number {
  const canvas = document.body.appendChild(document.createElement('canvas'));
  const [width, height] = [window.innerWidth, window.innerHeight];
  Object.assign(canvas, { width, height });
  const sheet = canvas.getContext('2d');
  const took = timeToDrift(canvas, (n) => {
    const colour = sheet?.createLinearGradient(0, 0, width, height);
    if (!sheet || !colour) return;
    // `n` goes from 0 to 59, so each step has colours of its own to draw.
    colour.addColorStop(0, `rgb(${n}, 90, 90)`);
    colour.addColorStop(1, `rgb(90, ${n}, 90)`);
    sheet.fillStyle = colour;
    sheet.fillRect(0, 0, width, height);
  });
  canvas.remove();
  return took;
}

/** Milliseconds to open the emoji tab and as many plain texts, and for the colours behind a chat and bare ones. */
export async function measure() {
  const times = { tab: [0], texts: [0], ground: [0], canvas: [0] };
  for (let i = 0; i < 45; i++) {
    times.tab.push(timeToOpen(Tab));
    times.texts.push(timeToOpen(Texts));
    await new Promise((done) => setTimeout(done)); // clears away what has closed
  }
  for (let i = 0; i < 25; i++) {
    times.ground.push(await groundTime());
    times.canvas.push(canvasTime());
  }
  // Drops the 0 that each list starts with and the first four runs, which also pay for warming up.
  // That leaves 41 runs of the tab and 21 of the ground.
  const of = (runs: number[]) => median(runs.slice(5));
  return { tab: of(times.tab), texts: of(times.texts), ground: of(times.ground), canvas: of(times.canvas) };
}
