import { NotThereYet } from '@/ui/NotThereYet';

export function SharingScreen() {
  return <NotThereYet title="Sharing" />;
}
