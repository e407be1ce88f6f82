/*
 * Asks for confirmation, then clears one chat for the user; both the circle page and the contact
 * page open it, and `onDone` closes it after success as well as on cancel.
 */
import { clearChat, markChatPrefsChanged } from '@/backend/data/chatPrefs';
import { ConfirmSheet } from '../kit/ConfirmSheet';
import { useAttempt } from './useAttempt';

type Props = {
  chatId: string;
  /** The other one, where only two talk. */
  other?: string;
  onDone: () => void;
};

/** Asks before a chat is emptied for the user. */
export function ClearSheet({ chatId, other = 'Everyone else', onDone }: Props) {
  const { error, attempt } = useAttempt();
  // The change is announced only after the clearing succeeded. If it rejects, `onDone` isn't
  // reached and the sheet stays open to try again.
  async function clear() {
    await clearChat(chatId);
    markChatPrefsChanged(chatId);
    onDone();
  }
  return (
    <ConfirmSheet
      title="Clear chat?"
      body={`Every message so far is hidden for you, on every phone you use. ${other} still sees the whole chat. Starred messages stay starred.`}
      confirm="Clear chat"
      working="Clearing…"
      error={error}
      onConfirm={() => attempt(clear, 'chatInfo.clear', "The chat wasn't cleared. Try again.", 'Chat cleared')}
      onCancel={onDone}
    />
  );
}
