/*
 * Checks the pure rules of strokes, clocks, hints and scores, then the drawing that merges
 * readings of the board with changes heard live. The drawing's tests replace the backend with
 * promises settled by hand, so each can choose whether a change is heard before or after a reading
 * is answered.
 */
import { expect, it, vi } from 'vitest';
import { clockOf, DG_MAX_POINTS, encodeStroke, guessersOf, pathOf, slotsOf, tableOf } from './dgRules';
import type { DgReading } from './drawGuess';
import { createDrawing } from './drawing';

/** Points in a row on a board of 1000 by 1000, far enough apart for all to be kept. */
const zigzag = (count: number) => Array.from({ length: count }, (_, at) => ({ x: at, y: at % 2 ? 10 : 0 }));

// 401 points are thinned by a step of 2, which keeps 0 to 400 and so the last one: 201. With 402
// the last falls between steps and is added: 202. With 800 the steps alone fill all 400 places, so
// the end replaces the last of them.
it.each([
  [401, 201],
  [402, 202],
  [800, 400],
  [DG_MAX_POINTS, DG_MAX_POINTS],
])('sends a stroke of %s points with %s, from its first to its last', (count, sent) => {
  const pts = encodeStroke(zigzag(count), 1000, 1000);
  expect(pts).toHaveLength(2 * sent);
  expect([...pts.slice(0, 2), ...pts.slice(-2)]).toEqual([0, 0, count - 1, (count - 1) % 2 ? 10 : 0]);
});

// The number is the board's width; its height is 50 throughout. In the last case x becomes 100,
// 101 and 102: the middle point is nearer than 4 to the first and is dropped, but the end is kept
// however near.
it.each([
  ['no board', [{ x: 1, y: 1 }], 0, []],
  ['no path', [], 100, []],
  ['a tap', [{ x: 50, y: 25 }], 100, [500, 500]],
  [
    'over the edge',
    [
      { x: -20, y: 10 },
      { x: 130, y: 90 },
    ],
    100,
    [0, 200, 1000, 1000],
  ],
  [
    'hardly moved',
    [
      { x: 10, y: 10 },
      { x: 10.1, y: 10 },
      { x: 10.2, y: 10 },
    ],
    100,
    [100, 200, 102, 200],
  ],
])('encodes %s', (_, points, width, pts) => {
  expect(encodeStroke(points, width, 50)).toEqual(pts);
});

it('draws a stroke on a board of any shape, and a tap as a dot', () => {
  expect(pathOf([0, 1000, 500, 333], 300, 100)).toBe('M0.0 100.0 L150.0 33.3');
  // The point is repeated, because a path that only moves somewhere has no line to draw.
  expect(pathOf([500, 500], 300, 100)).toBe('M150.0 50.0 L150.0 50.0');
  expect(pathOf([], 300, 100)).toBe('');
});

it('reads clocks, hints and the table', () => {
  // A single millisecond still reads as a second, and a time below zero reads as none.
  expect([80_000, 1, 0, -5].map(clockOf)).toEqual(['1:20', '0:01', '0:00', '0:00']);
  expect(slotsOf('c_ o').map((slot) => (slot.kind === 'gap' ? ' ' : slot.shown))).toEqual(['c', null, ' ', 'o']);

  const players = ['ada', null, 'noor', 'sam'];
  // An empty board names no drawer's seat, so only the vacant seat is left out.
  expect(guessersOf(players, [])).toEqual(['ada', 'noor', 'sam']);
  const feed = [
    { userId: 'noor', body: null, verdict: 'right' as const, points: 80, at: 0 },
    { userId: 'sam', body: 'hat', verdict: 'wrong' as const, points: 0, at: 0 },
  ];
  // Seat 1 draws, so ada's gain is the board's last number, not a guess. Scores are looked up by
  // seat, which the vacant one must not shift. Ada and sam tie at 20 and keep their seat order.
  expect(tableOf(players, [20, 0, 80, 20], [2, 1, 1, 3, 1, 20], feed)).toEqual([
    { userId: 'noor', total: 80, delta: 80 },
    { userId: 'ada', total: 20, delta: 20 },
    { userId: 'sam', total: 20, delta: 0 },
  ]);
});

