import type { UnreadRow } from '@/backend/models/unread';
import { withoutExpired } from '@/backend/models/unread';
import { voiceLength } from '@/expressions/voice/voiceLength';
import { previewLine } from '@/rooms/unread/chatRow';

/** What was said last in a chat. A voice note tells how long it is. */
export function lastLine(row: UnreadRow | undefined, fallback: string): string {
  const { lastKind, lastBody, lastMine } = row ? withoutExpired(row) : {};
  if (lastKind !== 'voice') return previewLine(row) ?? fallback;
  const seconds = Number(lastBody);
  const length = seconds > 0 && Number.isFinite(seconds) ? ` · ${voiceLength(seconds)}` : '';
  return `${lastMine ? 'You: ' : ''}Voice message${length}`;
}
