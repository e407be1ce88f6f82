import { NotThereYet } from '@/ui/NotThereYet';

export function MediaScreen() {
  return <NotThereYet title="Shared media" />;
}
