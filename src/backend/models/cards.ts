/** The record of a call, as the chat keeps it. */
export type CallLog = {
  media: 'audio' | 'video';
  outcome: 'completed' | 'missed' | 'declined' | 'failed';
  /** The caller gave up before anyone answered. */
  cancelled: boolean;
  /** The other one was in another call. */
  busy: boolean;
  seconds: number | null;
  startedAt: string;
  group: boolean;
  caller: string | null;
  people: string[];
};

export type InviteState = 'open' | 'accepted' | 'declined' | 'withdrawn' | 'closed';

/** An invitation into a couple's room or a circle. */
export type InviteCard = {
  invitationId: string;
  kind: 'couple' | 'circle';
  from: string;
  to: string;
  circleId: string;
  circleName: string | null;
  state: InviteState;
};

export type GameKind =
  | 'tictactoe'
  | 'connect4'
  | 'trivia'
  | 'dice'
  | 'truthdare'
  | 'bottle'
  | 'ayo'
  | 'mostlikely'
  | 'thisorthat'
  | 'rather'
  | 'truths'
  | 'story'
  | 'draw'
  | 'blockade'
  | 'hotcold';

/** A game that somebody started. */
export type MessageGameCard = { gameId: string; scope: 'couple' | 'circle'; kind: GameKind; from: string };

/** Days until a plan (3, 1 or 0), or -1 when it was moved. */
export type Countdown = { days: 3 | 1 | 0 | -1 };
