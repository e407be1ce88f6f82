import type { ReactNode } from 'react';
import type { CircleGame } from '@/backend/models/game';

/** What the live screen gives the controller of a kind, which draws the whole screen once the game has begun. */
export type GameControllerProps = {
  game: CircleGame;
  me: string | null;
  /** The member's name, or "Someone"; never "You". */
  nameOf: (userId: string | null) => string;
  /** The voice pill, for the header. */
  right: ReactNode;
  /** Who is in voice, for the place under the header. */
  strip: ReactNode;
  onBack: () => void;
  /** Absent when the user can't leave. */
  onLeave?: () => void;
  /** Plays again, or goes to the game that somebody else has begun; absent when neither is possible. */
  onAgain?: () => void;
  /** What `onAgain` is called; without one the controller finds its own words. */
  againLabel?: string;
  busy: boolean;
  error: string | null;
  /** Reads the row again, for a controller that sends its moves itself. Never fails. */
  refresh: () => Promise<void>;
};

type HeadToHead = { /** Played from the couple's room. */ headToHead: boolean };

/** What each controller gets. */
export type ControllerProps = {
  mostlikely: GameControllerProps;
  blockade: GameControllerProps &
    HeadToHead & {
      /** `strip` shows. */
      hasStrip?: boolean;
    };
  hotcold: GameControllerProps & HeadToHead;
  draw: GameControllerProps;
  story: Omit<GameControllerProps, 'onAgain' | 'againLabel'> & {
    /** Posts the story to the room's chat; absent while the room isn't known. */
    onPost?: (text: string) => Promise<void>;
    /** Opens the hub with a new story. */
    onSequel: () => void;
  };
  truths: GameControllerProps;
  rather: GameControllerProps & {
    couple: boolean;
    /** The press of the voice pill. */
    onVoice: () => void;
    /** Posts why the other one may have chosen so; absent while the room isn't known. */
    onGuess?: (text: string) => Promise<void>;
  };
  thisorthat: GameControllerProps & {
    couple: boolean;
    /** Goes to the room's chat. */
    onTalk: () => void;
  };
};

/** What a table's panel and its foot get; they stand inside the live screen's own frame. */
export type TablePanelProps = {
  game: CircleGame;
  me: string | null;
  busy: boolean;
  /**
   * Runs an action of the game, unless one runs already. `step` names it in reports; the sentence shows when the
   * failure has none of its own.
   */
  act: (step: string, run: () => Promise<unknown>, fallback: string) => void;
  /** "You" for the user, the member's name, or "Someone". */
  nameOf: (userId: string | null) => string;
  /** By seat. */
  seatColours: readonly (string | null)[];
  /** What the screen has between its gutters. */
  width: number;
};

/** What every setup gets of the page that opens it. */
export type SetupProps = { onBack: () => void; busy: boolean; error: string | null };
