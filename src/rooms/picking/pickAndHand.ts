import { report } from '@/backend/client/report';
import { noted } from './interruptedPick';
import type { PickedAttachment } from './pickedAttachment';
import type { AttachPick } from './pickers';

export type PickingChat = {
  roomId: string;
  /** Takes at least one. */
  onItems: (items: PickedAttachment[]) => void;
  /** Takes a sentence to show. */
  onNotice: (text: string) => void;
};

const DENIED = {
  photos: 'Allow access to your photos to send one.',
  camera: 'Allow camera access to take a photo or video.',
};

/** Lets the user pick, and hands over what can be sent, and then why the rest can't. Never fails. */
export async function pickAndHand(pick: () => Promise<AttachPick>, { roomId, onItems, onNotice }: PickingChat) {
  try {
    const picked = await noted(roomId, pick);
    if ('cancelled' in picked) return;
    if ('denied' in picked) return onNotice(DENIED[picked.denied]);
    if (picked.items.length > 0) onItems(picked.items);
    if (picked.refused.length > 0) onNotice(picked.refused.join(' '));
  } catch (error) {
    report(error, 'thread.attach');
  }
}
