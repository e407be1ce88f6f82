/*
 * Pauses the user's sharing for a length they pick, with a switch for whether check-ins still come
 * through. The picked key and the light time give one end, and that same end feeds the card, the
 * sentence above the button, the button's label, the call to goDark and the spoken announcement,
 * so what is shown is what is sent. A pause that goes through closes the sheet; a failure leaves
 * it open with a warning.
 */
import { useLocalSearchParams } from 'expo-router';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useMyLetter } from '@/account/useMyLetter';
import { humanError } from '@/backend/client/humanError';
import { useFailure } from '@/backend/client/useFailure';
import { report } from '@/backend/client/report';
import { clock as clockOf } from '@/clock';
import { space } from '@/design/tokens/dev2Scales';
import { screenReader } from '@/platform/keys/screenReader';
import { useBack } from '@/ui/back';
import { Toggle } from '@/ui/dev2/Toggle';
import { useBusy } from '@/ui/useBusy';
import { DARK_FOR, darkKeyFrom, darkUntilFor } from '../beacon/pauseLengths';
import { useLightTime } from '../beacon/useLightTime';
import { useMyPhoto } from '../home/kit/useMyPhoto';
import { useLight } from '../LightContext';
import { MoonCard } from './MoonCard';
import { SheetFoot } from './SheetFoot';
import { SheetSegment } from './SheetSegment';
import { StatusSheet } from './StatusSheet';
import { SwitchCard } from './SwitchCard';

/** Pauses sharing for a while. */
export function DarkSheet() {
  const asked = useLocalSearchParams<{ for?: string; hours?: string }>();
  const { now, goDark } = useLight();
  // The route's parameters count for the first render only. After that the segment alone changes
  // the key, so a later change of the parameters doesn't overrule the user.
  const [key, choose] = useState(() => darkKeyFrom(asked, now()));
  const [lettingCheckIns, letCheckIns] = useState(true);
  const [warning, warn] = useFailure();
  const leave = useBack().go;
  const me = { letter: useMyLetter(), uri: useMyPhoto() };

  const time = new Date(useLightTime());
  // Derived on each render instead of kept in state, so the end moves along with the light time
  // while the sheet stays open.
  const until = darkUntilFor(key, time);
  const clock = clockOf(until.getHours(), until.getMinutes());
  // Compares calendar dates, not hours: an end at 1:30 seen at 23:30 is "tomorrow", though only
  // two hours off. Whatever isn't today counts as tomorrow, so the lengths on offer must not end
  // later than the next day.
  const day = until.toDateString() === time.toDateString() ? 'today' : 'tomorrow';
  const end = day === 'today' ? clock : `${clock} ${day}`;

  const { busy, press } = useBusy(async () => {
    warn(null);
    try {
      // Leaving and announcing wait for this. If it rejects, both are skipped and the sheet stays,
      // with the user's choices intact for another try.
      await goDark(until, lettingCheckIns);
      leave();
      screenReader.announce(`Paused until ${end}`);
    } catch (error) {
      report(error, 'dark.go');
      warn(`You're still sharing. ${humanError(error, "Pausing didn't work. Try again.")}`);
    }
  });
  return (
    <StatusSheet
      top={230}
      title="Pause sharing"
      sub="Check-ins still work. Calls won't ring."
      onClose={leave}
      footer={
        <SheetFoot
          line={`Your circles see "Paused until ${end}". Sharing starts again by itself.`}
          warn={warning}
          label={`Pause until ${end}`}
          busy={busy}
          onPress={press}
          textAction="Keep sharing"
          onText={leave}
        />
      }
    >
      <View style={styles.body}>
        <MoonCard clock={clock} day={day} {...me} />
        <SheetSegment items={DARK_FOR} value={key} onChange={choose} />
        <SwitchCard
          title="Still get check-ins"
          sub="People can ask if you're okay"
          toggle={<Toggle label="Still get check-ins" value={lettingCheckIns} onChange={letCheckIns} />}
        />
      </View>
    </StatusSheet>
  );
}

const styles = StyleSheet.create({ body: { gap: space.g12 } });
