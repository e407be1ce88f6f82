/*
 * Passes the text that the camera reads to a scanner and shows what the scanner's state calls for:
 * the closing line once there is one, else the person found, else the camera. The scanner does the
 * looking up, asking and joining through the calls given to it here, so the views only draw state
 * and hand presses back. Camera access and focus are settled inside the viewer and don't touch the
 * scanner.
 */
import { router, useLocalSearchParams } from 'expo-router';
import { useState } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { PulseRings } from '@/design/motion';
import { useFocused } from '@/design/motion/useAwake';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { radius } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { Camera } from '@/platform/pictures/camera';
import { config } from '@/platform/device/config';
import { useRoomStores } from '@/rooms/RoomsContext';
import { FLOWS } from '@/ui/flows/flows';
import { useFinishFlow } from '@/ui/flows/useFinishFlow';
import { useStore } from '@/store';
import { EmphasisCard } from '@/ui/people/cards';
import { SentMark } from '@/ui/people/marks';
import { PButton } from '@/ui/people/PButton';
import { PeoplePage } from '@/ui/people/PeoplePage';
import { pgap } from '@/ui/people/pgap';
import { ScanFrame } from '@/ui/people/ScanFrame';
import { peekCode, requestConnection } from '@/rooms/people/connections';
import { FoundCard } from './FoundCard';
import { createScanner } from './scanner';
import { useAccess } from '@/ui/useAccess';

/** Reads the code that another phone shows. */
export function ScanPage() {
  const { couple } = useLocalSearchParams<{ couple?: string }>();
  // Carries the mark along only when it is exactly 1. Any other value, or none, gives an empty
  // object, which adds nothing to the params it is spread into.
  const forCouple = couple === '1' ? { couple } : {};
  const { refresh } = useRoomStores();
  // Made once for as long as the page is mounted, because a new scanner on each render would lose
  // what was found. It keeps the refresh and the params of the first render.
  const [scanner] = useState(() =>
    createScanner(config.siteOrigin, {
      peek: peekCode,
      request: requestConnection,
      refreshRooms: refresh,
      // Replaces this page, so going back from the join page doesn't land on the camera again.
      join: (code) => router.replace({ pathname: '/join', params: { code, ...forCouple } }),
    }),
  );
  const { found, done, error, asking } = useStore(scanner.state);
  // Comes before the check of found, so the closing line shows whether or not a person is still
  // held in the state.
  if (done !== null) return <Done line={done} />;
  if (found) return <FoundCard {...found} error={error} asking={asking} onAsk={scanner.ask} onDrop={scanner.drop} />;
  return (
    <Viewer
      error={error}
      onCode={(text) => void scanner.seen(text)}
      // Whoever came from there goes back, and finds it only once.
      onType={() => router.dismissTo(couple === '1' ? { pathname: '/join', params: forCouple } : '/people')}
    />
  );
}

/**
 * A component of its own, so that its hook runs only once there is a line to show. Called after
 * the early returns of the page, it would break the rule that hooks run in the same order on each
 * render.
 */
function Done({ line }: { line: string }) {
  const finish = useFinishFlow();
  return (
    <PeoplePage
      centre
      title="Scan a code"
      foot={<PButton label="Done" onPress={() => finish(null, FLOWS.addPerson)} />}
    >
      <EmphasisCard>
        <SentMark />
        <DText aria-live="polite" style={[styles.centred, styles.done]}>
          {line}
        </DText>
      </EmphasisCard>
    </PeoplePage>
  );
}

/** Leaves a short phone the room for what is said under the frame. */
const AROUND_FRAME = 230;

type ViewerProps = { error: string | null; onCode: (text: string) => void; onType: () => void };

/**
 * The camera is mounted only with access granted and the page in focus, so losing either one
 * unmounts it. Until access is known, the text already asks to point the camera, and no button to
 * allow it shows.
 */
function Viewer({ error, onCode, onType }: ViewerProps) {
  const { warning, faint } = useDev2();
  const { access, ask } = useAccess('camera');
  const isFocused = useFocused(); // a call may need the camera
  const { height } = useWindowDimensions();
  // The button to allow the camera needs a known refusal that may still be asked about. Typing a
  // code is offered in every case, so nobody is stuck here without a camera.
  const foot = (
    <>
      {access && !access.granted && access.mayAsk && <PButton label="Allow camera" onPress={() => void ask()} />}
      <PButton kind="link" label="Enter a code instead" onPress={onType} />
    </>
  );
  // The frame gives way to the lines below it: in a window 640 high it gets at most 640 - 230 =
  // 410. The lower line shows the scanner's error in the warning colour, or the standing note when
  // there is none.
  return (
    <PeoplePage title="Scan a code" foot={foot}>
      <View style={[styles.frame, { maxHeight: height - AROUND_FRAME }]}>
        <ScanFrame>
          {access?.granted && isFocused && (
            <>
              <Camera facing="back" onCode={onCode} style={StyleSheet.absoluteFill} />
              <View style={styles.rings}>
                <PulseRings />
              </View>
            </>
          )}
        </ScanFrame>
      </View>
      <View style={styles.lines}>
        <DText s="body.sm" style={styles.centred}>
          {!access || access.granted
            ? 'Point your camera at their code.'
            : access.mayAsk
              ? 'Velmora needs your camera to scan a code.'
              : 'Camera access for Velmora is off in your phone’s settings.'}
        </DText>
        <DText s="small" color={error === null ? faint : warning} aria-live="polite" style={styles.centred}>
          {error ?? 'Only Velmora codes are read. Nothing is sent until you tap.'}
        </DText>
      </View>
    </PeoplePage>
  );
}

const styles = StyleSheet.create({
  frame: { justifyContent: 'center', borderRadius: radius.lg, overflow: 'hidden' },
  rings: { ...StyleSheet.absoluteFill, alignItems: 'center', justifyContent: 'center', pointerEvents: 'none' },
  lines: { marginTop: pgap.card, gap: pgap.note },
  centred: { textAlign: 'center' },
  done: { marginTop: pgap.card },
});
