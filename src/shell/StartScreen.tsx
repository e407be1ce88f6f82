import { NotThereYet } from '@/ui/NotThereYet';

export function StartScreen() {
  return <NotThereYet title="Start" />;
}
