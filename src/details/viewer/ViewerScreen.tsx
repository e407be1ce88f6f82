import { NotThereYet } from '@/ui/NotThereYet';

export function ViewerScreen() {
  return <NotThereYet title="Photo or video" />;
}
