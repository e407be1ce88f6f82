/*
 * Asks whether to play alone or together before the first question. It also supplies the props and
 * the foot that SoloEnd reuses, so starting works alike before and after a game. Nothing is
 * started here; the buttons call the handlers passed in.
 */
import { View } from 'react-native';
import { initialOf } from '@/design/type/initial';
import { ResultsHead } from '@/games/kit/trivia/results';
import { SecondaryPill, StartPill, TopRow } from '@/games/kit/trivia/triviaButtons';
import { TriviaLine } from '@/games/kit/trivia/TriviaLine';
import { VersusCard } from '@/games/kit/trivia/VersusCard';
import { PartyPage } from '@/games/party/page/PartyPage';
import { TEN } from './useSoloTrivia';

/** What both screens around the questions offer. */
export type SoloStart = {
  title: string;
  /** Their name. */
  partner: string;
  where: string;
  busy: boolean;
  error: string | null;
  onAlone: () => void;
  onTogether: () => void;
  /** Absent for a built-in pack. */
  onSubject?: () => void;
};

/**
 * The title and the place belong to the page itself, so the foot doesn't take them; the label
 * differs by screen.
 */
type FootProps = Omit<SoloStart, 'title' | 'where'> & { label: string };

/**
 * Busy blocks both ways to start, so a second tap can't send another start, and replaces the first
 * label with 'Starting…'. Changing the subject stays possible meanwhile.
 */
export function StartFoot({ label, partner, busy, error, onAlone, onTogether, onSubject }: FootProps) {
  return (
    <>
      {error && <TriviaLine tone="error">{error}</TriviaLine>}
      <StartPill label={busy ? 'Starting…' : label} onPress={onAlone} disabled={busy} />
      <SecondaryPill label={`Play together with ${partner}`} onPress={onTogether} disabled={busy} />
      {onSubject && <SecondaryPill label="Change subject" onPress={onSubject} />}
    </>
  );
}

type Props = SoloStart & { myName: string; onBack: () => void };

export function SoloChoose({ title, where, myName, onBack, ...start }: Props) {
  // Read from the rest instead of being taken out above, because StartFoot needs partner too and
  // gets it through the spread.
  const { partner } = start;
  return (
    <PartyPage top={<TopRow onBack={onBack} where={where} />} foot={<StartFoot label="Play alone" {...start} />}>
      <View style={{ gap: 20 }}>
        <ResultsHead
          count={TEN}
          pack={title}
          head="Alone or together?"
          line={`Alone, you start now and ${partner} can join you. Together, you both answer the same questions at once.`}
        />
        <VersusCard
          me={{ name: 'You', letter: initialOf(myName) }}
          partner={{ name: partner, letter: initialOf(partner) }}
        />
      </View>
    </PartyPage>
  );
}
