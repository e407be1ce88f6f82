import { NotThereYet } from '@/ui/NotThereYet';

export function DevicesScreen() {
  return <NotThereYet title="Devices" />;
}
