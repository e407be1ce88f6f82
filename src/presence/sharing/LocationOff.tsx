import { useEffect, useState } from 'react';
import { reported } from '@/backend/client/report';
import { onFrontChange } from '@/platform/background/foreground';
import { openAppSettings, readGrants } from '@/platform/device/permissionGrants';
import { Pill } from '@/ui/dev2/settings/Pill';
import { Stack } from '@/ui/dev2/settings/spacing';
import { Said } from '@/ui/dev2/settings/texts';

/** Says that what the user shares can't reach their circles, while the phone doesn't let the app know its place. */
export function LocationOff({ exact }: { exact: boolean }) {
  const isOff = useLocationOff();
  if (!isOff) return null;
  return (
    <Stack>
      <Said error>
        {exact
          ? 'Location is off for Velmora, so your place isn’t updating and your exact location isn’t being shared. ' +
            'Your circles see your last place with its time. Allow location in Velmora’s settings, or turn these off here.'
          : 'Location is off for Velmora, so your place isn’t updating. Your circles see your last place with its time. ' +
            'Allow location in Velmora’s settings.'}
      </Said>
      <Pill label="Open settings" kind="ac" onPress={openAppSettings} style={{ alignSelf: 'flex-start' }} />
    </Stack>
  );
}

/** It is asked again when the user comes back, as from the settings. */
function useLocationOff(): boolean {
  const [isOff, setOff] = useState(false);
  useEffect(() => {
    let isShown = true;
    const look = () =>
      readGrants().then(
        ({ location }) => isShown && setOff(location === 'denied' || location === 'blocked'),
        reported('beacon.readGrants'),
      );
    void look();
    const release = onFrontChange((inFront) => void (inFront && look()));
    return () => {
      isShown = false;
      release();
    };
  }, []);
  return isOff;
}
