import { NotThereYet } from '@/ui/NotThereYet';

export function CouplesHome() {
  return <NotThereYet title="Couple room" />;
}
