import { NotThereYet } from '@/ui/NotThereYet';

export function ThreadScreen() {
  return <NotThereYet title="Chat" />;
}
