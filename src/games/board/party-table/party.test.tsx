/*
 * Mounts a bottle table in a real browser at the size of a small phone and checks that the Spin
 * button, and then the prompt's card, come into sight without the test scrolling to them. The
 * table swaps between two fixed boards when its own text is pressed, and the checks wait after a
 * swap because layout and scrolling can lag behind the state.
 */
import { useState } from 'react';
import { View } from 'react-native';
import { expect, it, onTestFinished } from 'vitest';
import { page } from 'vitest/browser';
import { Text } from '@/design/type/Text';
import { GameFrame } from '@/games/kit/frame/GameFrame';
import { aGame } from '@/games/sessions/model/circleGame.fake';
import { closeStages, show } from '@/testing/stage';
import { BottlePanel } from './BottlePanel';
import { promptById } from './prompts';
import { TruthOrDareActions } from './TruthOrDareActions';

/**
 * Spin stage: seat 1 spun last, the bottle rests at seat 2, and seat 2 answered a truth.
 */
const SPIN = [0, 0, 0, 0, 2, 7, 1, 1, 1, 2];
/**
 * Prompt stage: a friendly dare, id 101, whose text the test looks up.
 */
const PROMPT = [2, 2, 101, 1, 1, 7, 2, 2, 1, 2];

/** A table of Ada and Noor, under as much as a circle of five needs. */
function Table() {
  const [board, setBoard] = useState(SPIN);
  const game = aGame({ kind: 'bottle', seats: 8, turn: 'ada', board });
  const nameOf = (user: string | null) => (user === 'ada' ? 'You' : 'Noor');
  const props = { game, me: 'ada', busy: false, act: () => {}, nameOf, seatColours: [], width: 316 };
  const other = board === SPIN ? PROMPT : SPIN;
  return (
    <GameFrame title="Spin the bottle" foot={<TruthOrDareActions {...props} />}>
      <View style={{ height: 300 }} />
      <BottlePanel {...props} />
      <Text onPress={() => setBoard(other)} style={{ position: 'absolute', top: 0 }}>
        Next stage
      </Text>
    </GameFrame>
  );
}

it('brings into sight what a player has to see, on a small phone', async () => {
  const { innerWidth, innerHeight } = window;
  onTestFinished(() => page.viewport(innerWidth, innerHeight));
  await page.viewport(360, 640);
  show(<Table />);
  const spin = page.getByRole('button', { name: 'Spin' });
  const card = page.getByText(promptById(101)?.text ?? '');
  // A DOM click does not scroll to its element, so the scroll position stays the table's own
  // doing.
  const next = () => (page.getByText('Next stage').element() as HTMLElement).click(); // wherever it is
  await expect.element(spin).toBeInViewport({ ratio: 1 });
  next();
  await expect.element(card).toBeInViewport({ ratio: 1 });
  const foot = page.getByRole('button', { name: 'Skip' }).element().getBoundingClientRect();
  // Being in the viewport does not rule out lying behind the foot, so the card must also end above
  // it.
  await expect.poll(() => card.element().getBoundingClientRect().bottom).toBeLessThan(foot.top);
  next();
  await expect.element(spin).toBeInViewport({ ratio: 1 });
  closeStages();
});
