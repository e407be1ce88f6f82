import { NotThereYet } from '@/ui/NotThereYet';

export function RoomInfoScreen() {
  return <NotThereYet title="Chat info" />;
}
