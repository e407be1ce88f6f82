/*
 * Puts the trivia components together into sample screens with fixed data, in group and couple
 * mode. Each exported screen is a scope around one of the builders further down, so a builder is
 * written once and takes its colours from the scope it stands in. Handlers do nothing, and the one
 * value that changes is the length in ASetup. The people and `me` are shared by the screens, so a
 * change to them shows in several at once.
 */
import { type ReactNode, useState } from 'react';
import { View } from 'react-native';
import { Dev2Scope } from '@/design/theme/Dev2Scope';
import { TriviaScope } from '../look/gameLook';
import { AnswerRow, type AnswerState, Answers } from './AnswerRow';
import { Confetti } from './Confetti';
import { LengthCard } from './LengthCard';
import { PlayTop } from './PlayTop';
import { QuestionCard } from './QuestionCard';
import { RosterCard } from './RosterCard';
import { StickyFoot } from './StickyFoot';
import { TriviaPage } from './TriviaFrame';
import { TriviaLine, TriviaLoading } from './TriviaLine';
import { VersusCard } from './VersusCard';
import { ProgressDots, TimerBar } from './progress';
import { ResultCard, ResultsHead } from './results';
import { PickHead, SectionLabel, SetupHead } from './setupHeads';
import { AskSheet, LeaveSheet } from './sheets';
import { CategoryTile, GameCard, useTileWidth } from './tiles';
import { AccentPill, SecondaryPill, StartPill, TopRow } from './triviaButtons';
import { FootNote, NextCountdown, RevealToast } from './verdicts';

/**
 * Tiles without an `onPress` are disabled, so this is passed where they should look alive.
 */
const nothing = () => {};

const Group = ({ children }: { children: ReactNode }) => <TriviaScope mode="group">{children}</TriviaScope>;
/**
 * A couple needs two scopes, the room's outside and the trivia one within; a group has only the
 * latter.
 */
const Couple = ({ children }: { children: ReactNode }) => (
  <Dev2Scope variant="room" shared="garnet">
    <TriviaScope mode="couple">{children}</TriviaScope>
  </Dev2Scope>
);

export const Setup = () => (
  <Group>
    <ASetup />
  </Group>
);
export const SetupOfACouple = () => (
  <Couple>
    <ASetup />
  </Couple>
);
/**
 * Before the verdict: the second answer is the user's pick, and the rows can still be pressed.
 */
export const Question = () => (
  <Group>
    <AQuestion states={['idle', 'mine', 'idle', 'idle']} />
  </Group>
);
/**
 * After the verdict. The states and `verdict` are separate props and have to be changed together.
 */
export const Answer = () => (
  <Group>
    <AQuestion states={['right', 'wrong', 'faded', 'faded']} verdict />
  </Group>
);
/**
 * Takes the same props as Answer, so any difference between the two comes from the scopes.
 */
export const AnswerOfACouple = () => (
  <Couple>
    <AQuestion states={['right', 'wrong', 'faded', 'faded']} verdict />
  </Couple>
);
export const Results = () => (
  <Group>
    <SomeResults />
  </Group>
);
export const ResultsOfACouple = () => (
  <Couple>
    <SomeResults />
  </Couple>
);
export const Games = () => (
  <Group>
    <SomeGames />
  </Group>
);
/**
 * Without a title or a button label the sheet falls back on "Leave this game?" and "Leave game".
 * The question is drawn first, to have something behind the sheet.
 */
export const Leaving = () => (
  <Group>
    <AQuestion states={['idle', 'idle', 'idle', 'idle']} />
    <LeaveSheet open onCancel={nothing} onLeave={nothing} body="The others play on without you." />
  </Group>
);
export const Asking = () => (
  <Couple>
    <AQuestion states={['idle', 'idle', 'idle', 'idle']} />
    <AskSheet
      open
      title="Play together?"
      body="Ada has just opened the same questions."
      yes="Play together"
      no="Play alone"
      busy={false}
      onYes={nothing}
      onNo={nothing}
    />
  </Couple>
);

/**
 * The index makes both the id and the score: Noor is 0 and has 7 points, Émile is 6 and has 1.
 * With one digit added the ids stay eight long and unique. One long name and one with an accent
 * show how the texts cope.
 */
const people = ['Noor', 'Ada', 'Sam', 'Annabel-Charlotte', 'Bo', 'Chidi', 'Émile'].map((name, i) => ({
  userId: `0000000${i}`,
  name,
  score: 7 - i,
}));
/**
 * The id of the first in `people`, so the roster shows Noor as "You".
 */
const me = '00000000';

/**
 * The foot lies over the page, so `bottom` leaves 120 free for the last card to scroll clear of
 * it.
 */
