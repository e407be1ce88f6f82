import type { Pending } from '../threadRow';

/** What stands under a line: its time, or what became of sending it. */
export function lineStatus(meta: string, pending?: Pending): string {
  if (pending === 'failed') return 'Not sent. Tap to try again';
  return pending === 'sending' ? `${meta} · sending` : meta;
}
