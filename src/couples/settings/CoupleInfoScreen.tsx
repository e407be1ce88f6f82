import { NotThereYet } from '@/ui/NotThereYet';

export function CoupleInfoScreen() {
  return <NotThereYet title="About the two of you" />;
}
