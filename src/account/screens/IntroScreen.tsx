import { NotThereYet } from '@/ui/NotThereYet';

export function IntroScreen() {
  return <NotThereYet title="Introduction" />;
}
