import { NotThereYet } from '@/ui/NotThereYet';

export function OwnerScreen() {
  return <NotThereYet title="Owner view" />;
}
