import { compareCursor, cursorOf } from '@/backend/models/cursor';
import { fieldsIn, fieldsOf } from '@/backend/models/fields';
import { type Message, toMessage } from '@/backend/models/message';
import { timeOf } from '@/backend/models/time';

/** So many of a room's newest messages stay on the phone. */
export const CACHE_PER_ROOM = 300;

/** Whether a message may still be read. One whose end can't be told may. */
export const keepable = ({ expiresAt }: Pick<Message, 'expiresAt'>, now = Date.now()): boolean =>
  !(timeOf(expiresAt) <= now);

/** What of a room's messages stays on the phone, each once and oldest first. */
export const cacheWindow = (messages: readonly Message[], now = Date.now(), cap = CACHE_PER_ROOM): Message[] =>
  [...new Map(messages.map((message) => [message.id, message])).values()]
    .filter((message) => keepable(message, now))
    .sort((a, b) => compareCursor(cursorOf(a), cursorOf(b)))
    .slice(-cap);

export const packMessage = (message: Message): string => JSON.stringify(message);

/**
 * A message from the phone. Another version of the app may have stored it, so it is read as a row of the backend is,
 * field by field. Null when it doesn't say which one it is, of which room or from when.
 */
export function unpackMessage(packed: string): Message | null {
  const stored = fieldsIn(packed);
  const file = fieldsOf(stored.file);
  const call = fieldsOf(stored.call);
  const invite = fieldsOf(stored.invite);
  const game = fieldsOf(stored.game);
  const countdown = fieldsOf(stored.countdown);
  const message = toMessage({
    id: stored.id,
    constellation_id: stored.constellationId,
    sender_member_id: stored.senderMemberId,
    sender_user_id: stored.senderUserId,
    kind: stored.kind,
    body: stored.body,
    media_path: stored.mediaPath,
    media_peaks: stored.peaks,
    media_ms: stored.durationMs,
    media_thumb_path: stored.thumbPath,
    file_name: file.name,
    file_size: file.size,
    file_mime: file.mime,
    flare_id: stored.flareId,
    created_at: stored.createdAt,
    call_media: call.media,
    call_outcome: call.outcome,
    call_cancelled: call.cancelled,
    call_busy: call.busy,
    call_seconds: call.seconds,
    call_started_at: call.startedAt,
    call_group: call.group,
    call_people: call.people,
    invite_id: invite.invitationId,
    invite_kind: invite.kind,
    invite_from: invite.from,
    invite_to: invite.to,
    invite_circle: invite.circleId,
    invite_circle_name: invite.circleName,
    invite_state: invite.state,
    game_id: game.gameId,
    game_scope: game.scope,
    game_kind: game.kind,
    game_from: game.from,
    countdown_plan: countdown.days === undefined ? null : 'known',
    countdown_days: countdown.days === -1 ? null : countdown.days,
    reply_to: stored.replyTo,
    deleted_at: stored.deletedAt,
    expires_at: stored.expiresAt,
    gif: stored.gif,
    sticker: stored.sticker,
  });
  return message.id && message.constellationId && message.createdAt ? message : null;
}
