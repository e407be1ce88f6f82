import { NotThereYet } from '@/ui/NotThereYet';

export function SignUpScreen() {
  return <NotThereYet title="Sign-up" />;
}
