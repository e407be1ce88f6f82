import type { CircleGame } from '@/backend/models/game';
import type { Room } from '@/rooms/room';
import type { GameVoiceState } from '../model/gameVoice';
import type { useRolls } from './dice/useRolls';
import type { TablePanelProps } from './gameProps';
import type { useAnswers } from './trivia/useAnswers';

/** What the sections of the live screen draw from. */
export type Play = {
  game: CircleGame;
  me: string | null;
  /** Undefined until the user's rooms are known. */
  room: Room | undefined;
  /** Played from the couple's room. */
  headToHead: boolean;
  /** "You" for the user, the member's name, or "Someone". */
  nameOf: (userId: string | null) => string;
  /** The member's name, or "Someone". */
  plainName: (userId: string | null) => string;
  /** The server's time. */
  now: number;
  busy: boolean;
  error: string | null;
  act: TablePanelProps['act'];
  /** The game that follows this one, when it was there before the screen. */
  nextId: string | null;
  rematch: () => void;
  toGame: (gameId: string) => void;
  toGames: () => void;
  /** By seat. */
  seatColours: readonly (string | null)[];
  voice: GameVoiceState;
  /** The voice strip shows below the header. */
  hasStrip: boolean;
  dice: ReturnType<typeof useRolls>;
  trivia: ReturnType<typeof useAnswers>;
};
