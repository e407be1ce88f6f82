import { NotThereYet } from '@/ui/NotThereYet';

export function LegalScreen() {
  return <NotThereYet title="Terms and privacy" />;
}
