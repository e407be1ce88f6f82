/*
 * Shows the trivia screens in fixed states, one exported component for each, with made-up props
 * and handlers that do nothing. The couple's screens share one set of questions and one resting
 * `solo` value, and each state overrides only the fields in which it differs. `TriviaSetup` brings
 * its own `TriviaScope`; the other screens get theirs from `Couple`.
 */
import type { ReactNode } from 'react';
import { Dev2Scope } from '@/design/theme/Dev2Scope';
import { TriviaScope } from '@/games/kit/look/gameLook';
import { ownTen } from '@/games/party/decks/soloTrivia';
import { TRIVIA } from '@/games/party/decks/triviaPacks';
import { SoloChoose } from './SoloChoose';
import { SoloEnd } from './SoloEnd';
import { SoloPlay } from './SoloPlay';
import { TriviaSetup } from './TriviaSetup';

const Couple = ({ children }: { children: ReactNode }) => (
  <Dev2Scope variant="room" shared="garnet">
    <TriviaScope mode="couple">{children}</TriviaScope>
  </Dev2Scope>
);

const nothing = () => undefined;
const partner = 'Annabel-Charlotte';
const where = `Ada and ${partner}`;
const questions = ownTen('general')?.questions ?? [];
/**
 * The pick is 1 throughout and the answers run 0, 1, 2, 0 and so on. Among ten questions they meet
 * at 1, 4 and 7, which fits the "3 of 10." of `Done`.
 */
const results = questions.map((_, at) => ({ pick: 1, answer: at % 3 }));
const start = {
  title: 'Food',
  partner,
  where,
  busy: false,
  error: null,
  onAlone: nothing,
  onTogether: nothing,
  onSubject: nothing,
};
/**
 * The first question, not yet answered. `as const` keeps values such as 'playing' as literals,
 * where a plain object would widen them to string.
 */
const solo = {
  phase: 'playing',
  questions,
  results: questions.map(() => null),
  at: 0,
  result: null,
  second: null,
  busy: false,
  error: null,
  isCancelling: false,
  setCancelling: nothing,
  isAsked: false,
  company: 'waiting',
  next: nothing,
  startAlone: nothing,
  choose: nothing,
  startTogether: nothing,
  yesTogether: nothing,
  keepAlone: nothing,
  cancel: nothing,
} as const;
const play = { title: 'Food', me: { userId: 'a', name: 'Ada' }, partner };

/**
 * The category tiles react, since their state lives in `TriviaSetup`. The clock stays on "Timed",
 * because its handler drops the change.
 */
export const Setup = () => (
  <TriviaSetup
    mode="group"
    where="The long table"
    packs={TRIVIA}
    clock={{ timed: true, onChange: nothing }}
    lengthHint="No clock. The next question comes when everyone has answered."
    busy={false}
    error={null}
    onBack={nothing}
    onStart={nothing}
  />
);
export const Choosing = () => (
  <Couple>
    <SoloChoose {...start} myName="Ada" onBack={nothing} />
  </Couple>
);
export const Asked = () => (
  <Couple>
    <SoloPlay {...play} solo={solo} />
  </Couple>
);
export const Answered = () => (
  <Couple>
    <SoloPlay {...play} solo={{ ...solo, results, result: { pick: 1, answer: 3 }, at: 3, second: 3 }} />
  </Couple>
);
export const WantsToJoin = () => (
  <Couple>
    <SoloPlay {...play} solo={{ ...solo, isAsked: true }} />
  </Couple>
);
export const Done = () => (
  <Couple>
    <SoloEnd
      {...start}
      head="3 of 10."
      line="Play again for new questions."
      questions={questions}
      results={results}
      onGames={nothing}
    />
  </Couple>
);
