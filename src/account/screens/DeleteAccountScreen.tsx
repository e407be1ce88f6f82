import { NotThereYet } from '@/ui/NotThereYet';

export function DeleteAccountScreen() {
  return <NotThereYet title="Delete account" />;
}
