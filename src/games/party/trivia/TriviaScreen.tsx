import { NotThereYet } from '@/ui/NotThereYet';

export function TriviaScreen() {
  return <NotThereYet title="Trivia" />;
}
