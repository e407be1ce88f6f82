/*
 * Lets one of a couple choose the number of walls and whether the game is timed, then starts a
 * game for two in their room. Both choices stay in local state until `start` sends them. The room
 * gates the start: without one there is no start handler and the setup shows as busy.
 */
import { router } from 'expo-router';
import { useState } from 'react';
import { useCouple } from '@/couples/room/CoupleContext';
import { TriviaScope } from '@/games/kit/look/gameLook';
import { useAttempts } from '@/games/sessions/hub/attempts';
import { useCoupleProblem } from '@/games/sessions/hub/useCoupleProblem';
import { toPlace } from '@/games/sessions/live/roads';
import { useBack } from '@/ui/back';
import { BkSetup } from './BkSetup';
import { startBlockade } from './blockade';

/** A game of the two in a couple's room. */
export function BlockadeScreen() {
  const { room, me, myName, partner } = useCouple();
  const problem = useCoupleProblem();
  const { busy, error, run } = useAttempts();
  const [walls, setWalls] = useState(10);
  // Ten walls and no clock stand until changed; `four` is fixed to false for a couple.
  const [timed, setTimed] = useState(false);
  const back = useBack();
  const start = (roomId: string) =>
    void run({
      where: 'couples.blockade.start',
      fallback: "The game didn't start. Try again.",
      async act() {
        // The route needs the new id, so the start is awaited first. `replace` then puts the game
        // in this screen's place, and going back doesn't return to a used setup.
        const id = await startBlockade(roomId, { four: false, walls, timed });
        router.replace({ pathname: '/couples/play/[id]', params: { id } });
      },
    });
  return (
    <TriviaScope mode="couple">
      <BkSetup
        me={{ userId: me ?? '', name: myName || 'You' }}
        other={partner ? { userId: partner.userId, name: partner.name } : undefined}
        four={false}
        walls={walls}
        onWalls={setWalls}
        timed={timed}
        onTimed={setTimed}
        label={partner ? `Challenge ${partner.name}` : 'Start'}
        onStart={room ? () => start(room.id) : undefined}
        onBack={back.show ? back.go : () => toPlace('games')}
        busy={busy || !room}
        error={problem ?? error}
      />
    </TriviaScope>
  );
}
