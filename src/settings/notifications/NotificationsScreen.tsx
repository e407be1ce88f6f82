/*
 * Lets the user choose what may notify them, and links to quiet hours and the phone's own
 * settings. Preferences come from one hook, and each toggle sends just its own field to `update`;
 * the line under the title shows how saving goes and offers to try again. Until they have loaded,
 * skeletons and empty times take their place. The sound setting comes from a separate hook and
 * doesn't wait for that.
 */
import { router } from 'expo-router';
import { useSoundsOn } from '@/backend/push/sounds';
import { openSoundSettings } from '@/calls/soundSettings';
import type { Icon } from '@/ui/icon';
import { IconBell, IconCamera, IconChat, IconFlame, IconGear, IconPhone } from '@/ui/dev2/icons';
import { IconBattery, IconPin } from '@/ui/dev2/settings/icons';
import { Page } from '@/ui/dev2/settings/Page';
import { QuietTimes } from '@/ui/dev2/settings/quietHours';
import { Row } from '@/ui/dev2/settings/Row';
import { Stack } from '@/ui/dev2/settings/spacing';
import { Group, HeroBox } from '@/ui/dev2/settings/surfaces';
import { SectionTitle, Title } from '@/ui/dev2/settings/texts';
import { Toggle, ToggleSkeleton } from '@/ui/dev2/settings/toggles';
import { StayReachableSection } from '../device/StayReachableSection';
import { clockOfMinutes, type NotificationPrefs } from './notificationPrefs';
import { SaveLine } from './SaveLine';
import { useNotificationPrefs } from './useNotificationPrefs';

/**
 * The names of those preferences that are plain booleans. Each boolean field maps to its own name
 * and any other to `never`, which drops out of the union: `flares` stays, a field holding a number
 * goes. This keeps a toggle from being tied to something that isn't on or off.
 */
type Flag = {
  [Field in keyof NotificationPrefs]: NotificationPrefs[Field] extends boolean ? Field : never;
}[keyof NotificationPrefs];

/**
 * Each entry becomes a section and each triple a row with its toggle. Titles and fields are used
 * as React keys, so a title must not appear twice, nor a field within one section.
 */
const EVENTS: readonly { title: string; rows: readonly [field: Flag, title: string, icon: Icon][] }[] = [
  {
    title: 'Always notify me',
    rows: [
      ['flares', 'Check-ins', IconFlame],
      ['calls', 'Calls', IconPhone],
      ['batteryLow', "Someone's battery is under 10%", IconBattery],
    ],
  },
  {
    title: 'Only in the app',
    rows: [
      ['moments', 'Moments', IconCamera],
      ['litNearby', 'Someone nearby starts sharing', IconPin],
      ['lightReminders', 'Morning and evening reminders', IconBell],
    ],
  },
];

/** What may notify the user. */
export function NotificationsScreen() {
  // `prefs` is read only once `loading` is false; each use below checks that first, so nobody sees
  // a value that then jumps.
  const { prefs, loading, loadFailed, save, update, retry, reload } = useNotificationPrefs();
  const [soundsOn, setSoundsOn] = useSoundsOn();
  // While loading, the note says that check-ins come through, and it changes only if the loaded
  // preference says otherwise.
  const checkInsPass = loading || prefs.quietFlares;
  // Called as a plain function and not used as a component. It is made anew on every render, so as
  // a component it would be a new type each time and its toggle would be remounted.
  const toggle = (field: Flag, label: string) =>
    loading ? (
      <ToggleSkeleton />
    ) : (
      <Toggle value={prefs[field]} label={label} onChange={(value) => update({ [field]: value })} />
    );
  // The quiet hours box gets its times as clock texts made from minutes, or `null` while loading,
  // and editing them happens on a screen of its own. `void` marks the promises of reloading and of
  // opening the settings as deliberately not awaited.
  return (
    <Page>
      <Stack gap={6} style={{ marginBottom: -24 }}>
        {/* The line for what was saved is part of the distance to the first section. */}
        <Title strong="Notifications." />
        <SaveLine state={save} loadFailed={loadFailed} onRetry={retry} onReload={() => void reload()} />
      </Stack>
      {EVENTS.map(({ title, rows }) => (
        <Stack key={title}>
          <SectionTitle>{title}</SectionTitle>
          <Group>
            {rows.map(([field, label, icon]) => (
              <Row key={field} icon={icon} title={label} right={toggle(field, label)} />
            ))}
          </Group>
        </Stack>
      ))}
      <Stack>
        <SectionTitle>Messages</SectionTitle>
        <Group>
          <Row
            icon={IconChat}
            title="Show message text"
            sub="Off: notifications say only who it's from."
            right={toggle('previews', 'Show message text')}
          />
        </Group>
      </Stack>
      <Stack>
        <SectionTitle>Quiet hours</SectionTitle>
        <HeroBox>
          <QuietTimes
            from={loading ? null : clockOfMinutes(prefs.quietStart)}
            until={loading ? null : clockOfMinutes(prefs.quietEnd)}
            right={toggle('quietOn', 'Turn quiet hours on or off')}
            note={
              checkInsPass
                ? 'Check-ins still come through: someone chose to ask.'
                : 'Check-ins wait too. You can let them through in quiet hours.'
            }
            onPress={() => router.navigate('/quiet-hours')}
          />
        </HeroBox>
      </Stack>
      <Stack>
        <SectionTitle>In the app</SectionTitle>
        <Group>
          <Row
            icon={IconBell}
            title="Sounds and vibration"
            sub="When the app is closed, sounds follow your phone's settings."
            right={<Toggle value={soundsOn} label="Sounds and vibration" onChange={setSoundsOn} />}
          />
          <Row
            icon={IconGear}
            title="Open phone settings"
            accessibilityLabel="Open phone settings. Opens Velmora's notification settings on this phone"
            onPress={() => void openSoundSettings()}
          />
        </Group>
      </Stack>
      <StayReachableSection />
    </Page>
  );
}