function ASetup() {
  // Starts on one of the steps handed to LengthCard, which are 5, 7 and 10.
  const [count, setCount] = useState(7);
  // Three columns and the usual gap of 10, the same as in the row of categories; the fourth tile
  // wraps.
  const width = useTileWidth(3);
  return (
    <TriviaPage
      scroll
      bottom={120}
      overlay={<StickyFoot>{<StartPill label="Start · 10 questions" onPress={nothing} />}</StickyFoot>}
    >
      <TopRow onBack={nothing} where="The lighthouse keepers" />
      <SetupHead />
      <View style={{ height: 16 }} />
      <VersusCard
        me={{ name: 'You', letter: 'N', line: '3 wins' }}
        partner={{ name: 'Annabel-Charlotte', letter: 'A' }}
      />
      <SectionLabel label="Category" />
      <View
        accessibilityRole="radiogroup"
        accessibilityLabel="Category"
        style={{ flexDirection: 'row', flexWrap: 'wrap', gap: 10 }}
      >
        {['Mixed', 'Film and television', 'Food', 'Geography'].map((label, i) => (
          <CategoryTile
            key={label}
            glyph={label.slice(0, 1)}
            label={label}
            on={i === 1}
            onPress={nothing}
            width={width}
          />
        ))}
      </View>
      <SectionLabel label="Length" />
      <LengthCard title="Questions" hint="About 4 min" value={count} steps={[5, 7, 10]} onChange={setCount} />
    </TriviaPage>
  );
}

/**
 * `verdict` moves the whole screen on: the rows lose their `onPress`, the toast appears and the
 * countdown gets a second. The clock goes from 12 of 20 seconds, a bar of 60%, to 4, a bar of 20%
 * in the warning colour. PlayTop is given 3 and ProgressDots 2 for the same question, since the
 * dots count from 0. The pickers are cut from `people`: all seven for the first answer, then one
 * each, at 2, 4 and 6.
 */
function AQuestion({ states, verdict = false }: { states: AnswerState[]; verdict?: boolean }) {
  // One per state, matched by index; the second is long enough to wrap.
  const options = ['Lagos', 'The second-largest city of all, by a long way', 'Kano', 'Ibadan'];
  return (
    <TriviaPage>
      <View style={{ gap: 14 }}>
        <PlayTop onClose={nothing} at={3} of={10} scores={people} me={me} />
        <ProgressDots count={10} at={2} marks={['right', 'wrong']} />
        <TimerBar deadline={1} seconds={20} left={verdict ? 4 : 12} revealed={false} />
        <QuestionCard kicker="Geography" question="Which of these cities is the largest by population?" />
        <Answers question="Which of these cities is the largest by population?">
          {states.map((state, index) => (
            <AnswerRow
              key={index}
              index={index}
              label={options[index] ?? ''}
              state={state}
              onPress={verdict ? undefined : nothing}
              pickers={verdict ? people.slice(index * 2, index ? index * 2 + 1 : 7) : []}
              me={me}
            />
          ))}
        </Answers>
        {verdict && <RevealToast verdict="right" />}
        <NextCountdown second={verdict ? 2 : null} last={false} />
      </View>
      <FootNote>4 of 7 answered.</FootNote>
    </TriviaPage>
  );
}

/**
 * Takes the second to fourth of `people`, Ada, Sam and Annabel-Charlotte, and spreads each into a
 * card, which is where `userId`, `name` and `score` come from. The rank is the index plus one,
 * right only because the list is already sorted by score. The first card leads and has marks, with
 * a null among them; the others pass an empty list and so show no bar. Below stand the buttons in
 * their busy and disabled forms.
 */
function SomeResults() {
  return (
    <TriviaPage scroll overlay={<Confetti />}>
      <ResultsHead count={10} pack="Film and television" head="You won!" line="Nobody else knew about the penguin." />
      <View style={{ gap: 12, marginVertical: 20 }}>
        {people.slice(1, 4).map((person, index) => (
          <ResultCard
            key={person.userId}
            {...person}
            rank={index + 1}
            note={index ? '2 behind' : 'In front'}
            of={10}
            marks={index ? [] : ['right', 'wrong', 'right', 'right', null, 'right']}
            lead={index === 0}
            me={me}
            index={index}
          />
        ))}
        <AccentPill label="Play again" onPress={nothing} />
        <AccentPill label="Starting…" busy onPress={nothing} />
        <SecondaryPill label="Back to games" onPress={nothing} />
        <SecondaryPill label="Back to games" disabled onPress={nothing} />
      </View>
      <TriviaLine tone="error">That didn't go through. Try again.</TriviaLine>
      <TriviaLine>Ada is still playing.</TriviaLine>
      <RevealToast verdict="wrong" />
      <RevealToast verdict="late" />
    </TriviaPage>
  );
}

function SomeGames() {
  // Two columns, or one with large text, when the cards stand under each other. The seven in the
  // roster need a second row either way, as at most six fit in one.
  const width = useTileWidth(2);
  return (
    <TriviaPage scroll>
      <PickHead where="The lighthouse keepers" />
      <View style={{ flexDirection: 'row', flexWrap: 'wrap', gap: 10, marginVertical: 20 }}>
        <GameCard
          glyph="?"
          title="Trivia"
          line="Ten questions, everybody answers"
          lit
          onPress={nothing}
          width={width}
        />
        <GameCard glyph="½" title="Two Truths and a Lie" line="Three lines from each" onPress={nothing} width={width} />
      </View>
      <RosterCard
        head="7 people here"
        note="Up to 8 play"
        people={people}
        me={me}
        footnote="You start it, and anyone here can join until you begin."
      />
      <View style={{ height: 20 }} />
      <TriviaLoading />
    </TriviaPage>
  );
}
