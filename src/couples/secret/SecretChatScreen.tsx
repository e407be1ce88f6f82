import { NotThereYet } from '@/ui/NotThereYet';

export function SecretChatScreen() {
  return <NotThereYet title="Secret chat" />;
}
