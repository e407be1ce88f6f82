/*
 * Turns one message, with what is known around it, into the row that the thread draws.
 * `messageRow` is a chain of early returns in which the first match wins, and plain text comes
 * last, once the other kinds are ruled out. Nothing is fetched here: people, addresses, the quoted
 * message, the check-in and the plan come in through `parts`, and where one is missing the row
 * gets plainer words or a null address.
 */
import { FLARE_ANSWERS, FLARE_TITLE, type Flare, flareAnswerLabel } from '@/backend/models/checkIns';
import type { Message } from '@/backend/models/message';
import { clockOf } from '@/backend/models/time';
import type { CallPlan } from '@/calls/callPlan';
import { callLine, callView, callWithout } from '@/calls/callView';
import { initialOf } from '@/design/type/initial';
import { expressionMsg, expressionQuoteOf } from '@/expressions/expression';
import { voiceLength } from '@/expressions/voice/voiceLength';
import { calledHere, faceOf } from '@/rooms/lineSender';
import type { RoomPerson } from '@/rooms/room';
import { attachmentMsg, quoteLine, shownPath } from '../../attach/attachmentLines';
import { senderOf } from '../sender';
import type { LineNames, LineQuote, ThreadRow } from '../threadRow';

/** What a message's line is made of, besides the message. */
type RowParts = {
  people: readonly RoomPerson[];
  /** The user's id. */
  me: string | null;
  /** Addresses by storage path. */
  signed: ReadonlyMap<string, string | null>;
  /** The message that it replies to, when the chat has loaded it. */
  quoted: Message | undefined;
  /** The check-in that it tells of. */
  flare: Flare | undefined;
  /** The planned call that it shows. */
  plan: CallPlan | undefined;
  isAdmin: boolean;
  /** Whom the user has blocked. */
  blocked: ReadonlySet<string>;
};

/** Whether the user has sent it, also while the room's people aren't known. */
export const isFromMe = ({ senderUserId }: Message, sender: RoomPerson | undefined, me: string | null): boolean =>
  sender ? sender.isSelf : senderUserId !== null && senderUserId === me;

/**
 * Keyed by user id, while check-ins name people by membership and are looked up with `find`.
 */
const namesOf = (people: readonly RoomPerson[]): LineNames =>
  Object.fromEntries(people.map(({ userId, name }) => [userId, name]));

/** What a reply shows of the message that it answers. */
export function quoteOf(quoted: Message, people: readonly RoomPerson[]): LineQuote {
  // Other kinds try the expression's own words first and then a general line for the kind. For a
  // deleted message the next line puts a fixed text in place of all this.
  const words = quoted.kind === 'text' ? quoted.body : (expressionQuoteOf(quoted) ?? quoteLine(quoted.kind));
  return { who: calledHere(senderOf(quoted, people)), text: quoted.deletedAt ? 'Message deleted' : (words ?? '') };
}

/** None until somebody has answered. */
export function answerLine({ answer, toMember }: Flare, people: readonly RoomPerson[]): string | null {
  const to = people.find(({ memberId }) => memberId === toMember);
  return answer === null ? null : `${calledHere(to)} answered: ${flareAnswerLabel(answer)}`;
}

/**
 * Used when a message replies to one that the chat hasn't loaded.
 */
const EARLIER: LineQuote = { who: 'Earlier message', text: 'Tap to find it' };

