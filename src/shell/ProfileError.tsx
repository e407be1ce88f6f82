/*
 * Shows a signed-in user that the profile couldn't be loaded, with the choice to try again or sign
 * out. ProfileError lays the onboarding stage, and Content reads the insets and the auth functions
 * beneath it. A retry goes through useBusy, whose flag changes the pill while it runs.
 */
import { StyleSheet, View } from 'react-native';
import { useAuth } from '@/account/AuthContext';
import { ink } from '@/account/onboarding/inks';
import { ob } from '@/account/onboarding/layout';
import { ObStage, useObInsets } from '@/account/onboarding/ObStage';
import { PrimaryPill, TextLink } from '@/account/onboarding/pills';
import { Foot } from '@/account/onboarding/surfaces';
import { OT } from '@/account/onboarding/texts';
import { useAskedSignOut } from '@/account/useAskedSignOut';
import { Enter } from '@/design/motion/Enter';
import { ElasticScrollView } from '@/design/scroll/ElasticScrollView';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { useBusy } from '@/ui/useBusy';
import { markFirstScreen } from '@/firstScreen';

/** Stands in for the app while the user's profile can't be read. */
export function ProfileError() {
  // Content is a component of its own so that its hooks run inside ObStage: called up here, they
  // would read the contexts around the stage instead.
  return (
    <ObStage dark>
      <Content />
    </ObStage>
  );
}

function Content() {
  const { top } = useObInsets();
  const signOut = useAskedSignOut();
  // Both the label and the working state of the pill follow busy, so they can't disagree.
  const { busy, press } = useBusy(useAuth().refreshProfile);
  return (
    <ElasticScrollView
      onLayout={markFirstScreen}
      showsVerticalScrollIndicator={false}
      style={styles.page}
      contentContainerStyle={[styles.content, { paddingTop: top }]}
    >
      <View accessibilityLiveRegion="polite" style={ob.centre}>
        <Enter>
          <OT size={17} lh={25} center color={ink(useDev2())}>
            You're signed in, but we couldn't load your profile. Nothing changed.
          </OT>
        </Enter>
      </View>
      <View>
        <Foot enter={1}>
          <PrimaryPill label={busy ? 'Trying again…' : 'Try again'} working={busy} onPress={press} />
          <TextLink label="Sign out" onPress={() => void signOut()} />
        </Foot>
      </View>
    </ElasticScrollView>
  );
}

/**
 * flexGrow fills the height when the text is short, and lets the content scroll when it is taller
 * than the page.
 */
const styles = StyleSheet.create({ page: { flex: 1 }, content: { flexGrow: 1 } });
