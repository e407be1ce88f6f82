import { NotThereYet } from '@/ui/NotThereYet';

export function RevealScreen() {
  return <NotThereYet title="Reveal" />;
}
