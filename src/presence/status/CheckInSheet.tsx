import { NotThereYet } from '@/ui/NotThereYet';

export function CheckInSheet() {
  return <NotThereYet title="Check in" />;
}
