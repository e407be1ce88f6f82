import { NotThereYet } from '@/ui/NotThereYet';

export function HomeLayoutScreen() {
  return <NotThereYet title="Home layout" />;
}
