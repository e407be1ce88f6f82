import { NotThereYet } from '@/ui/NotThereYet';

export function SafetyCodeScreen() {
  return <NotThereYet title="Safety code" />;
}
