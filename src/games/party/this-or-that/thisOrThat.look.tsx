/*
 * Shows the screens of the game in fixed states with made-up players, without a backend. Split and
 * the two results run the sample picks through the real rules, so a change in ttRules shows up
 * here, while MatchOfACouple has its words written out. The wrappers at the top supply the look of
 * a group or a couple, and the handlers do nothing except for the topic choice in Setup.
 */
import { type ReactNode, useState } from 'react';
import { Dev2Scope } from '@/design/theme/Dev2Scope';
import { TriviaScope } from '@/games/kit/look/gameLook';
import { eight, idOf, me, nameOf, nothing } from '../page/people.fake';
import { TtPick } from './TtPick';
import { TtPlayFrame } from './TtPlayFrame';
import type { TtPair } from './ttPairs';
import { TtResults } from './TtResults';
import { TtReveal } from './TtReveal';
import { resultsOf, revealWords, type TtPickRow } from './ttRules';
import { TtSetup } from './TtSetup';

const Group = ({ children }: { children: ReactNode }) => <TriviaScope mode="group">{children}</TriviaScope>;
/**
 * The couple's look needs both scopes: the room theme outside, the trivia colours within.
 */
const Couple = ({ children }: { children: ReactNode }) => (
  <Dev2Scope variant="room" shared="garnet">
    <TriviaScope mode="couple">{children}</TriviaScope>
  </Dev2Scope>
);
const Play = ({ left, children }: { left: number | null; children: ReactNode }) => (
  <TtPlayFrame at={5} left={left} onLeave={nothing} leaving="" right={null} strip={null}>
    {children}
  </TtPlayFrame>
);

const pair: TtPair = ['Somewhere hot', 'Planned to the minute'];
/**
 * Six rounds of eight picks. In even rounds seats 0 and 5 take side 1, which makes six against
 * two, a match; in odd rounds seats 0, 2, 4 and 6 do, which makes four against four, a split.
 */
const picks: TtPickRow[] = [0, 1, 2, 3, 4, 5].flatMap((round) =>
  eight.map(({ userId }, seat) => ({ round, userId, side: seat % (round % 2 ? 2 : 5) === 0 ? 1 : 0 })),
);
/**
 * The first six follow the picks above, match and split by turns; nine nulls fill the row up to
 * the 15 of TT_ROUNDS.
 */
const marks = ['right', 'wrong', 'right', 'wrong', 'right', 'wrong', ...Array<null>(9).fill(null)] as const;

export const Picking = () => (
  <Group>
    <Play left={4}>
      <TtPick pair={pair} picked={null} onPick={nothing} status="5 of 7 others picked" />
    </Play>
  </Group>
);
export const PickedByACouple = () => (
  <Couple>
    <Play left={2}>
      <TtPick pair={pair} picked={1} status="Waiting on Annabel-Charlotte" />
    </Play>
  </Couple>
);
/**
 * Round 5 is odd and so a tie at four each; revealWords then lists all eight picks in one long
 * line, a good test of the wrapping.
 */
export const Split = () => (
  <Group>
    <Play left={null}>
      <TtReveal
        people={eight}
        me={me}
        {...revealWords(picks, 5, pair, { players: 8, me, nameOf })}
        marks={marks}
        next="Next in 2…"
      />
    </Play>
  </Group>
);
export const MatchOfACouple = () => (
  <Couple>
    <Play left={null}>
      <TtReveal
        people={eight.slice(0, 2)}
        me={me}
        isMatch
        head="Both: Somewhere hot"
        line="3 matches in a row"
        marks={marks}
        next="Next in 2…"
      />
    </Play>
  </Couple>
);

/**
 * Spread these first: BrokenOff sets its own broken after the spread, and the later prop wins.
 */
const ends = {
  broken: null,
  onBack: nothing,
  onTalk: nothing,
  onAgain: nothing,
  busy: false,
  error: null,
  isRead: true,
};

/**
 * The board starts with the topic's number and the shown flag, so round 1 reads its pair at index
 * 3, code 202: topic 2, second pair. Three of six rounds match, which gives a sync of 50, and
 * rounds 1, 3 and 5 are listed as splits.
 */
export const Results = () => (
  <Group>
    <TtResults {...ends} summary={resultsOf([5, 1, 101, 202, 303, 404, 105, 206], picks, idOf(0))} />
  </Group>
);
/**
 * Without picks there are no rounds, so resultsOf answers a sync of 0 and an empty list of splits.
 */
export const BrokenOff = () => (
  <Couple>
    <TtResults
      {...ends}
      broken={{ kicker: 'This or That', title: 'Noor ended this game.' }}
      summary={resultsOf([5, 1], [], null)}
    />
  </Couple>
);

/**
 * Holds the topic in state so that the chips respond to a tap as they would in the app.
 */
const Setup = ({ couple }: { couple: boolean }) => {
  const [topic, setTopic] = useState('dates');
  const people = couple ? eight.slice(1, 3) : eight;
  return (
    <TtSetup
      {...{ people, me, couple, topic }}
      onTopic={setTopic}
      onBack={nothing}
      onStart={nothing}
      busy={false}
      error={null}
    />
  );
};
export const SetupOfACircle = () => (
  <Group>
    <Setup couple={false} />
  </Group>
);
export const SetupOfACouple = () => (
  <Couple>
    <Setup couple />
  </Couple>
);

Picking.shortNames = /^Pick |, your pick$/; // "This" and "That" are for the eye
