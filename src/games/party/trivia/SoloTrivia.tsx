/*
 * Chooses the screen for the phase a solo game is in: the choice, the questions or the end. The
 * hook is called here, above all of them, so results and errors outlive the change from one screen
 * to the next.
 */
import { router } from 'expo-router';
import { soloScore, soloWords } from '@/games/party/decks/soloTrivia';
import { packTitle } from '@/games/party/decks/triviaTitles';
import { toPlace } from '@/games/sessions/live/roads';
import type { GamePerson } from '@/games/sessions/model/gamePerson';
import type { CoupleChoice } from './coupleTrivia';
import { SoloChoose } from './SoloChoose';
import { SoloEnd } from './SoloEnd';
import { SoloPlay } from './SoloPlay';
import { isNight, TEN, useSoloTrivia } from './useSoloTrivia';

type Props = {
  roomId: string;
  choice: CoupleChoice;
  me: GamePerson;
  /** Their name. */
  partner: string;
  where: string;
  onBack: () => void;
};

const changeSubject = () => router.replace('/couples/trivia/new');
const toGames = () => toPlace('games');

export function SoloTrivia({ roomId, choice, me, partner, where, onBack }: Props) {
  const solo = useSoloTrivia(roomId, choice);
  const title = packTitle(choice.pack, choice.filter);
  // What the screens before and after the questions have in common. A subject can be changed for a
  // night alone; for a pack the missing handler hides the button.
  const shared = {
    title,
    partner,
    where,
    busy: solo.busy,
    error: solo.error,
    onAlone: solo.startAlone,
    onTogether: solo.startTogether,
    onSubject: isNight(choice) ? changeSubject : undefined,
  };
  switch (solo.phase) {
    case 'choose':
      return <SoloChoose {...shared} myName={me.name} onBack={onBack} />;
    // Gets the whole solo object, as it needs the actions for answering, moving on and cancelling
    // too.
    case 'playing':
      return <SoloPlay solo={solo} title={title} me={me} partner={partner} />;
    case 'done':
      return (
        <SoloEnd
          {...shared}
          {...soloWords(soloScore(solo.results), TEN)}
          questions={solo.questions}
          results={solo.results}
          onGames={toGames}
        />
      );
    // The props after the spread win: the subject button is taken away, and without questions or
    // results SoloEnd leaves out the review.
    case 'cancelled':
      return (
        <SoloEnd
          {...shared}
          head="Cancelled."
          line="You cancelled this game."
          onSubject={undefined}
          onGames={toGames}
        />
      );
  }
}
