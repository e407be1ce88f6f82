/*
 * Sets up the views of this game with fixed people and votes, one export for each state worth
 * looking at: before and after voting, a tie, no votes, the verdicts read and unread, and the
 * setup. Nothing here reaches the server; the handlers do nothing, and only the setup keeps state,
 * for its deck.
 */
import { type ReactNode, useState } from 'react';
import { TriviaScope } from '@/games/kit/look/gameLook';
import { EndFoot } from '../page/EndFoot';
import { eight, idOf, me, nameOf, nothing } from '../page/people.fake';
import { PlayFrame } from '../page/PlayFrame';
import { MlReveal } from './MlReveal';
import { ML_DECKS, verdicts } from './mlRules';
import { MlSetup } from './MlSetup';
import { MlVerdicts } from './MlVerdicts';
import { MlVote } from './MlVote';
import { PromptBars } from './PromptBars';

/**
 * `at` is 3 for “Prompt 4”, since the bars count from 0 and the words from 1.
 */
const Play = ({ children }: { children: ReactNode }) => (
  <TriviaScope mode="group">
    <PlayFrame at="Prompt 4 of 10" onLeave={nothing} leaving="" right={null} strip={null} under={<PromptBars at={3} />}>
      {children}
    </PlayFrame>
  </TriviaScope>
);

const line = 'wave back at someone who waved at somebody else?';
const vote = { line, people: eight, me };

export const Voting = () => (
  <Play>
    <MlVote {...vote} picked={null} onPick={nothing} status="6 of 8 voted · waiting on you, Annabel-Charlotte" />
  </Play>
);
export const Voted = () => (
  <Play>
    <MlVote {...vote} picked={idOf(4)} status="8 of 8 voted · waiting on nobody" />
  </Play>
);

/**
 * Pairs seats with votes by position: seats 2 and 4 get 3 each, seats 0 and 6 get 1 each, which
 * makes the total of 8 used below. A seat without a person is dropped.
 */
const bars = [2, 4, 0, 6].flatMap((seat, i) => {
  const person = eight[seat];
  return person ? [{ person, votes: [3, 3, 1, 1][i] ?? 0 }] : [];
});

/**
 * The first two bars are level at 3 votes, so both stand on top.
 */
export const Tied = () => (
  <Play>
    <MlReveal
      line={line}
      top={bars.slice(0, 2).map(({ person }) => person)}
      me={me}
      bars={bars}
      total={8}
      spotlight={{ by: 'You', picked: 'Bartholomew van der Berg' }}
      next="Next prompt in 3…"
    />
  </Play>
);
export const NoVotes = () => (
  <Play>
    <MlReveal line={line} top={[]} me={me} bars={[]} total={0} spotlight={null} next="Next prompt in 3…" />
  </Play>
);

const foot = <EndFoot onAgain={nothing} busy={false} error={null} backLabel="Back to games" onBack={nothing} />;
/**
 * The index serves as the round, so seat 2 wins rounds 0 and 1 with 3 and 4 votes, seat 0 wins
 * round 2 with 5, and seat 4 wins round 3 with 6.
 */
const rows = [2, 2, 0, 4].map((seat, round) => ({ round, target: idOf(seat), votes: 3 + round, spotlightBy: null }));
const ends = { head: { kicker: '10 prompts · 8 players', title: 'The verdicts' }, me, nameOf, onBack: nothing, foot };
const players = eight.map(({ userId }) => userId);

/**
 * Seat 2 leads with two wins and bears the title of code 102, its better round. Seats 4 and 0 have
 * one win each, so their 6 and 5 votes decide the order.
 */
export const Verdicts = () => (
  <TriviaScope mode="group">
    <MlVerdicts {...ends} isRead rows={verdicts(players, [1, 1, 101, 102, 103, 104], rows)} />
  </TriviaScope>
);
export const VerdictsUnread = () => (
  <TriviaScope mode="group">
    <MlVerdicts {...ends} isRead={false} rows={[]} />
  </TriviaScope>
);

/**
 * Begins on the third deck, the one that needs everybody's yes, with two of eight having given it,
 * so the error has its reason in the picture.
 */
export const Setup = () => {
  const [deck, setDeck] = useState<string>(ML_DECKS[2]?.id ?? '');
  return (
    <TriviaScope mode="group">
      <MlSetup
        where="The lighthouse keepers"
        people={eight}
        me={me}
        deck={deck}
        onDeck={setDeck}
        spicyYes={[idOf(1), idOf(2)]}
        onSpicy={nothing}
        onBack={nothing}
        onStart={nothing}
        busy={false}
        error="Spicy starts when everyone playing has said yes to it."
      />
    </TriviaScope>
  );
};
