/*
 * Lets a couple set up a game and starts it. The choices live here as state and go down to
 * HcSetup, which reports changes back. Starting creates the game on the server, records the
 * starter's consent under the new game's id and then replaces this screen with the game. That
 * order matters, since the game screen looks for the consent when it mounts.
 */
import { router } from 'expo-router';
import { useState } from 'react';
import { report } from '@/backend/client/report';
import { useFailure } from '@/backend/client/useFailure';
import { useCouple } from '@/couples/room/CoupleContext';
import { Dev2Scope } from '@/design/theme/Dev2Scope';
import { TriviaScope } from '@/games/kit/look/gameLook';
import { sentenceFor } from '@/games/party/rounds/useChoice';
import { useCoupleProblem } from '@/games/sessions/hub/useCoupleProblem';
import { useBack } from '@/ui/back';
import { HcSetup } from './HcSetup';
import { giveHcConsent, startHotCold } from './hotColdData';
import { areaLine, HC_DEFAULT_RADIUS, radiusAt, radiusFraction } from './hotColdRules';
import { useHere } from './useHere';

const CONSENT =
  "Starting shares your exact location with your partner's phone for this game only. Nobody sees where you are, only how far. It is deleted when the game ends.";

/** Where a couple chooses who hides and how far away, and starts. */
export function HotAndColdScreen() {
  const { room, me, myName, partner, accent } = useCouple();
  const back = useBack();
  const [meHides, setMeHides] = useState(true);
  // Kept as the radius itself, not as the slider's fraction. The fraction is worked out for
  // HcSetup and turned back by radiusAt on each change.
  const [radius, setRadius] = useState(HC_DEFAULT_RADIUS);
  const [busy, setBusy] = useState(false);
  const [error, setError] = useFailure();
  // May be null, and then both the line about the surroundings and the one about the partner are
  // left out.
  const here = useHere(room?.id ?? null, room?.memberId ?? null, 'couples.hotcold.here');
  const problem = useCoupleProblem();
  async function start(roomId: string) {
    setBusy(true);
    setError(null);
    try {
      const id = await startHotCold(roomId, { meHides, radius });
      // Without this the game screen would ask the starter again for what they agreed to by
      // starting.
      giveHcConsent(id, me);
      router.replace({ pathname: '/couples/play/[id]', params: { id } }); // busy until this screen is gone
    } catch (why) {
      report(why, 'couples.hotcold.start');
      setError(sentenceFor(why, "The game didn't start. Try again."));
      // Set back on failure alone, so that the user can try again.
      setBusy(false);
    }
  }
  // Without a room there is no onStart and the page counts as busy. A problem with the couple is
  // shown before a failed start.
  return (
    <Dev2Scope variant="room" shared={accent}>
      <TriviaScope mode="couple">
        <HcSetup
          me={{ userId: me ?? '', name: myName || 'You' }}
          meHides={meHides}
          onMeHides={setMeHides}
          areaLabel={areaLine(radius)}
          around={here?.label ? `Around ${here.label}` : undefined}
          radiusFraction={radiusFraction(radius)}
          onRadiusFraction={(part) => setRadius(radiusAt(part))}
          inside={partner && here && here.inside(radius) > 0 ? `${partner.name} is inside this area now` : undefined}
          consent={CONSENT}
          label={meHides ? 'Invite & start hiding' : 'Invite & start'}
          onBack={back.go}
          onStart={room ? () => void start(room.id) : undefined}
          busy={busy || !room}
          error={problem ?? error}
        />
      </TriviaScope>
    </Dev2Scope>
  );
}
