/*
 * Tests the typing signals on a fake clock, with a relay that records what is sent and a private
 * line whose handler the tests call themselves. `open` wires both to an instance that already
 * listens to the room `home` as `ada`. A test then either types and looks at `sent`, or lets
 * others be heard and looks at the store of ids.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { typingLine } from './typers';
import { createTyping } from './typing';

beforeEach(() => {
  // `Date.now` is faked too, and both the 3 s between signals and the 5 s a typer lasts are
  // measured by it.
  vi.useFakeTimers();
  vi.spyOn(console, 'error').mockImplementation(() => {});
});
afterEach(() => void vi.useRealTimers());

/** Ada's chat, with all that it sends, and a way to tell it something. */
function open() {
  const sent: unknown[] = [];
  let hear: (payload: unknown) => void = () => {};
  const relay = vi.fn<(topic: string, event: string, payload: unknown) => Promise<void>>();
  relay.mockImplementation(async (topic, _event, payload) => void sent.push([topic, payload]));
  const typing = createTyping({
    relay,
    privateLine(topic, event, handler) {
      expect([topic, event]).toEqual(['typing:home@ada', 'typing']);
      hear = handler;
      return { close: () => (hear = () => {}) };
    },
  });
  const close = typing.listen('home', 'ada');
  const heard = (userId: string, kind = 'typing') => hear({ kind, userId });
  return { typing, sent, relay, close, heard };
}

const typed = ['typing:home', { kind: 'typing' }];
const stopped = ['typing:home', { kind: 'stopped' }];

it('tells the others at most every 3 s that the user is typing, and once that they have stopped', () => {
  const { typing, sent, close } = open();
  typing.typed('  ', false);
  // Typed at 0, 1 and 2 s, only the first is due. The clock then stands at 3 s, exactly the
  // interval, so "Hell" is sent.
  for (const text of ['H', 'He', 'Hel']) {
    typing.typed(text, false);
    vi.advanceTimersByTime(1_000);
  }
  expect(sent).toEqual([typed]);
  typing.typed('Hell', false);
  expect(sent).toEqual([typed, typed]);
  typing.typed('', false);
  typing.typed(' ', false);
  expect(sent).toEqual([typed, typed, stopped]);
  // Stopping has cleared `lastSentAt`, so this is due at once. Closing sends the stop, and later
  // text finds nobody listening.
  typing.typed('H', false);
  close();
  typing.typed('He', false);
  expect(sent.slice(3)).toEqual([typed, stopped]);
});

it('tells nothing of somebody who has gone dark', () => {
  const { typing, sent, close } = open();
  typing.typed('H', true);
  typing.typed('', true);
  typing.typed('H', false);
  // Going dark resets the state silently, so closing has no stop to send.
  typing.typed('He', true);
  close();
  expect(sent).toEqual([typed]);
});

it('gives up after a signal that failed, until it listens anew', async () => {
  const { typing, relay, close } = open();
  relay.mockRejectedValueOnce(new Error('refused'));
  typing.typed('H', false);
  // The async form lets the rejection be handled. After 3 s the next signal would be due, so only
  // the earlier failure holds it back.
  await vi.advanceTimersByTimeAsync(3_000);
  typing.typed('He', false);
  close();
  expect(relay).toHaveBeenCalledTimes(1);
  typing.listen('home', 'ada');
  typing.typed('He', false);
  expect(relay).toHaveBeenCalledTimes(2);
});

it('shows who is typing until they stop, send or fall silent', () => {
  const { typing, close, heard } = open();
  // Ada's own signal is passed over, and an id of 65 characters is one over the limit.
  for (const userId of ['noor', 'sam', 'kim', 'ada', 'x'.repeat(65)]) heard(userId);
  heard('lee', 'sleeping');
  expect(typing.typing.get()).toEqual(['noor', 'sam', 'kim']);
  heard('noor', 'stopped');
  typing.heardFrom('sam');
  expect(typing.typing.get()).toEqual(['kim']);
  vi.advanceTimersByTime(4_000);
  heard('noor');
  vi.advanceTimersByTime(999);
  expect(typing.typing.get()).toEqual(['kim', 'noor']);
  // Kim lasts until 5,000 ms, and the timer fires 20 ms after that: 4,000 + 999 + 21 = 5,020.
  vi.advanceTimersByTime(21);
  expect(typing.typing.get()).toEqual(['noor']);
  close();
  expect(typing.typing.get()).toEqual([]);
});

it.each([
  [[], null],
  [['Noor'], 'Noor is typing'],
  [['Noor', 'Sam'], 'Noor and Sam are typing'],
  [['Noor', 'Sam', 'Kim', 'Lee'], '4 people are typing'],
])('names %j', (names, line) => {
  expect(typingLine(names)).toBe(line);
});
