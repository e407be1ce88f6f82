/*
 * Measures that the message field keeps its place while the keyboard and the expression panel take
 * turns beneath it. `Chat` puts both into one `KeyboardLift`, and `heights` steps through held
 * frames and notes the field's distance from the lower edge in each. A jump that lasts a single
 * frame therefore shows up, which a look at the end state would miss.
 */
import { Button, TextInput, View } from 'react-native';
import { afterEach, beforeEach, expect, it } from 'vitest';
import { page } from 'vitest/browser';
import { KeyboardLift } from '@/design/scroll/KeyboardLift';
import { holdFrames } from '@/testing/frames';
import { OnPhone } from '@/testing/OnPhone';
import { show } from '@/testing/stage';
import { ExpressionPanel } from './ExpressionPanel';
import { fakeWorld } from './pictures.fake';
import { useExpressionPanel } from './useExpressionPanel';

const BAR = 48;
let releases: (() => void)[] = [];
beforeEach(() => void (releases = [fakeWorld()]));
afterEach(() => releases.forEach((release) => release()));

function Chat() {
  const { composer, shown, panel } = useExpressionPanel();
  function switchKeyboard() {
    // `composer.open` still tells the state before the toggle. With the panel open, the field
    // takes focus first, so the keyboard is called back before the panel is told to go.
    if (composer.open) document.querySelector<HTMLElement>('[aria-label=Message]')?.focus();
    composer.toggle();
  }
  return (
    <KeyboardLift clearance={BAR}>
      <View style={{ flex: 1 }} />
      <Button title="Switch" onPress={switchKeyboard} />
      <View style={{ paddingBottom: BAR + 10 }}>
        <TextInput accessibilityLabel="Message" />
      </View>
      {shown && <ExpressionPanel {...panel} roomId="home" memberId="ada" overlap={BAR + 4} onSent={() => {}} />}
    </KeyboardLift>
  );
}

const field = () => page.getByRole('textbox', { name: 'Message' });
/** How far the field is above the lower edge. */
const place = () => innerHeight - field().element().getBoundingClientRect().bottom;
/** The same in each frame of what `act` sets off. */
async function heights(act: () => void) {
  const frames = holdFrames();
  const all = [place()];
  act();
  for (let passed = 0; passed < 400; passed += 16) {
    await frames.pass(16);
    all.push(place());
  }
  frames.release();
  return all;
}
const press = () => (page.getByRole('button', { name: 'Switch' }).element() as HTMLElement).click();

it('leaves the field where it is from the keyboard to the panel and back', async () => {
  releases.push(
    show(
      <OnPhone>
        <Chat />
      </OnPhone>,
    ),
  );
  await expect.element(field()).toBeVisible();
  // With the bar of 48 and the padding of 10 this comes to 358, so the readings below must stay
  // between 353 and 359.
  const above = 300 + BAR + 10;
  expect((await heights(() => (field().element() as HTMLElement).focus())).at(-1)).toBe(above);
  // The first press trades the keyboard for the panel, the second trades it back.
  for (const shown of [true, false]) {
    const all = await heights(press);
    expect(Math.max(...all)).toBeLessThanOrEqual(above + 1);
    expect(Math.min(...all)).toBeGreaterThanOrEqual(above - 5);
    await expect.poll(() => page.getByRole('tablist').elements().length > 0).toBe(shown);
  }
});

it('raises the field bit by bit where no keyboard was', async () => {
  releases.push(
    show(
      <OnPhone>
        <Chat />
      </OnPhone>,
    ),
  );
  await expect.element(field()).toBeVisible();
  const frames = holdFrames();
  // Also released after the test, so that a failed check doesn't leave the frames held for the
  // next one.
  releases.push(frames.release);
  press();
  await expect.poll(() => page.getByRole('tablist').elements().length > 0).toBe(true);
  // After 40 ms the field must have left its resting place of 58 but still be below 300: it
  // neither waits nor jumps.
  await frames.pass(40);
  expect(place()).toBeGreaterThan(BAR + 10);
  expect(place()).toBeLessThan(300);
  await frames.pass(400);
  expect(place()).toBeGreaterThan(300);
});
