import { NotThereYet } from '@/ui/NotThereYet';

export function RegisterScreen() {
  return <NotThereYet title="Your profile" />;
}
