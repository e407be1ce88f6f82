/*
 * Passes text, attachments and voice notes on to the chat's own send functions and keeps the one
 * notice shown when something fails. Each way of sending goes through `sent`, which clears the
 * notice and calls `onSent`. Text is answered at once, while the promises of the other two report
 * their failures.
 */
import { useState } from 'react';
import { report, reported } from '@/backend/client/report';
import { cancelRecording, stopRecording } from '@/expressions/voice/recorder';
import type { ThreadState } from '@/rooms/thread/threadState';
import type { PickedAttachment } from '@/rooms/picking/pickedAttachment';

/** What the user sends in a chat. `onSent` hears of each message, and `notice` tells why one came to nothing. */
export function useSending({ send, sendAttachments, sendVoice }: ThreadState, onSent: () => void) {
  const [notice, setNotice] = useState<string | null>(null);

  function sent<Answer>(answer: Answer): Answer {
    setNotice(null);
    onSent();
    return answer;
  }

  return {
    notice,
    setNotice,
    /** For what was sent elsewhere. */
    noteSent: () => sent(undefined),

    // A text that `send` turns down leaves the notice as it is, and `onSent` isn't called.
    write: (text: string, replyTo?: string): boolean => send(text, replyTo) && sent(true),

    attach(items: PickedAttachment[]) {
      sent(sendAttachments(items)).catch(reported('thread.attach'));
    },

    async finishNote(isWanted: boolean) {
      if (!isWanted) return cancelRecording();
      try {
        const clip = await stopRecording();
        // `sent` runs before the wait. A missing clip or a rejected promise ends at the notice
        // below.
        if (clip) return void (await sent(sendVoice(clip.uri, clip.seconds, clip.peaks)));
      } catch (error) {
        report(error, 'thread.voice');
      }
      setNotice("Your voice note didn't save, so it wasn't sent. Try recording it again.");
    },
  };
}
