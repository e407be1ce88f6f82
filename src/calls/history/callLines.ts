import { ask, BackendError } from '@/backend/client/ask';
import { supabase } from '@/backend/client/supabase';
import { callLogOf } from '@/backend/models/callLog';
import { looseText, type Raw } from '@/backend/models/fields';
import { followRows } from '@/backend/realtime/rowFeed';
import type { CallEntry } from '../callEntries';

export const CALL_PAGE = 30;

export type CallFilter = 'all' | 'missed' | 'outgoing';

const BASE =
  'id, constellation_id, sender_user_id, call_media, call_outcome, call_seconds, call_started_at, call_group, call_people';
/** A backend that lacks the later columns refuses them by name. */
const COLUMNS = [`${BASE}, call_cancelled, call_busy`, `${BASE}, call_cancelled`, BASE] as const;
const NO_SUCH_COLUMN = '42703';

type Page = {
  /** Calls that began then or earlier. The one that did is read again. */
  before?: string;
  /** Rooms whose calls are left out. */
  outside?: readonly string[];
  limit?: number;
};

/** The calls in the user's rooms, newest first. */
export async function listCalls(me: string, filter: CallFilter, page: Page = {}): Promise<CallEntry[]> {
  for (const [attempt, columns] of COLUMNS.entries()) {
    try {
      const rows = await ask(query(me, filter, page, columns));
      return rows.flatMap((row) => entryOf(row) ?? []);
    } catch (error) {
      const isLast = attempt === COLUMNS.length - 1;
      if (isLast || !(error instanceof BackendError) || error.code !== NO_SUCH_COLUMN) throw error;
    }
  }
  return [];
}

function query(
  me: string,
  filter: CallFilter,
  { before, outside = [], limit = CALL_PAGE }: Page,
  columns: (typeof COLUMNS)[number],
) {
  let calls = supabase.from('messages').select<string, Raw<'messages'>>(columns).not('call_outcome', 'is', null);
  if (before) calls = calls.lte('call_started_at', before);
  if (outside.length > 0) calls = calls.not('constellation_id', 'in', `(${outside.join()})`);
  if (filter === 'outgoing') calls = calls.eq('sender_user_id', me);
  if (filter === 'missed') {
    calls = calls.eq('call_outcome', 'missed').neq('sender_user_id', me);
    if (columns !== BASE) calls = calls.not('call_cancelled', 'is', true);
  }
  return calls.order('call_started_at', { ascending: false }).order('id', { ascending: false }).limit(limit);
}

/** As many as one filter can name. */
const MOST_ROOMS = 100;

/** The rooms whose calls `onCallLine` tells, as it takes them: the same for the same rooms. */
export const heardRooms = (roomIds: readonly string[]): string => [...roomIds].sort().slice(0, MOST_ROOMS).join();

type Hearing = {
  /** From `heardRooms`. Without a filter the server would ask about every such message anywhere, for every phone. */
  rooms: string;
  onCall: (entry: CallEntry) => void;
  /** Some may have been missed: at first, for the feed takes a while to begin, and after each gap. */
  onGap: () => void;
};

/** Hears each call that is written down in these rooms, until released. */
export const onCallLine = ({ rooms, onCall, onGap }: Hearing): (() => void) =>
  followRows({
    name: 'call-lines',
    table: 'messages',
    changes: ['INSERT'],
    filter: `constellation_id=in.(${rooms})`,
    onRow(row) {
      const entry = entryOf(row);
      if (entry) onCall(entry);
    },
    onGap,
    onJoin: onGap,
  });

function entryOf(row: Raw<'messages'>): CallEntry | null {
  const log = callLogOf(row);
  return log && { id: looseText(row.id) ?? '', roomId: looseText(row.constellation_id) ?? '', log };
}
