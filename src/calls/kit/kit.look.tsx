/*
 * Draws the call's panel, video grid and sheets in fixed states, one exported component for each
 * state. Each goes through Screen, which sets the dark stage and the ground behind. What needs a
 * running call stands inside InCall as well, while the grid and the empty panel get their data
 * straight from props. The pictures come from painted canvases, so no camera is needed.
 */
import { type ReactNode, useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { BlurStage } from '@/design/theme/BlurStage';
import { Dev2Scope } from '@/design/theme/Dev2Scope';
import { DarkStage } from '@/design/theme/stages';
import type { Stream } from '@/platform/sound/webrtc.types';
import { type RoomKind } from '@/rooms/room';
import { AddSheet } from './AddSheet';
import { AudioSheet } from './AudioSheet';
import { CallGround } from './CallGround';
import { CallPanel } from './CallPanel';
import { MoreSheet } from './MoreSheet';
import { SpeakingRing } from './SpeakingRing';
import { InCall } from './kit.fake';
import { useInCallControls } from './useInCallControls';
import { useSpeakers } from './useSpeakers';
import type { VideoSeat } from './seats';
import { VideoGrid } from './VideoGrid';
import { Wash } from './Wash';
import { fakePeer } from '../calls.fake';
import type { CallState } from '../session/callState';

const nothing = () => {};

const Screen = ({ ground = <CallGround />, children }: { ground?: ReactNode; children?: ReactNode }) => (
  <DarkStage>
    <Dev2Scope>
      <BlurStage ground={ground}>{children}</BlurStage>
    </Dev2Scope>
  </DarkStage>
);

/** A camera that sees one colour. */
function useStream(colour: string): Stream {
  const [canvas] = useState(() => document.createElement('canvas'));
  // The state initialiser runs once, so the seat keeps the same stream through later renders. The
  // context is made before the capture because some browsers refuse to capture a canvas that has
  // none.
  const [stream] = useState(() => {
    canvas.getContext('2d');
    return canvas.captureStream() as Stream;
  });
  useEffect(() => {
    const context = canvas.getContext('2d');
    // A captured canvas sends a frame when it is painted. Painting the same colour ten times a
    // second keeps frames coming, also for a video element that attaches late.
    const timer = setInterval(() => {
      if (!context) return;
      context.fillStyle = colour;
      context.fillRect(0, 0, canvas.width, canvas.height);
    }, 100);
    return () => clearInterval(timer);
  }, [canvas, colour]);
  return stream;
}

const NAMES = ['You · muted', 'Noor', 'Maximiliana Fernandes da Silva', 'Sam', 'Ada', 'Ben', 'Cleo', 'Dan'];
const TONES = ['sage', 'rose', 'sand', 'ink', 'gold'] as const;

/**
 * The first `shown` of `count` people have a picture, the rest an avatar. With 3 of 4, You, Noor
 * and Maximiliana are seen and Sam, at index 3, is the one who rings.
 */
function Seats({ shown, count = 8 }: { shown: number; count?: number }) {
  const white = useStream('#ffffff');
  const wood = useStream('#5b4636');
  // The id only has to be the same here and in the lookup of the colour below: Noor is "4Noor" in
  // both.
  const people = NAMES.slice(0, count).map((name) => ({ userId: `${name.length}${name}` }));
  // Nobody is passed as speaking, since only the colours are used. Who speaks is set by index
  // instead: 1, 4 and 7, which are Noor, Ada and Dan.
  const { colourOf } = useSpeakers('me', people, []);
  const seats = NAMES.slice(0, count).map((name, index): VideoSeat => ({
    key: name,
    label: name,
    absent: index === 3 ? `${name} · ringing` : `${name} · camera off`,
    letter: name,
    tone: TONES[index % TONES.length] ?? 'sage',
    stream: index % 2 ? wood : white,
    videoOn: index < shown,
    mirror: index === 0,
    speaking: index % 3 === 1,
    colour: colourOf(people[index]?.userId ?? ''),
  }));
  return (
    <Screen>
      <VideoGrid seats={seats} top={64} />
    </Screen>
  );
}

export const NobodyShown = () => <Seats shown={0} count={5} />;
export const OneShown = () => <Seats shown={1} count={3} />;
export const ThreeShown = () => <Seats shown={3} count={4} />;
export const EightShown = () => <Seats shown={8} />;

/**
 * A component of its own, because the hook reads the contexts that InCall provides and so has to
 * run below it. The sheets it returns are not drawn: a press on Add or More opens nothing here.
 */
function Panel({ columns, end }: { columns?: number; end: string }) {
  const { controls, ...set } = useInCallControls({ onCamera: nothing, onMessage: nothing });
  return (
    <View style={styles.foot}>
      <CallPanel controls={controls} columns={columns ?? set.columns} endLabel={end} onEnd={nothing} />
    </View>
  );
}

const controlsOf = (state: Partial<CallState>, kind: RoomKind, end = 'End call', ground?: ReactNode) => (
  <InCall state={state} kind={kind}>
    <Screen ground={ground}>
      <Panel end={end} />
    </Screen>
  </InCall>
);

export const AudioControls = () => controlsOf({ speaker: true }, 'friends');
// These names don't contain the label on the button: Message is spoken as "Open the chat. The call
// goes on".
AudioControls.shortNames = /Open the chat|Switch to the/; // they say what a press does
export const VideoControls = () => controlsOf({ cameraOn: true, muted: true }, 'direct');
/**
 * A group takes its own set of five controls in one row of five columns, whether or not the camera
 * is on.
 */
export const GroupControls = () => controlsOf({ mode: 'group', speaker: true }, 'friends', 'Leave call');
export const ControlsOverWhite = () =>
  controlsOf({ cameraOn: true }, 'friends', 'End call', <View style={styles.white} />);
/**
 * The same empty list that useInCallControls answers when no call runs. Nothing here asks for the
 * call, so there is no InCall around it.
 */
export const NoControls = () => (
  <Screen>
    <View style={styles.foot}>
      <CallPanel controls={[]} endLabel="End call" onEnd={nothing} />
    </View>
  </Screen>
);

export const StillWash = () => (
  <Screen ground={<Wash name="call" style={styles.whole} />}>
    <View style={styles.tile}>
      <SpeakingRing on colour="#6EE7B7" />
    </View>
  </Screen>
);

/**
 * Noor comes before the spread, so a state with its own `peers` replaces her.
 */
const sheetOf = (sheet: ReactNode, state: Partial<CallState> = {}) => (
  <InCall state={{ peers: [fakePeer('Noor')], ...state }} kind="friends">
    <Screen>{sheet}</Screen>
  </InCall>
);

export const More = () => sheetOf(<MoreSheet onAudio={nothing} onClose={nothing} />);
export const MoreBeforeItConnects = () =>
  sheetOf(<MoreSheet onAudio={nothing} onClose={nothing} />, { phase: 'signalling', route: 'bluetooth' });
/**
 * All four routes are offered at once, and the one in use is neither the first nor the last.
 */
export const Audio = () =>
  sheetOf(<AudioSheet onClose={nothing} />, { routes: ['bluetooth', 'wired', 'earpiece', 'speaker'], route: 'wired' });
export const Add = () => sheetOf(<AddSheet plan="upgrade" onClose={nothing} />);

const styles = StyleSheet.create({
  foot: { flex: 1, justifyContent: 'flex-end', padding: 16 },
  white: { flex: 1, backgroundColor: '#ffffff' },
  whole: { flex: 1 },
  tile: { height: 200, margin: 40 },
});
