import { useEffect, useState } from 'react';
import { humanError } from '@/backend/client/humanError';
import { report, reported } from '@/backend/client/report';
import { markChatPrefsChanged, onChatPrefsChanged, readChatPrefs, setChatMuted } from '@/backend/data/chatPrefs';
import { createSettledSwitch } from '@/presence/sharing/settledSwitch';
import { useStore } from '@/store';

/** Whether a chat is muted, as the user has just put it; null until they do. */
function createMute(chatId: string) {
  const choice = createSettledSwitch<boolean | null>(null, async () => (await readChatPrefs(chatId)).muted);
  const read = () => void choice.refresh().catch(reported('chatInfo.mute'));
  return {
    shown: choice.shown,
    start: () => onChatPrefsChanged((changed) => changed === chatId && read()),
    /** Answers why it was not changed. */
    async set(muted: boolean): Promise<string | null> {
      try {
        await choice.change(
          'muted',
          () => muted,
          () => setChatMuted(chatId, muted),
        );
        return null;
      } catch (error) {
        report(error, 'chatInfo.mute');
        return humanError(error, "That didn't change. Try again.");
      } finally {
        markChatPrefsChanged(chatId); // it may have changed all the same, and only the answer been lost
      }
    },
  };
}

export function useMute(chatId: string) {
  const [mute] = useState(() => createMute(chatId));
  useEffect(mute.start, [mute]);
  return { muted: useStore(mute.shown), setMuted: mute.set };
}
