import { useState } from 'react';
import type { CircleGame } from '@/backend/models/game';
import { Shield } from '@/ui/parts/Shield';

/** Shields each new stage of a game. One that only begins sooner, because both are there, may be pressed already. */
export function StageShield({ status, round, roundAt }: Pick<CircleGame, 'status' | 'round' | 'roundAt'>) {
  const [stage, setStage] = useState({ roundAt, count: 0 });
  if (stage.roundAt !== roundAt) {
    setStage({ roundAt, count: stage.count + ((roundAt ?? 0) > (stage.roundAt ?? 0) ? 1 : 0) });
  }
  return <Shield key={`${status} ${round} ${stage.count}`} />;
}
