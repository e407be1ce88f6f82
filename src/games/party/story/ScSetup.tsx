import type { SetupProps } from '@/games/sessions/live/gameProps';
import { NotThereYet } from '@/ui/NotThereYet';

type Props = SetupProps & {
  genres: readonly string[];
  /** Counted from 1. */
  genre: number;
  onGenre: (genre: number) => void;
  /** The story's first line. */
  line: string;
  onLine: (line: string) => void;
  /** The most characters a line can have. */
  max: number;
  /** How long the story gets. */
  lengthLine: string;
  onStart: () => void;
};

export function ScSetup({ onBack }: Props) {
  return <NotThereYet title="Story Chain" onBack={onBack} />;
}
