import { NotThereYet } from '@/ui/NotThereYet';

export function BatteryScreen() {
  return <NotThereYet title="Battery sharing" />;
}
