import { NotThereYet } from '@/ui/NotThereYet';

export function EmailScreen() {
  return <NotThereYet title="E-mail sign-in" />;
}