export function messageRow(message: Message, parts: RowParts): ThreadRow {
  const { people, me, signed } = parts;
  const { id, kind, body, mediaPath, countdown, game, invite } = message;
  const sender = senderOf(message, people);
  // While the sender isn't known the ids are compared. A null sender id doesn't count as the
  // user's, or it would match a `me` that is null as well.
  const isMine = isFromMe(message, sender, me);
  const meta = clockOf(message.createdAt);
  // Has to come first: a deleted photo, call or game then gives only this line and nothing of its
  // content.
  if (message.deletedAt) {
    return { kind: 'deleted', body: `${isMine ? 'You' : calledHere(sender)} deleted this message`, self: isMine, meta };
  }
  if (message.call) {
    // The icon and the words are both worked out from this filtered call, so they can't contradict
    // each other.
    const call = callWithout(message.call, parts.blocked);
    const nameOfCaller = (userId: string) => people.find((person) => person.userId === userId)?.name;
    const { icon, missed } = callView(call, me, nameOfCaller);
    return { kind: 'call', body: callLine(call, me, nameOfCaller), icon, missed };
  }
  // These three go by the data attached to the message and not by its `kind`, so they win over the
  // checks of `kind` below.
  if (countdown) return { kind: 'countdown', body: body ?? '', days: countdown.days };
  if (game) return { kind: 'game', card: game, me, names: namesOf(people) };
  if (invite) return { kind: 'invite', messageId: id, card: invite, me, names: namesOf(people) };

  const expression = expressionMsg(message, sender, meta, signed);
  if (expression) return expression;
  if (kind === 'flare' || kind === 'card') return cardRow(message, sender, parts, meta);
  // Without a path, a voice note or photo goes on to the attachment check and, if that finds
  // nothing, ends as the line for what can't be shown.
  if (mediaPath && (kind === 'voice' || kind === 'photo')) return mediaRow(message, sender, isMine, signed, meta);
  const attachment = attachmentMsg(message, sender, meta, signed);
  if (attachment) return attachment;
  if (kind === 'system' && body) return { kind: 'notice', body };
  // Catches each kind that nothing above took, a system message without a body included, so the
  // code below can rely on plain text.
  if (kind !== 'text') {
    const sent = `${isMine ? 'You' : calledHere(sender)} sent something this version of Velmora can't show`;
    return { kind: 'system', who: sender ? initialOf(calledHere(sender)) : '·', body: `${sent} · ${meta}` };
  }
  // Spreading an empty object leaves `quote` off the row altogether when the message is no reply.
  const quote = message.replyTo ? { quote: parts.quoted ? quoteOf(parts.quoted, people) : EARLIER } : {};
  if (isMine) return { kind: 'sent', body: body ?? '', meta, ...quote };
  const { who, tone, name = 'Someone' } = faceOf(sender);
  return { kind: 'received', who, tone, name, body: body ?? '', meta, ...quote };
}

function mediaRow(
  message: Message,
  sender: RoomPerson | undefined,
  isMine: boolean,
  signed: RowParts['signed'],
  meta: string,
): ThreadRow {
  const { kind, body, peaks } = message;
  const path = shownPath(message);
  // An address that isn't in the map and one stored as null both come out as null.
  const uri = signed.get(path ?? '') ?? null;
  const face = faceOf(sender);
  // The cache key is built from the storage path, so a new address for the same photo keeps its
  // key. Only other people's photos carry a face.
  if (kind === 'photo') return { kind, uri, cacheKey: `media/${path}`, meta, ...(!isMine && { from: face }) };
  const { who, tone, name } = face;
  // A voice note's body holds its length as text: "12" becomes 12, and a null body counts as 0.
  const length = voiceLength(Number(body));
  return { kind: 'voice', who, tone, length, peaks, meta, ...(!isMine && name && { name }), self: isMine, uri };
}

/** A check-in or a planned call, each as far as it is known. */
function cardRow(message: Message, sender: RoomPerson | undefined, parts: RowParts, time: string): ThreadRow {
  const { people, me, flare, plan, isAdmin } = parts;
  const meta = sender ? `${calledHere(sender)} · ${time}` : time;
  if (message.kind === 'flare' && flare) {
    const answers = FLARE_ANSWERS[flare.kind];
    const to = people.find(({ memberId }) => memberId === flare.toMember);
    // Only the person asked gets the answers to choose from, and only while none is given and the
    // kind has some. In all other cases the card below tells how it stands.
    if (to?.isSelf && flare.answer === null && answers.length > 0) {
      const from = sender?.name || 'Someone';
      return { kind: 'flare', from, title: FLARE_TITLE[flare.kind], answers, flareId: flare.id, flareKind: flare.kind };
    }
    // Shows only until there is an answer, since `answerLine` gives null before that. A check-in
    // of a kind without answers just says whom it went to.
    const waiting = answers.length > 0 ? `Waiting for ${calledHere(to)} to answer` : `Sent to ${calledHere(to)}`;
    return { kind: 'card', title: FLARE_TITLE[flare.kind], body: answerLine(flare, people) ?? waiting, meta };
  }
  if (message.kind === 'card' && plan) {
    // The user's own entry is spread last, so it replaces their name: with `me` as u1, `{ u1:
    // 'Ann', u2: 'Ben' }` becomes `{ u1: 'you', u2: 'Ben' }`.
    const names = { ...namesOf(people), ...(me && { [me]: 'you' }) };
    const by = sender?.isSelf ? 'you' : sender?.name || 'someone';
    return { kind: 'plan', plan, me, by, names, isAdmin };
  }
  // Reached while the check-in or the plan itself isn't known; the message's own body then has to
  // do.
  const title = message.kind === 'card' ? 'Plan' : 'Check-in';
  return { kind: 'card', title, body: message.body ?? '', meta };
}
