/*
 * Shows the roll stage at rest with a long name: a date roll, three classic dice, and no roll at
 * all.
 */
import { Dev2Scope } from '@/design/theme/Dev2Scope';
import { GameFrame } from '@/games/kit/frame/GameFrame';
import { RollStage } from './RollStage';
import type { CoupleRoll } from './rolls';

/**
 * Fields given by a caller override these defaults.
 */
const roll = (fields: Partial<CoupleRoll>): CoupleRoll => ({
  id: 'a',
  rolledBy: 'ada',
  kind: 'date',
  faces: [6, 6],
  options: null,
  at: 0,
  ...fields,
});
/**
 * Already landed, so the results show without waiting for a throw.
 */
const shared = { who: 'Annabel-Charlotte', mine: false, landed: true, rolling: false, onLanded: () => {} };

export const Rolls = () => (
  <Dev2Scope variant="room">
    <GameFrame title="Dice" subtitle="Ada and Annabel-Charlotte">
      <RollStage {...shared} roll={roll({})} />
      <RollStage {...shared} roll={roll({ kind: 'dice', faces: [3, 4, 6] })} />
      <RollStage {...shared} roll={undefined} />
    </GameFrame>
  </Dev2Scope>
);
