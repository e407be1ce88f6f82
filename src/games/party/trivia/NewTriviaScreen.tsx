import { NotThereYet } from '@/ui/NotThereYet';

export function NewTriviaScreen() {
  return <NotThereYet title="New trivia" />;
}
