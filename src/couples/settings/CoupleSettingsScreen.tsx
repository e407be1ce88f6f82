import { NotThereYet } from '@/ui/NotThereYet';

export function CoupleSettingsScreen() {
  return <NotThereYet title="Couple room settings" />;
}
