/*
 * Lets a couple choose a topic, starts the game on the server and then replaces this screen with
 * the game's own. The topic, the busy flag and the last failure live here; TtSetup only shows them
 * and reports back.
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
import { startThisOrThat } from './thisOrThat';
import { TtSetup } from './TtSetup';

/** Where a couple chooses a topic and starts. */
export function ThisOrThatScreen() {
  const { room, me, myName, partner, accent } = useCouple();
  const back = useBack();
  const [topic, setTopic] = useState('food');
  const [busy, setBusy] = useState(false);
  const [error, setError] = useFailure();
  const problem = useCoupleProblem();
  // Busy is lifted only on failure. After a success it stays on while the screen is being
  // replaced, so a second press can't start another game.
  async function start(roomId: string) {
    setBusy(true);
    setError(null);
    try {
      const id = await startThisOrThat(roomId, topic);
      router.replace({ pathname: '/couples/play/[id]', params: { id } }); // busy until this screen is gone
    } catch (why) {
      report(why, 'couples.thisOrThat.start');
      setError(sentenceFor(why, "The game didn't start. Try again."));
      setBusy(false);
    }
  }
  // The list leaves out whoever has no id yet, and the start is missing until both the room and
  // the partner are there. A problem with the couple is shown ahead of a failed start.
  return (
    <Dev2Scope variant="room" shared={accent}>
      <TriviaScope mode="couple">
        <TtSetup
          people={[
            ...(me ? [{ userId: me, name: myName || 'You' }] : []),
            ...(partner?.userId ? [{ userId: partner.userId, name: partner.name }] : []),
          ]}
          me={me}
          couple
          topic={topic}
          onTopic={setTopic}
          onBack={back.go}
          onStart={room && partner ? () => void start(room.id) : undefined}
          busy={busy}
          error={problem ?? error}
        />
      </TriviaScope>
    </Dev2Scope>
  );
}
