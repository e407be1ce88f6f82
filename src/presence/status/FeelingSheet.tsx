import { NotThereYet } from '@/ui/NotThereYet';

export function FeelingSheet() {
  return <NotThereYet title="How you feel" />;
}
