/*
 * Lets the user choose when circles see the battery level, and previews what they would see. One
 * hook holds the mode, the way to change it and what went wrong; preview and radio rows both
 * follow that mode, so a choice that is taken back changes in both. The level is read for the
 * preview alone.
 */
import { useEffect, useState } from 'react';
import { View } from 'react-native';
import { useAuth } from '@/account/AuthContext';
import { battery } from '@/platform/device/battery';
import { useRooms } from '@/rooms/RoomsContext';
import { Page } from '@/ui/dev2/settings/Page';
import { Stack } from '@/ui/dev2/settings/spacing';
import { Group } from '@/ui/dev2/settings/surfaces';
import { Said, Title } from '@/ui/dev2/settings/texts';
import { batteryPctOf } from './beacon/writePolicy';
import { useMyPhoto } from './home/kit/useMyPhoto';
import { BATTERY_SHOWN_PCT, type BatteryMode } from '@/rooms/ledger/presence';
import { BatteryPreview } from './sharing/BatteryPreview';
import { RadioRow } from './sharing/RadioRow';
import { useBatteryMode } from './sharing/useBatteryMode';

/**
 * The rows stand in this order, and each key is the mode that a press chooses. The limit in the
 * text comes from the shared constant, so the two can't drift apart.
 */
const CHOICES: readonly { key: BatteryMode; title: string; sub: string }[] = [
  { key: 'always', title: 'Always', sub: 'Everyone in your circles sees the figure.' },
  { key: 'low', title: 'Only when low', sub: `Shown under ${BATTERY_SHOWN_PCT}%, so a silence is explained.` },
  { key: 'never', title: 'Never', sub: 'Battery is off in every circle.' },
];

/** When the user's circles see how full the battery is. */
export function BatteryScreen() {
  const { profile } = useAuth();
  // A press doesn't wait for `choose`; a failure to save reaches the screen through `problem`.
  const { mode, problem, choose } = useBatteryMode();
  const { allRooms, loaded, failed } = useRooms();
  // An empty list of rooms means no circles only once it has loaded without failing; until then
  // the preview counts as shared. A missing or blank name becomes "You". Two hooks are called
  // among the props below, so no early return may come before them and no condition may stand
  // around them.
  return (
    <Page>
      <Stack gap={20}>
        <Title
          lead="When to share"
          strong="your battery."
          body="Battery explains a silence. A number nobody needs is just surveillance."
        />
        <Stack>
          <BatteryPreview
            name={profile?.display_name.trim() || 'You'}
            photo={useMyPhoto()}
            mode={mode}
            isShared={allRooms.length > 0 || !loaded || failed}
            pct={useBatteryPct()}
          />
          <View role="radiogroup" aria-label="When to share your battery">
            <Group>
              {CHOICES.map(({ key, title, sub }) => (
                <RadioRow key={key} title={title} sub={sub} on={key === mode} onPress={() => void choose(key)} />
              ))}
            </Group>
          </View>
          <Said error>{problem}</Said>
        </Stack>
      </Stack>
    </Page>
  );
}

/** How full this phone was when the screen opened; null when it doesn't tell. */
function useBatteryPct(): number | null {
  const [pct, setPct] = useState<number | null>(null);
  useEffect(() => {
    // Read once, so the figure doesn't follow the battery while the screen stays open. A level of
    // 0.19 shows as 19%, and a failed reading leaves null.
    battery.level().then(
      (level) => setPct(batteryPctOf(level)),
      () => {},
    );
  }, []);
  return pct;
}
