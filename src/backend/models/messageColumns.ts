import type { Row } from './rows';

/** What is read of a message, by what it is for. */
const GROUPS = {
  base: [
    'id',
    'constellation_id',
    'sender_member_id',
    'kind',
    'body',
    'media_path',
    'flare_id',
    'reply_to',
    'created_at',
  ],
  call: [
    'sender_user_id',
    'call_media',
    'call_outcome',
    'call_seconds',
    'call_started_at',
    'call_group',
    'call_people',
  ],
  cancelled: ['call_cancelled'],
  invitation: [
    'invite_id',
    'invite_kind',
    'invite_from',
    'invite_to',
    'invite_circle',
    'invite_circle_name',
    'invite_state',
  ],
  deleted: ['deleted_at'],
  game: ['game_id', 'game_scope', 'game_kind', 'game_from'],
  attachment: ['media_ms', 'media_thumb_path', 'media_peaks', 'file_name', 'file_size', 'file_mime'],
  expiry: ['expires_at'],
  expression: ['gif', 'sticker'],
  countdown: ['countdown_plan', 'countdown_days'],
  busy: ['call_busy'],
} as const satisfies Record<string, readonly (keyof Row<'messages'>)[]>;

/** The groups that an older backend may lack, the newest first. */
const NEWEST_FIRST: readonly (keyof typeof GROUPS)[] = [
  'busy',
  'countdown',
  'expression',
  'expiry',
  'attachment',
  'cancelled',
  'game',
  'deleted',
  'invitation',
  'call',
];

export const ATTACHMENT_COLUMNS = GROUPS.attachment.join(', ');

/** What to select of `messages`: everything, then a group less at each step, for a backend that lacks a column. */
export const MESSAGE_COLUMNS: readonly string[] = Array.from({ length: NEWEST_FIRST.length + 1 }, (_, step) =>
  Object.entries(GROUPS)
    .filter(([group]) => !NEWEST_FIRST.slice(0, step).some((lacking) => lacking === group))
    .flatMap(([, columns]) => columns)
    .join(', '),
);
