import { NotThereYet } from '@/ui/NotThereYet';

export function LocationPermissionScreen() {
  return <NotThereYet title="Location permission" />;
}
