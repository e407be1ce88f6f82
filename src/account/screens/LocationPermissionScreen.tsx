/*
 * Lets the user choose between two ways of asking for the location, then opens the page with the
 * other permissions. The choice is only a key into asks; the phone is asked when Continue is
 * pressed. Continue waits for the request and then moves on, also when it failed, while "Not now"
 * moves on without asking. Both lead to the same page through goOn.
 */
import { useRouter } from 'expo-router';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { reported } from '@/backend/client/report';
import { Enter } from '@/design/motion';
import { permissions } from '@/platform/device/permissions';
import { askLocation } from '@/platform/device/permissionGrants';
import { useBusy } from '@/ui/useBusy';
import {
  Foot,
  IconTile,
  ob,
  ObBody,
  ObGlass,
  ObHeadline,
  PinPromise,
  PrimaryPill,
  RadioRow,
  TextLink,
  TileGlyph,
} from '../onboarding';
import { PermissionPage } from './PermissionPage';

/**
 * One request for each radio row. The keys are the values that choice can take, so a new row needs
 * an entry here first.
 */
const asks = {
  always: askLocation,
  // Asks for "location" alone, where the other choice goes through askLocation.
  while: () => permissions.ask('location'),
};

/** Asks for the user's place. It goes on whatever they answer. */
export function LocationPermissionScreen() {
  const router = useRouter();
  // The first row is selected from the start, so Continue has a request to make even if nobody
  // touches the rows.
  const [choice, setChoice] = useState<keyof typeof asks>('always');
  const goOn = () => router.push('/permissions/grants');
  // While the request is open, busy shows on Continue and disables "Not now". Otherwise a press
  // there would push the next page, and the end of the request would push it again.
  const { busy, press } = useBusy(async () => {
    // The catch stands before goOn so that a request that fails is reported and the user still
    // gets on. Without it the rejection would skip the navigation and leave them here.
    await asks[choice]().catch(reported('location.ask'));
    goOn();
  });
  return (
    <PermissionPage>
      <Enter style={ob.headTall}>
        <IconTile>
          <TileGlyph kind="pin" />
        </IconTile>
        <View style={ob.afterWords}>
          <ObHeadline lead="Keep your status" tail="up to date." />
          <ObBody>Android will ask if Velmora can use your location all the time or only while open.</ObBody>
        </View>
      </Enter>
      <Enter index={1} style={ob.glassWrapTight}>
        <ObGlass padding={0}>
          <View role="radiogroup" accessibilityLabel="When to share your place">
            <RadioRow
              selected={choice === 'always'}
              title="All the time"
              note="Recommended. Your place stays current, rounded to your neighbourhood."
              onPress={() => setChoice('always')}
            />
            <RadioRow
              selected={choice === 'while'}
              title="Only while open"
              note="Your place stops updating when you put your phone down."
              onPress={() => setChoice('while')}
              rule
            />
          </View>
        </ObGlass>
        <View style={styles.promise}>
          <PinPromise>
            Your exact location only goes to circles you turn it on for. You can change this in Settings.
          </PinPromise>
        </View>
      </Enter>
      <Foot enter={2}>
        <PrimaryPill label="Continue" arrow working={busy} onPress={press} />
        <TextLink
          label="Not now"
          accessibilityLabel="Not now, I'll share my place later"
          disabled={busy}
          onPress={goOn}
        />
      </Foot>
    </PermissionPage>
  );
}

const styles = StyleSheet.create({ promise: { paddingHorizontal: 8 } });
