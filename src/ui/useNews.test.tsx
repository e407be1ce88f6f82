/*
 * Puts a value through a list of steps, one press for each, and compares what reached the screen
 * reader with what should have. Two components follow the value at once, so news told by both
 * would show up twice.
 */
import { useState } from 'react';
import { Pressable, Text } from 'react-native';
import { expect, it } from 'vitest';
import { page } from 'vitest/browser';
import { screenReader } from '@/platform/keys/screenReader';
import { show } from '@/testing/stage';
import { useNews } from './useNews';

function Told({ at }: { at: string | null | undefined }) {
  useNews(at);
  return null;
}

/** Two screens that follow the same, and go through it with each press. */
function Goals({ way }: { way: readonly (string | null | undefined)[] }) {
  const [step, setStep] = useState(0);
  return (
    <>
      <Told at={way[step]} />
      <Told at={way[step]} />
      <Pressable role="button" onPress={() => setStep(step + 1)}>
        <Text>{`Step ${step}`}</Text>
      </Pressable>
    </>
  );
}

// The last words told outlive a row, because the hook's module keeps them, so each row has news of
// its own.
it.each([
  ['what was so when the screen opened', [undefined, 'Reached: lake', 'Reached: lake'], []],
  ['what happens again', [null, 'Invited', null, 'Invited'], ['Invited', 'Invited']],
  ['what happens, once', [undefined, null, undefined, 'Reached: house'], ['Reached: house']],
])('tells %s', async (_, way, told) => {
  const said: string[] = [];
  const { announce } = screenReader;
  screenReader.announce = (words) => void said.push(words);
  const release = show(<Goals way={way} />);
  // The last press goes past the end of `way`, to undefined, which the hook passes over.
  for (let step = 0; step < way.length; step++) await page.getByRole('button', { name: `Step ${step}` }).click();
  expect(said).toEqual(told);
  release();
  screenReader.announce = announce;
});
