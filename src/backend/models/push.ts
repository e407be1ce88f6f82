type CallMode = 'direct' | 'group';

/** What a push carries: texts, each of which may be missing. */
export type PushData = Partial<
  Record<
    | 'kind'
    | 'roomId'
    | 'sender'
    | 'from'
    | 'who'
    | 'title'
    | 'line'
    | 'chat'
    | 'head'
    | 'answers'
    | 'style'
    | 'callKey'
    | 'mode'
    | 'media'
    | 'ringId'
    | 'photo'
    | 'why'
    | 'colour'
    | 'plan'
    | 'watch'
    | 'secret'
    | 'person'
    | 'game'
    | 'scope'
    | 'invitationId'
    | 'requestId'
    | 'messageId'
    | 'flareId'
    | 'fkind',
    string
  >
>;

/** A push that is shown as a line of a chat. */
export type ChatPush = PushData & { style: '1'; kind: 'message'; roomId: string; line: string };

/** A push that the phone draws with buttons of its own. */
export type DrawnPush = PushData & { style: '2'; head: string; line: string; roomId: string };

type TapSource = { callKey?: string; mode?: 'video' | 'audio'; from?: string };

/** What a tapped notification asks to open. */
export type PushTap =
  | { kind: 'invite'; roomId: string; invitationId: string }
  | { kind: 'join'; roomId: string; requestId: string }
  | ({ kind: 'call' | 'flare'; roomId: string } & TapSource)
  | ({
      kind: 'message';
      roomId: string;
      plan?: string;
      watch?: true;
      secret?: true;
      person?: string;
      game?: { id: string; scope: 'couple' | 'circle' };
    } & TapSource);

/** What the push service is asked to tell the others. */
export type WakeBody =
  | {
      kind: 'message';
      roomId: string;
      line: 'said something' | 'sent a photo' | 'sent a video' | 'sent a voice note' | 'sent a document';
    }
  | { kind: 'flare'; roomId: string; to: string[] }
  | { kind: 'invite'; invitationId: string }
  | { kind: 'join'; requestId: string }
  | {
      kind: 'call';
      roomId: string;
      to: string[];
      callKey: string;
      mode: CallMode;
      media: 'audio' | 'video';
      ringId: string;
      title: string;
      line: string;
    }
  | {
      kind: 'call-cancel';
      roomId: string;
      to: string[];
      callKey: string;
      mode: CallMode;
      ringId: string;
      why: 'answered' | 'gone';
    }
  | { kind: 'watch'; roomId: string };
