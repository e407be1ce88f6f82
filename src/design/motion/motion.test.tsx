/*
 * Checks in a real browser how the motions look at given moments, with and without reduced motion.
 * Frames are held before each test, and a test moves the time on itself with frames.pass, then
 * reads opacity and transform from the computed style. Stores outside the components change what
 * is shown while it stays mounted. Animations that the browser runs itself are paused or set to a
 * time by hand instead.
 */
import type {} from '@vitest/browser-playwright';
import { router } from 'expo-router';
import { Text, View } from 'react-native';
import Animated from 'react-native-reanimated';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { page } from 'vitest/browser';
import { createStore, useStore } from '@/store';
import { holdFrames } from '@/testing/frames';
import { preferMotion } from '@/testing/motion';
import { show } from '@/testing/stage';
import { Drift } from './Drift';
import { Enter } from './Enter';
import { MessageFlash, MessageIn } from './MessageIn';
import { MotionList, MotionRow } from './MotionList';
import { Press } from './Press';
import { useSlidingPill } from './slidingMark';
import { TurningArc } from './StateMark';
import { useToggleThumb } from './toggles';
import { useFreshIds } from './useFreshIds';

let frames: ReturnType<typeof holdFrames>;
/**
 * Does nothing until a test has shown something, so that the clean-up can call it in any case.
 */
let leave = () => {};

beforeEach(() => {
  frames = holdFrames();
});

// What is shown goes first, while the frames are still held; then the setting goes back, as the
// next test may count on full motion.
afterEach(async () => {
  leave();
  frames.release();
  await preferMotion('no-preference');
});

/** How the view around a text, or the one of that name, looks at this moment. */
function look(name: string) {
  // The text itself carries no motion; the view right around it does. A name that is no text on
  // the page is taken as a test id.
  const text = page.getByText(name, { exact: true }).elements()[0];
  const element = text?.parentElement ?? page.getByTestId(name).element();
  const { opacity, transform } = getComputedStyle(element);
  // A transform of none gives the identity matrix, hence scale 1 and no offset. Reading the scale
  // from `a` holds as long as nothing is turned.
  const { a: scale, e: x, f: y } = new DOMMatrix(transform);
  // Rounded to hundredths, so that exact comparisons work: an offset of 0.004 counts as 0.
  const [o, s, right, down] = [Number(opacity), scale, x, y].map((n) => Math.round(n * 100) / 100);
  return { opacity: o, scale: s, x: right, y: down };
}

const atRest = { opacity: 1, scale: 1, x: 0, y: 0 };

/**
 * The event has to bubble, as React listens at the root and not at the button. There may be only
 * one button on the page, or element() throws.
 */
const finger = (type: 'mousedown' | 'mouseup') =>
  page
    .getByRole('button')
    .element()
    .dispatchEvent(new MouseEvent(type, { bubbles: true, buttons: 1 }));

/**
 * Shared by the tests, so each that uses it sets it to false before it shows anything.
 */
const isOn = createStore(false);

/**
 * The first cell is 50 wide, so the pill has to end at x = 50 under 'b'. The text "measured" tells
 * a test that the cells have been laid out and the pill has a place to start from. MessageFlash
 * must stay the last child, because flash() finds it by its position.
 */
function Everything() {
  const on = useStore(isOn);
  const pill = useSlidingPill(on ? 'b' : 'a');
  const knob = useToggleThumb(on, 18);
  return (
    <View>
      <Press accessibilityRole="button" testID="button" style={{ width: 90, height: 40, opacity: 0.5 }} />
      <View style={{ flexDirection: 'row' }}>
        <Animated.View testID="pill" style={pill.style} />
        <View onLayout={pill.onCell('a')} style={{ width: 50, height: 20 }} />
        <View onLayout={pill.onCell('b')} style={{ width: 50, height: 20 }} />
      </View>
      {pill.ready && <Text>measured</Text>}
      <Animated.View testID="knob" style={knob} />
      {on && (
        <Enter index={2}>
          <Text>entered</Text>
        </Enter>
      )}
      <MessageFlash run={on ? 1 : 0} color="red" />
    </View>
  );
}

/**
 * Without an element this is NaN, which passes for no number, not even for 0.
 */
function flash() {
  const over = page.getByTestId('knob').element().parentElement?.lastElementChild;
  return over ? Number(getComputedStyle(over).opacity) : NaN;
}

