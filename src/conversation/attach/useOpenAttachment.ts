import { router } from 'expo-router';
import { useEffect, useRef } from 'react';
import { report } from '@/backend/client/report';
import { AttachRefused } from '@/backend/models/attachments';
import type { Message } from '@/backend/models/message';
import { openChatFile, setFileNotice } from '@/rooms/files/receivedFiles';
import type { RoomPerson } from '@/rooms/room';
import { handToViewer, startIndex, viewerItems } from './viewerHandoff';

/**
 * Answers what a press on a message of the chat does; nothing when there is nothing to open. The answer comes from the
 * same function however many messages arrive: another one would draw every row anew.
 */
export function useOpenAttachment(roomId: string, messages: readonly Message[], people: readonly RoomPerson[]) {
  const shown = useRef({ messages, people });
  useEffect(() => void (shown.current = { messages, people }), [messages, people]);
  return (message: Message | null | undefined): (() => void) | undefined => {
    if (!message?.mediaPath || message.deletedAt) return undefined;
    const { id, kind, mediaPath: path, file } = message;
    if (kind === 'file' && file) return () => void openFile({ id, path, name: file.name, mime: file.mime });
    if (kind !== 'photo' && kind !== 'video') return undefined;
    return () => {
      const items = viewerItems(shown.current.messages, shown.current.people);
      handToViewer(roomId, items, startIndex(items, id));
      router.navigate('/viewer');
    };
  };
}

/** A second press while a file loads would open it twice. */
const opening = new Set<string>();

async function openFile(file: Parameters<typeof openChatFile>[0]) {
  if (opening.has(file.id)) return;
  opening.add(file.id);
  setFileNotice(file.id, null);
  try {
    await openChatFile(file);
  } catch (error) {
    const isRefused = error instanceof AttachRefused;
    if (!isRefused) report(error, 'thread.file.open');
    setFileNotice(file.id, isRefused ? error.message : "We couldn't open this file. Try again.");
  } finally {
    opening.delete(file.id);
  }
}
