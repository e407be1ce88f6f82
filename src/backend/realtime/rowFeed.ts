import type { RealtimeChannel } from '@supabase/supabase-js';
import { joinPrivate } from '@/backend/client/channels';
import { isChannelFailure } from '@/backend/client/retry';
import { realtimePaused, supabase } from '@/backend/client/supabase';
import type { Raw } from '@/backend/models/fields';
import type { Database } from '@/backend/models/rows';
import { createReopening } from './reopening';

type Feed<Table extends keyof Database['public']['Tables']> = {
  /** What the channel is called, as in "messages:<room>". */
  name: string;
  table: Table;
  /** Rows that go away are not told. */
  changes: ('INSERT' | 'UPDATE')[];
  /** Which rows, as in "constellation_id=eq.<room>"; all that the user may read when left out. */
  filter?: string;
  /** An update leaves out long values that have not changed. */
  onRow: (row: Raw<Table>) => void;
  /** Changes may have been missed: read what happened since the last one. */
  onGap?: () => void;
  /** It hears for the first time, which can be long after it was opened: what came meanwhile is to be read, too. */
  onJoin?: () => void;
};

/** A channel is joined before the service follows the table for it; only then does it say so. */
const PATIENCE_MS = 15_000;

let opened = 0;

/**
 * Follows the rows of a table as they change, until the returned function is called. A channel that fails is replaced,
 * and so is any when the app comes back to the front.
 */
export function followRows<Table extends keyof Database['public']['Tables']>(feed: Feed<Table>): () => void {
  const { name, table, changes, filter, onRow, onGap, onJoin } = feed;
  let channel: RealtimeChannel | null = null;
  let patience: ReturnType<typeof setTimeout> | undefined;
  let hasJoined = false;
  const reopening = createReopening(open);

  function replaceBy(next: RealtimeChannel | null) {
    clearTimeout(patience);
    const old = channel;
    channel = next; // first, or the end of the old one would count as a failure
    if (old) supabase.removeChannel(old).catch(() => {});
  }

  function open() {
    if (realtimePaused()) return;
    const joining = supabase.channel(`${name}:${++opened}`); // a name of its own, so that it need not wait for the old one
    for (const event of changes) {
      joining.on<Raw<Table>>(
        'postgres_changes',
        { event: event as 'INSERT', schema: 'public', table, ...(filter && { filter }) },
        (change) => onRow(change.new),
      );
    }
    joining.on('system', {}, ({ extension, status }: { extension?: string; status?: string }) => {
      if (joining !== channel || extension !== 'postgres_changes') return;
      if (status === 'ok') joined();
      else fail();
    });
    replaceBy(joining);
    joinPrivate(joining, (status) => {
      if (joining !== channel) return;
      if (status === 'SUBSCRIBED') patience = setTimeout(fail, PATIENCE_MS);
      else if (isChannelFailure(status)) fail();
    }).catch(() => {}); // it was replaced before it joined
  }

  function joined() {
    clearTimeout(patience);
    reopening.joined();
    if (hasJoined) onGap?.();
    else onJoin?.();
    hasJoined = true;
  }

  function fail() {
    replaceBy(null); // or the library joins it again in its own time
    reopening.failed();
    onGap?.();
  }

  open();
  return () => {
    reopening.stop();
    replaceBy(null);
  };
}