it('lets nothing travel under reduced motion, but presses dim and messages light up; and follows the setting', async () => {
  await preferMotion('reduce');
  isOn.set(false);
  leave = show(<Everything />);
  await expect.element(page.getByText('measured')).toBeInTheDocument();

  finger('mousedown');
  // Each try lets another 50 ms pass, so the press has time to get there. At full press the
  // opacity is 0.5 × 0.86 = 0.43, and the scale stays 1.
  await expect.poll(() => frames.pass(50).then(() => look('button'))).toEqual({ ...atRest, opacity: 0.43 });
  finger('mouseup');
  await expect.poll(() => frames.pass(50).then(() => look('button'))).toEqual({ ...atRest, opacity: 0.5 });

  isOn.set(true);
  await expect.element(page.getByText('entered')).toBeInTheDocument();
  // No frame has been passed since the switch, so these have jumped to their ends.
  expect([look('entered'), look('pill').x, look('knob').x]).toEqual([atRest, 50, 18]);
  // The flash is up after 160 ms and holds for 600, so 200 ms falls within its peak.
  await frames.pass(200);
  expect(flash()).toBeCloseTo(0.22);
  // Now at 1300 ms, past the 160 + 600 + 420 = 1180 of a whole flash.
  await frames.pass(1100);
  expect(flash()).toBe(0);

  // The same tree stays mounted, so the press has to pick up the new setting by itself.
  await preferMotion('no-preference');
  finger('mousedown');
  await expect.poll(() => frames.pass(50).then(() => look('button').scale)).toBe(0.97);
});

it('lets all of it travel otherwise', async () => {
  isOn.set(false);
  leave = show(<Everything />);
  await expect.element(page.getByText('measured')).toBeInTheDocument();
  isOn.set(true);
  await expect.element(page.getByText('entered')).toBeInTheDocument();
  await frames.pass(56); // the third one's turn
  // At 2 × 28 = 56 ms the entrance is only about to start: still clear and its full rise of 10
  // below its place.
  expect(look('entered')).toEqual({ ...atRest, opacity: 0, y: 10 });
  // The springs need over 200 ms to settle, so after 56 ms both marks must still be short of their
  // ends.
  expect(look('pill').x).toBeGreaterThan(0);
  expect(look('pill').x).toBeLessThan(45);
  expect(look('knob').x).toBeLessThan(17);
  // Enough for everything: the entrance is over at 56 + 280 = 336 ms.
  await frames.pass(700);
  expect([look('entered'), look('pill').x, look('knob').x]).toEqual([atRest, 50, 18]);
});

const ids = createStore<string[]>([]);

const Rows = () => (
  <MotionList>
    {useStore(ids).map((id) => (
      <MotionRow key={id}>
        <Text>{id}</Text>
      </MotionRow>
    ))}
  </MotionList>
);

function Chat() {
  const shown = useStore(ids);
  const fresh = useFreshIds(shown);
  return shown.map((id) => (
    <MessageIn key={id} fresh={fresh.has(id)}>
      <Text>{id}</Text>
    </MessageIn>
  ));
}

/**
 * Waits for the ids that should be there, but not for removed ones to go, as these may still be
 * fading.
 */
async function showIds(...next: string[]) {
  ids.set(next);
  for (const id of next) await expect.element(page.getByText(id, { exact: true })).toBeInTheDocument();
}

it('lets the rows of a list arrive that are added later, and no others', async () => {
  // Set before the first render, so these two belong to the list from the start and must not
  // arrive.
  ids.set(['a', 'b']);
  leave = show(<Rows />);
  await showIds('a', 'b');
  expect([look('a'), look('b')]).toEqual([atRest, atRest]);
  await showIds('a', 'b', 'c');
  expect([look('b'), Number(look('c').opacity) < 0.5]).toEqual([atRest, true]);
  expect(look('c').opacity).toBeGreaterThan(0); // or it would show a frame later than it could
  await expect.poll(() => frames.pass(50).then(() => look('c'))).toEqual(atRest);
});

it('lets a removed row fade where it was while the next one moves up, and no row when the card around them goes', async () => {
  const begun: Animation[] = [];
  // Taken before the spy replaces it; looked up later, it would be the spy, calling itself without
  // end.
  const { animate } = Element.prototype;
  // Passes each call on to the real method with its own element, but pauses the result at once, so
  // that the test decides when a motion ends.
  const hold = vi.spyOn(Element.prototype, 'animate').mockImplementation(function (this: Element, ...how) {
    const animation = animate.apply(this, how);
    animation.pause();
    begun.push(animation);
    return animation;
  });
  const isShown = createStore(true);
  // Has the list inside a view of its own, so that hiding the card takes away the whole list and
  // not single rows.
  const Card = () => (
    <View>
      <Rows />
    </View>
  );
  const Screen = () => useStore(isShown) && <Card />;
  ids.set(['a', 'b', 'c']);
  leave = show(<Screen />);
  await showIds('a', 'b', 'c');
  const tops = () =>
    ['b', 'c'].map((id) => page.getByText(id, { exact: true }).elements()[0]?.getBoundingClientRect().top);
  const [second, third] = tops();

  await showIds('a', 'c');
  // One animation for the row that fades, one for the row that moves up.
  await expect.poll(() => begun).toHaveLength(2);
  // Both are paused at their start: the removed row is still in its place, and the next one is
  // drawn where it was before.
  expect(tops()).toEqual([second, third]);
  // Jumps to the end, after which the removed row is gone and the third has the place of the
  // second.
  for (const animation of begun) animation.finish();
  await expect.poll(tops).toEqual([undefined, second]);

  isShown.set(false);
  await expect.element(page.getByText('a', { exact: true })).not.toBeInTheDocument();
  // Still the two from before: hiding the card has begun no new one.
  expect(begun).toHaveLength(2);
  hold.mockRestore();
});

