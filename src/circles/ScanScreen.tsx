import { NotThereYet } from '@/ui/NotThereYet';

export function ScanScreen() {
  return <NotThereYet title="Scan a code" />;
}
