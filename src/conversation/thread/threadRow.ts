import type { FlareKind } from '@/backend/models/checkIns';
import type { MessageGameCard } from '@/backend/models/gameCard';
import type { InviteCard } from '@/backend/models/inviteCard';
import type { ToneKey } from '@/backend/models/tone';
import type { CallPlan } from '@/calls/callPlan';
import type { CallView } from '@/calls/callView';
import type { ExpressionLine } from '@/expressions/expression';
import type { LineSender } from '@/rooms/lineSender';

export type LineQuote = { who: string; text: string };
/** Set while the line hasn't reached the backend. */
export type Pending = 'sending' | 'failed';
/** Display names by user id. */
export type LineNames = Readonly<Record<string, string>>;

/** What a file or a video shows while it is on its way. */
type Upload = {
  pending?: Pending;
  /** From 0 to 1. */
  progress?: number | null;
  preparing?: boolean;
  /** Why it will never be sent, as a sentence. */
  refused?: string;
};

export type VideoLine = Upload & {
  kind: 'video';
  /** The message. */
  id?: string;
  /** The address of a still frame. */
  thumb: string | null;
  cacheKey?: string;
  length: string;
  meta: string;
  from?: LineSender;
};

export type FileLine = Upload & {
  kind: 'file';
  id?: string;
  name: string;
  size: string;
  tag: string;
  /** For screen readers. */
  label: string;
  meta: string;
  from?: LineSender;
};

export type AttachmentLine = VideoLine | FileLine;

/** One line of a chat, with all that it shows. `meta` is its time, or what stands in its place. */
export type ThreadRow =
  | { kind: 'deleted'; body: string; self: boolean; meta: string }
  | { kind: 'call'; body: string; icon: CallView['icon']; missed: boolean }
  | { kind: 'countdown'; body: string; days: number }
  | { kind: 'game'; card: MessageGameCard; me: string | null; names: LineNames }
  | { kind: 'invite'; messageId: string; card: InviteCard; me: string | null; names: LineNames }
  | ExpressionLine
  | {
      kind: 'flare';
      from: string;
      title: string;
      /** The answers to choose from, as they are stored. */
      answers: readonly string[];
      flareId: string;
      flareKind: FlareKind;
    }
  | { kind: 'card'; title: string; body: string; meta: string }
  | { kind: 'plan'; plan: CallPlan; me: string | null; by: string; names: LineNames; isAdmin: boolean }
  | {
      kind: 'voice';
      who: string;
      tone: ToneKey;
      length: string;
      peaks: readonly number[] | null;
      meta: string;
      name?: string;
      self: boolean;
      uri: string | null;
      pending?: Pending;
    }
  | { kind: 'photo'; uri: string | null; cacheKey?: string; meta: string; from?: LineSender; pending?: Pending }
  | AttachmentLine
  | { kind: 'notice'; body: string }
  | { kind: 'system'; who: string; body: string }
  | { kind: 'sent'; body: string; meta: string; quote?: LineQuote; pending?: Pending }
  | { kind: 'received'; who: string; tone: ToneKey; name: string; body: string; meta: string; quote?: LineQuote };

type Kinds = ReadonlySet<ThreadRow['kind']>;

/** People can react to these. */
export const REACTABLE: Kinds = new Set(['received', 'sent', 'photo', 'video', 'file', 'expression', 'voice']);
/** These stand together when one person sends several. */
export const JOINS_RUN: Kinds = new Set(['received', 'sent', 'voice', 'photo']);
/** A swipe on these replies, or opens the menu. A voice note's own bar takes the finger. */
export const SWIPEABLE: Kinds = new Set(['received', 'sent', 'photo', 'video', 'file', 'expression']);
