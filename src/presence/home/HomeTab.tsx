import { NotThereYet } from '@/ui/NotThereYet';

export function HomeTab() {
  return <NotThereYet title="Home" />;
}
