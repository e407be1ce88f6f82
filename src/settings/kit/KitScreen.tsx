import { NotThereYet } from '@/ui/NotThereYet';

export function KitScreen() {
  return <NotThereYet title="Developer kit" />;
}
