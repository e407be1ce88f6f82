/*
 * Shows the quiet hours and lets them be changed: on or off, the range, the days, and two
 * exceptions. Everything on show comes out of the prefs that useNotificationPrefs returns, and
 * every change goes back through its update as a patch naming just what changed. While loading is
 * true, skeletons and dashes stand in for switches and times. The range is edited in a sheet that
 * keeps its own draft until it is saved, whereas switches and days are passed on at the first
 * press.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { IconBell, IconFlame } from '@/ui/dev2/icons';
import { Page } from '@/ui/dev2/settings/Page';
import { QuietRange } from '@/ui/dev2/settings/quietHours';
import { Row } from '@/ui/dev2/settings/Row';
import { Stack } from '@/ui/dev2/settings/spacing';
import { Group, HeroBox } from '@/ui/dev2/settings/surfaces';
import { Kicker, Note, Title } from '@/ui/dev2/settings/texts';
import { Toggle, ToggleSkeleton } from '@/ui/dev2/settings/toggles';
import { Weekdays } from '@/ui/dev2/settings/Weekdays';
import { clockOfMinutes, toggleDay } from './notificationPrefs';
import { SaveLine } from './SaveLine';
import { TimeRangeSheet } from './TimeRangeSheet';
import { useNotificationPrefs } from './useNotificationPrefs';

/**
 * Shown for both times until they are loaded, as the prefs at hand by then need not be the user's.
 */
const UNKNOWN = '--:--';

/** When the user is left alone. */
export function QuietHoursScreen() {
  // Loading and loadFailed are separate: after a failed load, with loading false, the controls are
  // live over whatever prefs holds, and SaveLine offers the reload.
  const { prefs, loading, loadFailed, save, update, retry, reload } = useNotificationPrefs();
  // The sheet is mounted only while this is true, so each opening starts from the prefs of that
  // moment and a draft that was closed is gone.
  const [isPicking, setPicking] = useState(false);
  const { quietOn, quietStart, quietEnd, quietDays, quietFlares, quietHoldFirstLight } = prefs;
  // A skeleton instead of a disabled switch, since a switch would have to show on or off before
  // the answer is known.
  const toggle = (value: boolean, label: string, onChange: (value: boolean) => void) =>
    loading ? <ToggleSkeleton /> : <Toggle {...{ value, label, onChange }} />;
  return (
    <Page>
      <Stack gap={6}>
        <Title lead="Quiet" strong="hours." body="Quiet is what reaches you. Your status stays on the whole time." />
        <SaveLine state={save} loadFailed={loadFailed} onRetry={retry} onReload={() => void reload()} />
      </Stack>
      <Stack gap={16}>
        <HeroBox>
          <View style={styles.head}>
            <Kicker accent>Your quiet hours</Kicker>
            {toggle(quietOn, 'Turn your quiet hours on or off', (value) => update({ quietOn: value }))}
          </View>
          <QuietRange
            from={loading ? UNKNOWN : clockOfMinutes(quietStart)}
            until={loading ? UNKNOWN : clockOfMinutes(quietEnd)}
            disabled={loading}
            onPress={() => setPicking(true)}
          />
          <Weekdays
            days={quietDays}
            disabled={loading}
            onToggle={(day) => update({ quietDays: toggleDay(quietDays, day) })}
          />
          {!loading && quietDays.length === 0 && (
            <Note style={styles.note}>No days picked, so quiet hours never start.</Note>
          )}
          {!loading && !quietOn && <Note style={styles.note}>Off. Everything reaches you at any hour.</Note>}
        </HeroBox>
        <Group>
          <Row
            icon={IconFlame}
            title="Let check-ins through"
            sub="Someone chose to ask, so it still reaches you."
            right={toggle(quietFlares, 'Let check-ins through', (value) => update({ quietFlares: value }))}
          />
          <Row
            icon={IconBell}
            title="Hold my morning reminder"
            sub="Until quiet hours end"
            right={toggle(quietHoldFirstLight, 'Hold my morning reminder until quiet hours end', (value) =>
              update({ quietHoldFirstLight: value }),
            )}
          />
        </Group>
      </Stack>
      {isPicking && (
        <TimeRangeSheet
          start={quietStart}
          end={quietEnd}
          onClose={() => setPicking(false)}
          onSave={(from, until) => {
            // Both ends go in one patch, so the new start is never sent without its end.
            update({ quietStart: from, quietEnd: until });
            setPicking(false);
          }}
        />
      )}
    </Page>
  );
}

const styles = StyleSheet.create({
  head: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
  note: { marginTop: 12 },
});
