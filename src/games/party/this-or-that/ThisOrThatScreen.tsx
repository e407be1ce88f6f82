import { NotThereYet } from '@/ui/NotThereYet';

export function ThisOrThatScreen() {
  return <NotThereYet title="This or that" />;
}
