/*
 * Renders the game's screens with made-up data, so their look can be seen without a game or a
 * backend. The strokes, the feed and the props around a page are shared by several examples. Where
 * an example lets something be chosen, it holds that state itself, and the other handlers do
 * nothing.
 */
import { type ReactNode, useState } from 'react';
import { GMVoicePill } from '@/games/kit/gm/GMVoicePill';
import { TriviaScope } from '@/games/kit/look/gameLook';
import { createStore } from '@/store';
import { EndFoot } from '../page/EndFoot';
import { eight, idOf, me, nameOf, nothing } from '../page/people.fake';
import { PlayFrame } from '../page/PlayFrame';
import { DgDraw } from './DgDraw';
import { DgGuess } from './DgGuess';
import { DgPick } from './DgPick';
import { DgRound } from './DgRound';
import { type DgFeedEntry, slotsOf } from './dgRules';
import { feedLines } from './feedLines';

const Group = ({ children }: { children: ReactNode }) => <TriviaScope mode="group">{children}</TriviaScope>;
/**
 * x and y by turns, in parts of 1000. The third stroke has a single point, which is the case drawn
 * as a dot.
 */
const strokes = createStore([
  { seq: 1, colour: 1, pts: [200, 700, 200, 400, 500, 200, 800, 400, 800, 700, 200, 700] },
  { seq: 2, colour: 3, pts: [450, 700, 450, 520, 560, 520, 560, 700] },
  { seq: 3, colour: 4, pts: [650, 150] },
]);
const entry = (seat: number, body: string | null, verdict: DgFeedEntry['verdict'], points = 0): DgFeedEntry => ({
  userId: idOf(seat),
  body,
  verdict,
  points,
  at: 0,
});
/**
 * Mixes long and short guesses, bodies that are withheld, and a right guess with points.
 */
const feed = [
  entry(1, 'barn', 'wrong'),
  entry(4, 'a house with a very long name indeed', 'wrong'),
  entry(2, null, 'close'),
  entry(0, 'light house', 'close'),
  entry(5, null, 'right', 84),
];
const youOr = (userId: string) => (userId === me ? 'You' : nameOf(userId));
const around = {
  onLeave: nothing,
  leaving: '',
  right: <GMVoicePill live={false} count={0} open={false} onPress={nothing} />,
  strip: null,
};

export const Picking = () => {
  const [level, setLevel] = useState(2);
  return (
    <Group>
      <PlayFrame at="Round 3 of 8" {...around}>
        <DgPick words={['kite', 'lighthouse', 'traffic jam']} level={level} onLevel={setLevel} />
      </PlayFrame>
    </Group>
  );
};
/**
 * The clock and the bar agree: 52 of 80 seconds is 0.65.
 */
export const Drawing = () => {
  const [ink, setInk] = useState(1);
  return (
    <Group>
      <DgDraw
        word="lighthouse"
        clock="0:52"
        frac={0.65}
        strokes={strokes}
        ink={ink}
        onInk={setInk}
        onStroke={nothing}
        onUndo={nothing}
        feed={feedLines(feed, youOr, true)}
        status="That stroke didn't send."
        {...around}
      />
    </Group>
  );
};
/**
 * The hint gives two groups of five with a gap between them, and one letter shown in each.
 * Examples spread this first, so their own `guess` or `done` wins.
 */
const guessing = {
  drawer: { userId: idOf(4), name: nameOf(idOf(4)) },
  me,
  clock: '0:31',
  slots: slotsOf('l____ _h___'),
  strokes,
  feed: feedLines(feed, youOr, false),
  guess: '',
  onGuess: nothing,
  sending: false,
  done: null,
  ...around,
};
export const Guessing = () => (
  <Group>
    <DgGuess {...guessing} onSend={nothing} guess="tower" />
  </Group>
);
/**
 * Has no `onSend`, like the real view for someone who can't guess.
 */
export const Guessed = () => (
  <Group>
    <DgGuess {...guessing} done="You got it · +84" />
  </Group>
);
/**
 * Totals fall from 420 by 50 a row to 70, keeping the order that DgRound expects, and gains
 * alternate between 84 and 0.
 */
export const Final = () => (
  <Group>
    <DgRound
      top="Final"
      word="lighthouse"
      sub="3 of 7 got it · Bartholomew van der Berg earns +61"
      rows={eight.map((person, at) => ({ person, delta: at % 2 ? 0 : 84, total: 420 - 50 * at }))}
      me={me}
      foot={<EndFoot onAgain={nothing} busy={false} error={null} backLabel="Done" onBack={nothing} />}
    />
  </Group>
);
