import { NotThereYet } from '@/ui/NotThereYet';

export function CirclesScreen() {
  return <NotThereYet title="Your circles" />;
}
