/*
 * Builds the part of the settings about staying reachable: the background advice in one card, and
 * a second card about calls on the lock screen when there is a hint to give. Both depend on
 * Android, so without an API level nothing is drawn. The advice gets no `onClose`, as there is
 * nothing to dismiss here.
 */
import { useState } from 'react';
import { View } from 'react-native';
import { canFullScreenNow, lockScreenHint } from '@/calls/lockScreen';
import { useTheme } from '@/design/theme/ThemeContext';
import { Text } from '@/design/type/Text';
import { device } from '@/platform/device/device';
import { ActionChip } from '@/ui/classic/ActionChip';
import { Card } from '@/ui/classic/surfaces';
import { Stack } from '@/ui/dev2/settings/spacing';
import { SectionTitle } from '@/ui/dev2/settings/texts';
import { isXiaomi, openLockScreenCalls } from '@/backend/push/stayAwake';
import { StayReachable } from './StayReachable';

/** What the phone itself may do to calls and messages. A browser has none of it. */
export function StayReachableSection() {
  if (device.apiLevel === null) return null;
  return (
    <Stack>
      <SectionTitle>Staying reachable</SectionTitle>
      <Card>
        <StayReachable />
      </Card>
      <LockScreenCalls />
    </Stack>
  );
}

function LockScreenCalls() {
  const { c } = useTheme();
  // Passed as a function, so it is read once, when the card mounts; a change made in the settings
  // shows after the next mount. The press passes on whether the answer was exactly false, so an
  // unknown answer does not count as a refusal.
  const [canFullScreen] = useState(canFullScreenNow);
  const hint = lockScreenHint(canFullScreen, isXiaomi());
  if (hint === null) return null;
  return (
    <Card>
      <Text>Calls on the lock screen</Text>
      <Text variant="body.sm" color={c['text.muted']}>
        {hint}
      </Text>
      <View style={{ alignItems: 'flex-start' }}>
        <ActionChip
          label="Lock screen settings"
          accessibilityLabel="Opens the setting that lets Velmora calls show over the lock screen"
          onPress={() => void openLockScreenCalls(canFullScreen === false)}
        />
      </View>
    </Card>
  );
}
