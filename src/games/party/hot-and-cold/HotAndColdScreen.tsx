import { NotThereYet } from '@/ui/NotThereYet';

export function HotAndColdScreen() {
  return <NotThereYet title="Hot and cold" />;
}
