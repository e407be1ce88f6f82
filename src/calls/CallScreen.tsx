import { NotThereYet } from '@/ui/NotThereYet';

export function CallScreen() {
  return <NotThereYet title="Call" />;
}
