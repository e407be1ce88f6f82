/*
 * Puts a button under `StageShield` in a browser and checks when a new shield covers it. The test
 * changes only `roundAt`, and looks each time at what lies over the button's middle.
 */
import { useEffect, useState } from 'react';
import { Pressable, Text, View } from 'react-native';
import { afterEach, expect, it, vi } from 'vitest';
import { page } from 'vitest/browser';
import { show } from '@/testing/stage';
import { StageShield } from './StageShield';

let release = () => {};
afterEach(() => release());

it('takes no press meant for the stage before, but one for a stage that only begins sooner', async () => {
  const pressed = vi.fn<() => void>();
  // The stage's effect puts its setter here, so the test can change `roundAt` from outside.
  let begin = (_at: number) => {};
  function Stage() {
    const [roundAt, setRoundAt] = useState(30);
    useEffect(() => void (begin = setRoundAt), []);
    return (
      <View style={{ width: 100, height: 100 }}>
        <Pressable accessibilityRole="button" onPress={pressed} style={{ flex: 1 }}>
          <Text>Answer</Text>
        </Pressable>
        <StageShield status="active" round={0} roundAt={roundAt} />
      </View>
    );
  }
  release = show(<Stage />);
  const answer = page.getByRole('button');
  await answer.click(); // once the first shield is gone
  const isShielded = () => {
    const { x, y } = answer.element().getBoundingClientRect();
    // The stage is 100 by 100, so 50 and 50 from the corner is the middle.
    return !answer.element().contains(document.elementFromPoint(x + 50, y + 50));
  };
  const shields = [];
  // 3 is sooner than 30 and brings no shield; 10 is later than 3 and does, though still below 30.
  for (const at of [3, 10]) {
    begin(at);
    await new Promise(requestAnimationFrame);
    await new Promise(requestAnimationFrame);
    shields.push(isShielded());
  }
  expect([shields, pressed.mock.calls.length]).toEqual([[false, true], 1]);
});
