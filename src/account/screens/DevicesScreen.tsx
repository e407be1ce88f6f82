/*
 * Shows the phones signed in to the account and signs out one of them or all the others. A device
 * list made for this screen holds the state and makes the calls; the screen draws from its store,
 * has it read while focused and signed in, and passes confirmed presses on to it. `Phones` splits
 * the sessions into this phone and the rest, and asks before anything is ended. The shared
 * `ending` value decides which button shows progress and which ones are disabled meanwhile.
 */
import { useFocusEffect } from 'expo-router';
import { type ReactNode, useCallback, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { eachTimeOnline } from '@/backend/client/online';
import { Shimmer } from '@/design/motion/Shimmer';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { useTick } from '@/design/theme/useTick';
import { radius } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { dialogs } from '@/platform/screen/dialogs';
import { useStore } from '@/store';
import { BigButton } from '@/ui/dev2/settings/BigButton';
import { destroyInk } from '@/ui/dev2/settings/dev2You';
import { IconDevice } from '@/ui/dev2/settings/icons';
import { Page } from '@/ui/dev2/settings/Page';
import { Pill, Pills } from '@/ui/dev2/settings/Pill';
import { Row } from '@/ui/dev2/settings/Row';
import { Gap, Stack } from '@/ui/dev2/settings/spacing';
import { Group } from '@/ui/dev2/settings/surfaces';
import { Note, Said, SectionTitle, Title } from '@/ui/dev2/settings/texts';
import { useAuth } from '../AuthContext';
import { ALL_OTHERS, createDeviceList, type DeviceCalls } from '../deviceList';
import { endOtherSessions, endSession, myDevices } from '../devices';
import { activeLine, buildLine, deviceA11y, deviceTitle, type DeviceSession } from '../deviceSession';

/**
 * Handed to the list from outside, so the list can also be built on other calls of the same shape.
 */
const BACKEND: DeviceCalls = { myDevices, endSession, endOtherSessions };

/** The phones that are signed in to the user's account. */
export function DevicesScreen() {
  const { status } = useAuth();
  // Made in the state's initialiser so that the same list lasts while the screen is mounted. A new
  // one at each render would lose what was read and set off the focus effect again.
  const [list] = useState(() => createDeviceList(BACKEND));
  // The loading shapes show only while there are neither devices nor an error. An error does not
  // hide devices that are already there: both are drawn.
  const { devices, listError, ending, outcome } = useStore(list.state);
  useFocusEffect(
    useCallback(() => {
      // Nothing is read before the account is ready. What `eachTimeOnline` returns becomes the
      // effect's cleanup, which runs when the screen loses focus or `status` changes.
      if (status === 'ready') return eachTimeOnline(list.read);
    }, [list, status]),
  );
  return (
    <Page>
      <Title strong="Devices." body="Every phone signed in to your account. Sign out any you don't know." />
      {listError && (
        <Stack style={styles.error}>
          <Said error>{listError}</Said>
          <Pills>
            <Pill label="Try again" kind="ac" onPress={() => void list.read()} />
          </Pills>
        </Stack>
      )}
      {!devices && !listError && <Loading />}
      {devices && (
        <Phones
          devices={devices}
          ending={ending}
          onSignOut={(device) => void list.signOut(device)}
          onSignOutOthers={() => void list.signOutOthers()}
        />
      )}
      <Gap h={20} />
      <Stack>
        <Said>{outcome}</Said>
        <Note>A phone you sign out stops getting notifications at once. The list never shows where a phone is.</Note>
      </Stack>
    </Page>
  );
}

/**
 * One accessible element stands for both shapes, so a screen reader announces a single progress
 * bar with a label.
 */
function Loading() {
  return (
    <View accessible accessibilityRole="progressbar" accessibilityLabel="Loading your phones" style={styles.loading}>
      <Stack>
        <Shimmer height={78} radius={radius.lg} />
        <Shimmer height={78} radius={radius.lg} />
      </Stack>
    </View>
  );
}

type PhonesProps = {
  devices: readonly DeviceSession[];
  /**
   * The id of the session being ended, `ALL_OTHERS` when all the others are, or null. With "s2"
   * here, the row of s2 reads "Signing out", every row's button is disabled, and so is the big
   * one.
   */
  ending: string | null;
  onSignOut: (device: DeviceSession) => void;
  onSignOutOthers: () => void;
};

function Phones({ devices, ending, onSignOut, onSignOutOthers }: PhonesProps) {
  // One moment for all rows, so that the lines drawn and the labels spoken are reckoned from the
  // same time.
  const now = new Date(useTick());
  // Undefined when no session is marked as current. A note then takes the place of the row, and
  // the other phones are still listed.
  const here = devices.find(({ isCurrent }) => isCurrent);
  const others = devices.filter(({ isCurrent }) => !isCurrent);

  // Runs `signOut` only after a yes; any other answer leaves everything as it was. It does not
  // wait for the sign-out, whose progress comes back through `ending`.
  async function ask(title: string, message: string, signOut: () => void) {
    if (await dialogs.confirm({ title, message, action: 'Sign out', destructive: true })) signOut();
  }
  // The device is held from the press on, so a yes ends the session that the question named, even
  // if the list was read again while the dialog was open.
  const askAbout = (device: DeviceSession) =>
    ask(`Sign out ${deviceTitle(device)}?`, 'That phone will need to sign in again. What you wrote stays.', () =>
      onSignOut(device),
    );
  // Goes out as one request for all the others, not one for each row. Meanwhile the rows keep
  // their "Sign out" label but are disabled, and only the big button shows progress.
  const askAboutOthers = () =>
    ask('Sign out all other phones?', 'Every phone but this one will need to sign in again.', onSignOutOthers);

  // This phone's row is hidden from screen readers because the view around it already speaks the
  // same device as one label. The other rows stay readable, since each holds a button, and that
  // button's label names its phone.
  return (
    <>
      <SectionTitle>This phone</SectionTitle>
      <Gap h={12} />
      {here ? (
        <Group>
          <View accessible role="group" accessibilityLabel={deviceA11y(here, now)}>
            <View aria-hidden>
              <Phone device={here} now={now} />
            </View>
          </View>
        </Group>
      ) : (
        <Note>This phone's sign-in is not in the list yet. It appears after the app next opens.</Note>
      )}
      <SectionTitle>Other phones</SectionTitle>
      <Gap h={12} />
      {others.length === 0 ? (
        <Note>You're not signed in anywhere else.</Note>
      ) : (
        <Stack gap={16}>
          <Group>
            {others.map((device) => (
              <Phone
                key={device.sessionId}
                device={device}
                now={now}
                right={
                  <Pill
                    label={ending === device.sessionId ? 'Signing out' : 'Sign out'}
                    kind="destroy"
                    disabled={ending !== null}
                    accessibilityLabel={`${deviceA11y(device, now)}. Sign out`}
                    onPress={() => void askAbout(device)}
                  />
                }
              />
            ))}
          </Group>
          <BigButton
            label={ending === ALL_OTHERS ? 'Signing out' : 'Sign out all other phones'}
            kind="danger"
            busy={ending === ALL_OTHERS}
            disabled={ending !== null && ending !== ALL_OTHERS}
            onPress={() => void askAboutOthers()}
          />
        </Stack>
      )}
    </>
  );
}

/**
 * `right` is left out for this phone, which therefore offers no way to sign itself out here.
 */
type PhoneProps = { device: DeviceSession; now: Date; right?: ReactNode };

/**
 * Draws one session for both sections; `isCurrent` changes only the tone of the icon and the
 * colour of the activity line.
 */
function Phone({ device, now, right }: PhoneProps) {
  const palette = useDev2();
  // When this comes back empty its line is left out, so no gap stays above the activity line.
  const build = buildLine(device);
  return (
    <Row
      icon={IconDevice}
      iconTone={device.isCurrent ? 'wash' : 'plain'}
      iconSize={36}
      iconInk={destroyInk(palette)}
      title={deviceTitle(device)}
      right={right}
      extra={
        <>
          {build && (
            <DText s="small" tabular color={palette.muted} style={styles.line}>
              {build}
            </DText>
          )}
          <DText s="small" color={device.isCurrent ? palette.accent.text : palette.faint} style={styles.line}>
            {activeLine(device, now)}
          </DText>
        </>
      }
    />
  );
}

const styles = StyleSheet.create({
  error: { marginTop: 20 },
  loading: { marginTop: 28 },
  line: { marginTop: 2 },
});
