import { NotThereYet } from '@/ui/NotThereYet';

export function ExportScreen() {
  return <NotThereYet title="Export chat" />;
}
