/*
 * Chooses the small line under an attachment: the time with star and tick when nothing is wrong,
 * otherwise a text about sending or a failed opening. The state of sending comes from the line
 * itself, the notice about opening from a store kept by id.
 */
import { sendingLine } from '@/backend/models/attachments';
import { useTheme } from '@/design/theme/ThemeContext';
import { Text } from '@/design/type/Text';
import { useFileNotice } from '@/rooms/files/receivedFiles';
import { TimeWithStar } from '../kinds/TimeWithStar';
import type { AttachmentLine } from '../thread/threadRow';
import type { Tick } from '../thread/ticks';

type Props = { m: AttachmentLine; starred: boolean; tick?: Tick };

/** What stands under an attachment: when it was sent, how far it is, or what went wrong. */
export function Meta({ m, starred, tick }: Props) {
  const { c } = useTheme();
  const told = useFileNotice(m.id ?? '');
  // The hook above runs for each kind, as hooks can't be skipped; the notice counts for documents
  // alone.
  const notice = m.kind === 'file' ? told : null;
  const faint = c['text.faint'];
  if (!m.pending && !notice) {
    return <TimeWithStar time={m.meta} starred={starred} tick={tick} color={faint} readColor={c.gold} />;
  }
  // Only sending is faint. A failure to send and a notice are both rust, and the state of sending
  // goes before the notice.
  return (
    <Text variant="micro" tabular color={m.pending === 'sending' ? faint : c.rust} aria-live="polite">
      {sendState(m) ?? notice}
    </Text>
  );
}

/**
 * The refusal's own words go first, as a refused line is 'failed' too and the general text would
 * invite a retry.
 */
function sendState({ pending, refused, progress, preparing }: AttachmentLine): string | null {
  if (refused) return refused;
  if (pending === 'failed') return 'Not sent. Tap to try again.';
  return pending ? sendingLine(progress, preparing) : null;
}
