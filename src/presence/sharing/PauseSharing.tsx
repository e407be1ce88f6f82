/*
 * Offers lengths for a pause while the user is sharing, and one button to end it while they are
 * paused. A length is not applied here but opens the dark screen with its key; ending the pause is
 * done at once through the light context.
 */
import { reported } from '@/backend/client/report';
import { endClock } from '@/backend/models/time';
import { Pill, Pills } from '@/ui/dev2/settings/Pill';
import { Stack } from '@/ui/dev2/settings/spacing';
import { SectionTitle } from '@/ui/dev2/settings/texts';
import { DARK_FOR } from '../beacon/pauseLengths';
import { useLightTime } from '../beacon/useLightTime';
import { opens } from '../home/kit/opens';
import { useLight } from '../LightContext';

export function PauseSharing() {
  const { darkUntil, relight } = useLight();
  const now = useLightTime(darkUntil?.getTime());
  // No end counts as 0, long past, so it means not paused. At the very moment of the end the pause
  // is over.
  const isPaused = now < (darkUntil?.getTime() ?? 0);
  // The second check is for the type, as isPaused alone doesn't rule out null.
  const sub =
    isPaused && darkUntil
      ? `You're paused until ${endClock(darkUntil.toISOString(), now)}. Your circles see that, and when you'll be back.`
      : "Your circles see that you're paused and when you'll be back.";
  return (
    <Stack>
      <SectionTitle sub={sub}>Pause sharing</SectionTitle>
      <Pills>
        {isPaused ? (
          <Pill
            label="Start sharing again"
            kind="on"
            onPress={() => void relight().catch(reported('beacon.relight'))}
          />
        ) : (
          DARK_FOR.map(({ key, label }) => (
            <Pill key={key} label={label} onPress={opens({ pathname: '/dark', params: { for: key } })} />
          ))
        )}
      </Pills>
    </Stack>
  );
}
