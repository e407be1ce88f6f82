import { useState } from 'react';
import { humanError } from '@/backend/client/humanError';
import { report } from '@/backend/client/report';
import { clearChat, markChatPrefsChanged } from '@/backend/data/chatPrefs';
import { ConfirmSheet } from '../kit/ConfirmSheet';

type Props = {
  chatId: string;
  /** The other one, where only two talk. */
  other?: string;
  onDone: () => void;
};

/** Asks before a chat is emptied for the user. */
export function ClearSheet({ chatId, other = 'Everyone else', onDone }: Props) {
  const [problem, setProblem] = useState<string | null>(null);
  async function clear() {
    try {
      await clearChat(chatId);
      markChatPrefsChanged(chatId);
      onDone();
      return true;
    } catch (error) {
      report(error, 'chatInfo.clear');
      setProblem(humanError(error, "The chat wasn't cleared. Try again."));
      return false;
    }
  }
  return (
    <ConfirmSheet
      title="Clear chat?"
      body={`Every message so far is hidden for you, on every phone you use. ${other} still sees the whole chat. Starred messages stay starred.`}
      confirm="Clear chat"
      working="Clearing…"
      error={problem}
      onConfirm={clear}
      onCancel={onDone}
    />
  );
}
