import { NotThereYet } from '@/ui/NotThereYet';

export function QuietHoursScreen() {
  return <NotThereYet title="Quiet hours" />;
}
