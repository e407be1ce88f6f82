import { NotThereYet } from '@/ui/NotThereYet';

export function RoomCodeScreen() {
  return <NotThereYet title="Join a circle" />;
}
