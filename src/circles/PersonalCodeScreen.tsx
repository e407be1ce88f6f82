import { NotThereYet } from '@/ui/NotThereYet';

export function PersonalCodeScreen() {
  return <NotThereYet title="Connect" />;
}
