/*
 * Shows what the phone has to allow, one row for each permission, plus a separate row that asks
 * Android to let the app stay awake. useGrants supplies the present answers and an ask function,
 * and a press passes it the request that belongs to that row. The stay-awake request goes round
 * useGrants, so its row shows no state. No answer holds anybody here: the button at the foot reads
 * none of the grants.
 */
import { useRouter } from 'expo-router';
import { View } from 'react-native';
import { Enter } from '@/design/motion';
import { askCamera, askLocation, askMic, askNotifications } from '@/platform/device/permissionGrants';
import { askToStayAwake } from '@/backend/push/stayAwake';
import { startOver } from '../journey';
import { useJourney } from '../JourneyContext';
import { FixWords, Foot, ob, ObBody, ObGlass, ObHeadline, PrimaryPill, SmallPill } from '../onboarding';
import { Grant, LocationGrant } from './Grant';
import { PermissionPage } from './PermissionPage';
import { useGrants } from './useGrants';

/** Lists what the phone has to allow: the last step of a new person, and opened from the settings later. */
export function GrantsScreen() {
  const router = useRouter();
  const { advance } = useJourney();
  // Can be empty, which is why most rows write "grants && grants.mic": they then pass on the empty
  // value instead of reading a field of it.
  const { grants, ask } = useGrants();
  function goHome() {
    // The step is marked done before the navigation starts. This happens on every press, even if
    // each permission was refused.
    advance('permissions-done');
    startOver(router, '/sky');
  }
  return (
    <PermissionPage>
      <Enter style={ob.headTall}>
        <ObHeadline lead="A few" tail="permissions." />
        <ObBody alpha={0.6}>Each one unlocks one thing. None of them blocks the app.</ObBody>
      </Enter>
      <Enter index={1} style={ob.glassWrapTight}>
        <ObGlass padding={{ v: 4, h: 16 }}>
          <LocationGrant grants={grants} onAsk={() => void ask(askLocation)} />
          <Grant kind="mic" state={grants && grants.mic} onAsk={() => void ask(askMic)} />
          <Grant kind="camera" state={grants && grants.camera} onAsk={() => void ask(askCamera)} />
          <Grant
            kind="notifications"
            state={grants && grants.notifications}
            onAsk={() => void ask(askNotifications)}
            last
          />
        </ObGlass>
        <ObGlass padding={{ v: 14, h: 16 }}>
          <View style={ob.fixRow}>
            <FixWords title="Keep calls ringing" note="Android may put Velmora to sleep to save battery." />
            <SmallPill
              label="Fix"
              outline
              accessibilityLabel="Fix: keep Velmora awake so calls ring"
              onPress={() => void askToStayAwake()}
            />
          </View>
        </ObGlass>
      </Enter>
      <Foot enter={2}>
        <PrimaryPill label="Go to Home" arrow onPress={goHome} />
      </Foot>
    </PermissionPage>
  );
}
