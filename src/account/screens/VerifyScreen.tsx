import { NotThereYet } from '@/ui/NotThereYet';

export function VerifyScreen() {
  return <NotThereYet title="E-mail confirmation" />;
}
