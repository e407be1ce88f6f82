import { NotThereYet } from '@/ui/NotThereYet';

export function WelcomeScreen() {
  return <NotThereYet title="Welcome" />;
}