it('takes no press for a row that has just moved under the finger', async () => {
  const pressed: string[] = [];
  const Names = () => (
    <MotionList>
      {useStore(ids).map((id) => (
        <MotionRow key={id}>
          <Press accessibilityRole="button" onPress={() => pressed.push(id)} style={{ height: 40 }}>
            <Text>{id}</Text>
          </Press>
        </MotionRow>
      ))}
    </MotionList>
  );
  ids.set(['a', 'b', 'c']);
  leave = show(<Names />);
  await showIds('a', 'b', 'c');
  const { x, y } = page.getByRole('button', { name: 'a' }).element().getBoundingClientRect();
  // Clicks whatever lies at the spot where the first row was, so it depends on what the browser
  // finds there and not on a certain button.
  const tap = () => (document.elementFromPoint(x + 5, y + 5) as HTMLElement).click();
  tap();
  await showIds('b', 'c');
  await expect.element(page.getByText('a', { exact: true })).not.toBeInTheDocument();
  // The second row now lies under this spot, but has only just come there, so the tap must not
  // count.
  tap();
  expect(pressed).toEqual(['a']);
  // Taps again on each try until the row takes presses.
  await expect.poll(() => (tap(), pressed.at(-1))).toBe('b');
});

it('lets new messages arrive, but neither the first ones, nor older pages, nor one that comes back', async () => {
  ids.set(['m5', 'm6']);
  leave = show(<Chat />);
  await showIds('m5', 'm6');
  expect(look('m6')).toEqual(atRest);
  await showIds('m5', 'm6', 'm7');
  expect([look('m6'), Number(look('m7').opacity) < 0.5]).toEqual([atRest, true]);
  // Older messages come in before the known ones, so being new to the list is not enough to
  // arrive.
  await showIds('m3', 'm4', 'm5', 'm6', 'm7');
  expect([look('m3'), look('m4')]).toEqual([atRest, atRest]);
  await showIds('m3', 'm4', 'm5', 'm7');
  // Back at the very end, where a new message would be, yet its id has been seen before.
  await showIds('m3', 'm4', 'm5', 'm7', 'm6');
  expect(look('m6')).toEqual(atRest);
});

it('drifts up and to both sides by way of its place of rest, and stays where it is paused', async () => {
  const isPaused = createStore(false);
  const Balloon = () => (
    <Drift duration={1000} amplitude={20} sway={8} paused={useStore(isPaused)}>
      <Text>balloon</Text>
    </Drift>
  );
  leave = show(<Balloon />);
  await expect.element(page.getByText('balloon')).toBeInTheDocument();
  const drifting = () => page.getByText('balloon').element().parentElement?.getAnimations()[0];
  await expect.poll(() => drifting()?.playState).toBe('running');
  // Sets the time of the animation directly, so the places don't depend on how fast the test runs.
  const places = [0, 250, 500, 750, 1000].map((ms) => {
    Object.assign(drifting() ?? {}, { currentTime: ms });
    const { x, y } = look('balloon');
    return [x, y];
  });
  // Up is negative. A quarter of the way it is half up and fully to the right, at the half fully
  // up and in the middle, then down by the left.
  expect(places).toEqual([
    [0, 0],
    [8, -10],
    [0, -20],
    [-8, -10],
    [0, 0],
  ]);
  isPaused.set(true);
  await expect.poll(() => drifting()?.playState).toBe('paused');
  // playState says paused as soon as a pause is asked for; ready waits until it has taken hold.
  await drifting()?.ready;
  const { y } = look('balloon');
  await new Promise((done) => setTimeout(done, 60));
  expect(look('balloon').y).toBe(y);
});

it('turns nothing on a screen that is covered', async () => {
  leave = show(<TurningArc color="red" />);
  const turn = () => document.querySelector<HTMLElement>('[style*="rotate"]')?.style.transform;
  // An arc that takes 900 ms for a turn gets on by 20 degrees in 50 ms, so its style must differ.
  const goesOn = async () => {
    const before = turn();
    await frames.pass(50);
    return turn() !== before;
  };
  await expect.poll(goesOn).toBe(true);
  router.push('/elsewhere' as '/');
  await expect.element(page.getByText('At /elsewhere')).toBeVisible();
  await expect.poll(goesOn).toBe(false);
  router.back();
  await expect.poll(goesOn).toBe(true);
});
