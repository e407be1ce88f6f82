/*
 * Checks in a real browser that two writing screens still fit once a keyboard takes its share of a
 * small phone. Each case mounts a screen that keeps its own text, types into it, and then compares
 * where the topic, the field and the send button lie.
 */
import { useState } from 'react';
import { afterEach, expect, it, onTestFinished } from 'vitest';
import { page } from 'vitest/browser';
import { TriviaScope } from '@/games/kit/look/gameLook';
import { OnPhone } from '@/testing/OnPhone';
import { show } from '@/testing/stage';
import { WrDisagree } from '../rather/WrDisagree';
import { ScWrite } from '../story/ScWrite';
import { idOf, me, nothing } from './people.fake';

/**
 * Replaced by each case with what `show` returns, so the hook has to call it through an arrow
 * function to get the latest one.
 */
let release = () => {};
afterEach(() => release());

const frame = { at: '3 of 12', onLeave: nothing, leaving: '', right: null, strip: null };
const sam = { userId: idOf(2), name: 'Sam' };
const line =
  'She denied it very loudly, and with flour on her hands, while the bell went on and on and the tide came in.';

/**
 * The text is held in state because the field is controlled; with a fixed value nothing typed
 * would stay.
 */
function Story() {
  const [text, setText] = useState('');
  const turn = { hidden: 3, me, onAdd: nothing, sending: false, status: null, clock: '2 h left' };
  return <ScWrite {...turn} frame={frame} before={{ person: sam, body: line }} line={text} onLine={setText} />;
}
function Guess() {
  const [guess, setGuess] = useState('');
  const split = { question: '…a, or b?', mine: 'A far double', theirs: 'Every language', next: 'Next question in 10…' };
  const pair = { me: { userId: me, name: 'Ada' }, partner: sam, onSend: nothing, sent: false };
  return <WrDisagree {...split} {...pair} frame={frame} guess={guess} onGuess={setGuess} />;
}

it.each([
  ['the line that a story goes on from', Story, /bell went on and on/, 'Add my line'],
  ['what the other one picked', Guess, /Sam picked “Every language”/, 'Send guess'],
])('keeps in sight on a small phone, while somebody writes: %s', async (_what, Screen, topic, sends) => {
  onTestFinished(() => page.viewport(innerWidth, innerHeight));
  await page.viewport(360, 640);
  release = show(
    <OnPhone>
      <TriviaScope mode="group">
        <Screen />
      </TriviaScope>
    </OnPhone>,
  );
  const field = page.getByRole('textbox');
  await field.click();
  // Long on purpose, so that the field is measured with a real amount of text in it.
  await field.fill('Then the baker laughed, and nobody knew why, until the lamp was lit');
  const parts = [page.getByText(topic), field, page.getByRole('button', { name: sends })];
  // Polled because the layout may still be settling after the typing.
  await expect
    .poll(() => {
      // Measured anew at each try, since boxes from an earlier one would be out of date.
      const boxes = parts.map((part) => part.element().getBoundingClientRect());
      // From top to bottom, these may never decrease: 24, then the top and bottom of topic, field
      // and button, then 292. That rules out both overlaps and anything beyond the two limits.
      const edges = [24, ...boxes.flatMap(({ top, bottom }) => [top, bottom]), 640 - 348];
      // Answers the edges themselves when the order is broken, so that a failure prints the
      // positions and not just false.
      return edges.every((edge, at) => at === 0 || edge >= (edges[at - 1] ?? 0)) || edges;
    })
    .toBe(true);
});
