/*
 * Shows the user's own sharing: a card for what is shared now, and a notice of when a pause ends.
 * Both resume through the same hook, which reports a failure under the name of the home they stand
 * on. Both also take the time from a tick, so ages and end times are worded anew as it passes.
 */
import { reported } from '@/backend/client/report';
import { endClock, stampOf } from '@/backend/models/time';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { useTick } from '@/design/theme/useTick';
import type { LedgerEntry } from '@/rooms/ledger/ledgerEntry';
import { IconMoon, IconPlay } from '@/ui/dev2/icons';
import { useLight } from '../LightContext';
import type { HomeName, Situation } from './captions';
import { opens } from './kit/opens';
import { Disc, PromoCard } from './kit/PromoCard';
import { type Held, SharingCard } from './kit/SharingCard';
import type { Me } from './useMyFace';

type Props = { home: HomeName; situation: Situation; me: Me; mine: LedgerEntry | undefined };

/** What the user shares now, and the way to pause that. */
export function MySharing({ home, situation, me, mine }: Props) {
  const resume = useResume(home);
  const now = useTick();
  // Used by the paused state alone. Without a time of capture there is no age to tell, so the line
  // says what the pause means.
  const lastUpdate = mine?.capturedAt
    ? `Last update ${stampOf(mine.capturedAt, now)}`
    : 'Nothing is sent while you’re paused';
  // Stale and fresh have no entry, so the card gets null for them. Only the paused state can be
  // resumed; offline, the connection has to come back first.
  const held: Partial<Record<Situation, Held>> = {
    paused: { title: 'Sharing paused', line: lastUpdate, onResume: resume },
    offline: { title: 'Can’t share right now', line: 'Reconnect to update your spot' },
  };
  return (
    <SharingCard
      name={me.letter}
      photo={me.uri}
      place={mine?.placeLabel ?? null}
      held={held[situation] ?? null}
      onPress={opens('/glow')}
      onPause={opens('/dark')}
    />
  );
}

/** When the user's pause ends by itself. */
export function PauseEnds({ home }: Pick<Props, 'home'>) {
  const { raised2, moonInk, text, theme } = useDev2();
  const { darkUntil } = useLight();
  const now = useTick();
  const resume = useResume(home);
  // Stands after the hooks, because React needs them called in the same order on each render.
  if (!darkUntil) return null;
  return (
    <PromoCard
      lead={
        <Disc colour={raised2}>
          <IconMoon color={theme === 'dark' ? moonInk : text} />
        </Disc>
      }
      title={`Pause ends at ${endClock(darkUntil.toISOString(), now)}`}
      sub="Or resume now to share again"
      icon={IconPlay}
      onPress={resume}
    />
  );
}

/**
 * The returned function does not wait for the result. A rejection goes to the reporter as
 * "sky.relight" or "home.first.relight" and does not stay unhandled.
 */
function useResume(home: HomeName): () => void {
  const { relight } = useLight();
  return () => void relight().catch(reported(`${home}.relight`));
}