const line = (seq: number) => ({ seq, colour: 1, pts: [seq, seq] });
/**
 * Stroke and change share a number, so a skipped number means a missed change.
 */
const told = (seq: number, round = 1) => ({ ...line(seq), round, change: seq });

/** A drawing whose readings are answered by hand. */
function follow() {
  // One entry for each reading not yet answered, oldest first, so its length tells whether another
  // was asked for.
  const answers: ((reading: DgReading) => void)[] = [];
  const drawing = createDrawing(() => new Promise((resolve) => answers.push(resolve)));
  void drawing.follow('game', 1);
  const answer = (change: number | null, ...seqs: number[]) => {
    answers.shift()?.({ change, strokes: seqs.map(line) });
    // Waits for the first reading to be taken in. `of` may already be set when a later one is
    // answered, so the tests then wait for the strokes themselves.
    return vi.waitFor(() => expect(drawing.shown.get().of).not.toBeNull());
  };
  const seqs = () => drawing.shown.get().lists.strokes.map(({ seq }) => seq);
  return { drawing, answers, answer, seqs };
}

it('adds what it hears, and reads again only after a gap', async () => {
  const { drawing, answers, answer, seqs } = follow();
  drawing.hear(told(3)); // while the first reading is under way
  drawing.hear(told(9, 2)); // of another round
  await answer(2, 1, 2);
  expect(seqs()).toEqual([1, 2, 3]);
  drawing.hear({ round: 1, change: 4, gone: 3 });
  drawing.hear(told(2)); // comes late
  expect(seqs()).toEqual([1, 2]);
  expect(answers).toHaveLength(0);

  // Change 5 was never heard, so 6 asks for a reading. 7 comes while that is under way and asks
  // for no second one, but is laid on top of the answer.
  drawing.hear(told(6));
  drawing.hear(told(7));
  expect(answers).toHaveLength(1);
  await answer(6, 1, 2, 5, 6);
  await vi.waitFor(() => expect(seqs()).toEqual([1, 2, 5, 6, 7]));
  drawing.hear({ round: 1, change: 8, gone: 'all' });
  expect(seqs()).toEqual([]);
  expect(answers).toHaveLength(0);
});

it('joins a board that was cleared', async () => {
  const { drawing, answers, answer, seqs } = follow();
  await answer(null);
  // After a reading without a change number, nothing shows that 8 is the next one, so the board is
  // read again.
  drawing.hear(told(8));
  expect(answers).toHaveLength(1);
  await answer(8, 8);
  await vi.waitFor(() => expect(seqs()).toEqual([8]));
  expect(answers).toHaveLength(0);
});

it('shows own strokes once and without a pause, and takes off the one that fails', async () => {
  const { drawing, answer, seqs } = follow();
  await answer(null);
  const pending = () => drawing.pending.get().map(({ pts }) => pts[0]);
  let arrive = () => {};
  const failed = drawing.add(1, [5, 5], async () => {
    throw new Error('offline');
  });
  // `arrive` does nothing until this send has started, so it must not be called before then.
  const added = drawing.add(1, [1, 1], () => new Promise((resolve) => (arrive = resolve)));
  await expect(failed).rejects.toThrow('offline');
  void drawing.add(1, [7, 7], () => new Promise(() => {}));
  expect(pending()).toEqual([1, 7]);
  expect(new Set(drawing.pending.get().map(({ seq }) => seq)).size).toBe(2);

  // This reading began before the stroke arrived, so its answer may lack it. The stroke has to
  // stay pending until it is heard, or it would vanish for a moment.
  void drawing.load(); // asked for before the stroke arrives
  arrive();
  await added;
  await answer(null);
  expect(pending()).toEqual([1, 7]);
  drawing.hear(told(1));
  expect([pending(), seqs()]).toEqual([[7], [1]]);
});
