import type { GameScope } from '@/backend/models/game';
import { type GameVoiceState, MIC_IDLE } from '../model/gameVoice';

const nothing = () => {};

const OFF: GameVoiceState = {
  status: 'off',
  people: [],
  heard: [],
  talking: [],
  mic: MIC_IDLE,
  line: null,
  settings: false,
  join: nothing,
  leave: nothing,
  gesture: nothing,
  openSettings: nothing,
};

/**
 * Push-to-talk voice for a game screen; `auto` joins when the screen gains focus. Nobody can join until games have
 * voice.
 */
export function useGameVoice(
  _scope: GameScope,
  _gameId: string | null,
  _userId: string | null,
  _auto = false,
): GameVoiceState {
  return OFF;
}
