import { NotThereYet } from '@/ui/NotThereYet';

export function PartnerScreen() {
  return <NotThereYet title="Your partner" />;
}
