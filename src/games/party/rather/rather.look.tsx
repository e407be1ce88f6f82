/*
 * Sample screens of the game, each export showing one state with fixed data. Nothing here talks to
 * a server or keeps state, and the callbacks do nothing, so a view looks the same however often it
 * is pressed. The long names and labels test how the layouts wrap.
 */
import type { ReactNode } from 'react';
import { Dev2Scope } from '@/design/theme/Dev2Scope';
import { TriviaScope } from '@/games/kit/look/gameLook';
import { aGame } from '@/games/sessions/model/circleGame.fake';
import { eight, idOf, me, nameOf, nothing } from '../page/people.fake';
import { PlayFrame } from '../page/PlayFrame';
import { WrChoose } from './WrChoose';
import { WrDisagree } from './WrDisagree';
import { WrResults } from './WrResults';
import type { RatherPick } from './wrRules';
import { WrSplit } from './WrSplit';

/**
 * Spread into each PlayFrame, and the couple's sample overrides only the heading.
 */
const frame = { at: '3 of 12', onLeave: nothing, leaving: '', right: null, strip: null };
const Group = ({ children }: { children: ReactNode }) => <TriviaScope mode="group">{children}</TriviaScope>;
/**
 * The keys match the props of WrChoose, so it can be spread there, while the couple's sample
 * builds its sentence from the same two texts.
 */
const question = { a: 'have a double on the other side', b: 'speak every language of the world' };

/**
 * Without onPick this is the state after choosing: the first card is marked, the second dimmed,
 * and neither can be pressed.
 */
export const Choosing = () => (
  <Group>
    <PlayFrame {...frame}>
      <WrChoose {...question} picked={0} status="Waiting on Annabel-Charlotte, Bartholomew van der Berg, Sam" />
    </PlayFrame>
  </Group>
);
/**
 * One person against seven: 1 of 8 is 12.5 percent, rounded to 13, which leaves 87 for the other
 * card. The slices take out the person at index 4 and put the rest on the second side. That larger
 * side also has enough people to make the faces overlap.
 */
export const Split = () => (
  <Group>
    <PlayFrame {...frame}>
      <WrSplit
        head="The room is split"
        labels={['A far double', 'Every language']}
        pctA={13}
        sides={[eight.slice(4, 5), [...eight.slice(0, 4), ...eight.slice(5)]]}
        me={me}
        defence={{ line: 'Bartholomew van der Berg is defending “a far double”', left: 8 }}
        onDefence={nothing}
        onSwitch={nothing}
        switchLabel="Switch to “a far double”"
        next="Next question in 10…"
      />
    </PlayFrame>
  </Group>
);
/**
 * Needs the couple's mode and theme around it, unlike the group samples. The guess is fixed and
 * empty, so typing changes nothing and the send button shows as disabled although onSend is given.
 */
export const Disagreeing = () => (
  <Dev2Scope variant="room" shared="garnet">
    <TriviaScope mode="couple">
      <WrDisagree
        frame={{ ...frame, at: 'Ada & Annabel-Charlotte · 3 of 12' }}
        question={`…${question.a}, or ${question.b}?`}
        mine="A far double"
        theirs="Every language"
        me={{ userId: me, name: 'Ada' }}
        partner={{ userId: idOf(2), name: 'Annabel-Charlotte' }}
        guess=""
        onGuess={nothing}
        onSend={nothing}
        sent={false}
        next="Next question in 10…"
      />
    </TriviaScope>
  </Dev2Scope>
);

/**
 * Four rounds in which seat 4 stands alone on side 1 each time and seat 2 switches once, in round
 * 1. That gives the results a steady loner and a single switch to report.
 */
const picks: RatherPick[] = [0, 1, 2, 3].flatMap((round) =>
  eight.map(({ userId }, seat) => ({ round, userId, side: seat === 4 ? 1 : 0, switched: seat === 2 && round === 1 })),
);
/**
 * Shared by both endings. The second one overrides the game and the people after the spread, so
 * the order of the props matters there.
 */
const ends = {
  game: aGame({ kind: 'rather', status: 'won' }),
  me,
  nameOf,
  people: eight,
  onBack: nothing,
  onAgain: nothing,
  busy: false,
  error: null,
  isRead: true,
};

export const Results = () => (
  <Group>
    <WrResults {...ends} picks={picks} />
  </Group>
);

/**
 * Only one person is still there, but the picks of rounds 0 and 1 include everybody. This shows
 * that people who left still count in the results.
 */
export const BrokenOff = () => (
  <Group>
    <WrResults
      {...ends}
      game={aGame({ kind: 'rather', status: 'abandoned', endedBy: eight[4]?.userId })}
      people={eight.slice(0, 1)}
      picks={picks.filter(({ round }) => round < 2)}
    />
  </Group>
);

// Matches the end of the label that WrSplit builds for its defence button, so the two texts must
// change together.
Split.shortNames = /Open the voice room$/; // its clock runs, and would be read out with each press
