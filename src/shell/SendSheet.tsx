import { NotThereYet } from '@/ui/NotThereYet';

export function SendSheet() {
  return <NotThereYet title="Send" />;
}
