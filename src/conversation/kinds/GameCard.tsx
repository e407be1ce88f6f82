/*
 * Follows one game while its card is on screen and passes the latest snapshot to `GamePill`, which
 * does the drawing.
 */
import { useEffect, useState } from 'react';
import type { MessageGameCard } from '@/backend/models/gameCard';
import type { HeldSnapshot } from '@/backend/models/gameSnapshot';
import type { LineNames } from '../thread/threadRow';
import { followGame } from './followGame';
import { GamePill } from './GamePill';

type Props = { card: MessageGameCard; me: string | null; names: LineNames };

/** A game that somebody started, as it stands now. */
export function GameCard({ card, me, names }: Props) {
  const { scope, gameId } = card;
  const [game, setGame] = useState<HeldSnapshot>(null);
  // What `followGame` returns ends the following, on leaving or when scope or id changes. Until
  // the first report the snapshot is null.
  useEffect(() => followGame(scope, gameId, setGame), [scope, gameId]);
  return <GamePill card={card} game={game} me={me} names={names} />;
}
