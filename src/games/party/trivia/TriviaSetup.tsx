import type { ReactNode } from 'react';
import type { SetupProps } from '@/games/sessions/live/gameProps';
import type { TriviaChoice } from '@/games/sessions/model/triviaChoice';
import { NotThereYet } from '@/ui/NotThereYet';

type Props = SetupProps & {
  mode: 'group' | 'couple';
  /** The room's name. */
  where: string;
  /** Who is here, shown under the headline. */
  people?: ReactNode;
  /** The built-in packs. */
  packs: readonly { id: string; title: string }[];
  /** "Mixed" without one. */
  initial?: TriviaChoice;
  /** Absent where there is no clock to choose. */
  clock?: { timed: boolean; onChange: (timed: boolean) => void };
  lengthHint: string;
  footnote?: string;
  onStart: (choice: TriviaChoice) => void;
};

export function TriviaSetup({ onBack }: Props) {
  return <NotThereYet title="Trivia" onBack={onBack} />;
}
