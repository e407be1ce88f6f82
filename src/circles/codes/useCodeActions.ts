/*
 * Turns a code into two actions, one that shares a sentence with the link and one that copies the
 * code alone. Only copying has a visible result, the `copied` flag, which a timer takes back. Both
 * do nothing while `code` is null.
 */
import { useEffect, useRef, useState } from 'react';
import { report } from '@/backend/client/report';
import { motion } from '@/design/tokens/motion';
import { clipboard } from '@/platform/device/clipboard';
import { screenReader } from '@/platform/keys/screenReader';
import { sharing } from '@/platform/files/sharing';
import { inviteLink } from './inviteLink';

/** Hands out a room's code. `copied` is true for a moment after it was copied. */
export function useCodeActions(code: string | null, circleName: string) {
  const [copied, setCopied] = useState(false);
  const clearing = useRef<ReturnType<typeof setTimeout>>(undefined);
  // Leaving the screen stops the timer, so it sets no state afterwards.
  useEffect(() => () => clearTimeout(clearing.current), []);

  async function share(): Promise<void> {
    if (code === null) return;
    const message = `Join ${circleName} on Velmora: ${inviteLink(code)} (code ${code})`;
    await sharing.text(message).catch(() => {}); // the user sees that nothing was sent
  }

  async function copy(): Promise<void> {
    if (code === null) return;
    try {
      await clipboard.write(code);
    } catch (error) {
      // A failed write leaves `copied` as it was and announces nothing.
      report(error, 'invite.copy');
      return;
    }
    // A second copy within the hold starts it over; the first timer would otherwise end it early.
    clearTimeout(clearing.current);
    clearing.current = setTimeout(() => setCopied(false), motion.doneHold);
    setCopied(true);
    screenReader.announce('Copied');
  }

  return { share, copy, copied };
}
