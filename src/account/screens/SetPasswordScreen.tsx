import { NotThereYet } from '@/ui/NotThereYet';

export function SetPasswordScreen() {
  return <NotThereYet title="Your password" />;
}
