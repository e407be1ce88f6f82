import { NotThereYet } from '@/ui/NotThereYet';

export function NotificationsScreen() {
  return <NotThereYet title="Notifications" />;
}
