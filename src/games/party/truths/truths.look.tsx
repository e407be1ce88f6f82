import { type ReactNode, useState } from 'react';
import { TriviaScope } from '@/games/kit/look/gameLook';
import { aGame } from '@/games/sessions/model/circleGame.fake';
import { eight, idOf, me, nameOf, nothing } from '../page/people.fake';
import { PlayFrame } from '../page/PlayFrame';
import { TlGuess } from './TlGuess';
import { TlResults } from './TlResults';
import { TlReveal } from './TlReveal';
import { pickersLine, TL_NUMBERS, type TlNumber, type TruthLine } from './tlRules';
import { TlWrite } from './TlWrite';

const Group = ({ children }: { children: ReactNode }) => <TriviaScope mode="group">{children}</TriviaScope>;
const frame = { at: 'Player 2 of 8', onLeave: nothing, leaving: '', right: null, strip: null };
const bodies = [
  'I once slept in a lighthouse.',
  'I have never finished a crossword.',
  'A parrot knows my name, and says it in the voice of my grandmother whenever the phone rings.',
];
/**
 * `lie` is a boolean on every line here, as after a reveal; a line whose lie is still hidden would
 * have null.
 */
const lines: TruthLine[] = TL_NUMBERS.map((n) => ({ userId: idOf(4), n, body: bodies[n - 1] ?? '', lie: n === 2 }));

/**
 * The first line has 92 characters and so gets four rows, the third is empty and shows its
 * placeholder. The mark can be moved, but typing changes nothing, and without onLock the button
 * stays disabled.
 */
export const Writing = () => {
  const [lie, setLie] = useState<TlNumber>(2);
  return (
    <Group>
      <TlWrite
        frame={{ ...frame, at: '1:04 to write', pill: true }}
        lines={[bodies[2] ?? '', 'I can juggle.', '']}
        lie={lie}
        onLine={nothing}
        onLie={setLie}
        done={eight.slice(1)}
        doneLine="Noor, Annabel-Charlotte and 5 more are done"
        me={me}
        locked={false}
        status="Your three didn't save. Try again."
      />
    </Group>
  );
};
export const Guessing = () => (
  <Group>
    <PlayFrame {...frame}>
      <TlGuess
        writer={{ userId: idOf(4), name: nameOf(idOf(4)) }}
        title="Bartholomew van der Berg says…"
        lines={lines}
        me={me}
        picked={3}
        share={0.4}
        status="2 of 7 guessed · Bartholomew van der Berg is watching"
      />
    </PlayFrame>
  </Group>
);
export const Reveal = () => (
  <Group>
    <PlayFrame {...frame} onLeave={undefined}>
      <TlReveal
        head="Bartholomew van der Berg got you."
        lines={lines.map(({ n, body, lie }) => ({
          n,
          body,
          isLie: !!lie,
          who: pickersLine(!!lie, n === 3 ? ['You', 'Annabel-Charlotte', 'Oluwaseun', 'Chidi'] : []),
        }))}
        scoreLine="Bartholomew van der Berg fooled 4 people"
        plus={4}
        next="Next in 4…"
      />
    </PlayFrame>
  </Group>
);

/**
 * The scores stop after five seats; resultsOf counts the others as 0. The single 4 makes one best
 * liar, not a tie.
 */
const game = aGame({
  kind: 'truths',
  status: 'won',
  players: eight.map(({ userId }) => userId),
  scores: [1, 0, 2, 0, 4],
});

export const Results = () => (
  <Group>
    <TlResults
      {...{ game, me, nameOf, lines }}
      guesses={[0, 2].map((seat) => ({ subject: idOf(4), userId: idOf(seat), pick: 3 }))}
      right={null}
      strip={null}
      onBack={nothing}
      onAgain={nothing}
      busy={false}
      error={null}
      isRead
      refresh={async () => {}}
    />
  </Group>
);
