/*
 * Runs the screen of a circle's call. LiveGroup waits for both the call and its target, then
 * Running joins the roster with the connected peers and draws the small window, a grid of pictures
 * or a list of voice tiles. In the full view the pictures or the plain ground lie beneath, with
 * the title and the controls in a layer above them. The foot is measured once laid out, and its
 * height then sets where the pictures end. As in any React component, the hooks must run before
 * the return for the window.
 */
import { useEffect, useState } from 'react';
import { ScrollView, StyleSheet, useWindowDimensions, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useAuth } from '@/account/AuthContext';
import { usePersonPhoto } from '@/backend/media/personPhotos';
import { onLaidOut } from '@/design/motion/onLaidOut';
import { useTheme } from '@/design/theme/ThemeContext';
import { space } from '@/design/tokens/sizes';
import { Text } from '@/design/type/Text';
import { screenReader } from '@/platform/keys/screenReader';
import { useStore } from '@/store';
import { useSpokenComers } from '@/ui/useSpokenComers';
import { useCalls } from '../CallContext';
import type { CallTarget } from '../callTarget';
import { CallGround } from '../kit/CallGround';
import { CallPanel } from '../kit/CallPanel';
import { callLayout, hasPicture, type VideoSeat } from '../kit/seats';
import { useAuraAccent } from '../kit/useAuraAccent';
import { useInCallControls } from '../kit/useInCallControls';
import { useOpenCallChat } from '../kit/useOpenCallChat';
import { useSpeakers } from '../kit/useSpeakers';
import { VideoGrid } from '../kit/VideoGrid';
import { useInPictureInPicture } from '../phone/useInPictureInPicture';
import { statusWord } from '../session/callPhase';
import type { CallState } from '../session/callState';
import { SELF } from '../session/media/speakers';
import { callClock, windowFocus } from '../window/windowRules';
import { CallWindowView } from './CallWindowView';
import { CameraNoticeBar, useCameraNotice } from './cameraNotice';
import { groupPeople } from './groupPeople';
import { GroupTile } from './GroupTile';
import { LayoutFade } from './LayoutFade';
import { cameraOf } from './LiveCall';
import { ownPlaces } from './ownPlaces';
import { Settling } from './Settling';
import { useCamera } from './useCamera';

/** A running call of a circle. */
export function LiveGroup() {
  const calls = useCalls();
  const [state, target] = [useStore(calls.state), useStore(calls.target)];
  // Both must exist before Running mounts, and its state, such as who was last shown, goes when
  // either of them does.
  return state && target && <Running state={state} target={target} />;
}

/**
 * Keyed by the answers of `statusWord`; each word it can give needs an entry, or the spoken status
 * loses its beginning.
 */
const CALLING = { connected: 'Connected to', connecting: 'Connecting to', ringing: 'Calling' };

function Running({ state, target }: { state: CallState; target: CallTarget }) {
  const { c } = useTheme();
  const { top, bottom } = useSafeAreaInsets();
  const { fontScale } = useWindowDimensions(); // the title over the pictures grows with it
  const me = useAuth().session?.user.id;
  const calls = useCalls();
  // The roster and the peers are two sources: `groupPeople` below needs both, since a person can
  // be listed without being connected.
  const roster = useStore(calls.roster);
  const camera = useCamera();
  const openChat = useOpenCallChat();
  const { controls, columns, sheets } = useInCallControls({ onCamera: camera.turn, onMessage: openChat(target.id) });
  const aura = useAuraAccent(target.id);
  const { peers, speaking, cameraOn } = state;
  const { colourOf, isSpeaking } = useSpeakers(me, peers, speaking);
  const isInWindow = useInPictureInPicture();
  const cameras = peers.map(cameraOf);
  const [notice, dismiss] = useCameraNotice(cameras);
  const word = statusWord(state.phase, state.role);
  const status = `${CALLING[word]} ${target.name}`;
  useEffect(() => screenReader.announce(status), [status]);
  // For whoever started the call the flag is true from the beginning; for the others it turns true
  // on connecting.
  useSpokenComers(
    peers.map(({ name }) => name),
    word === 'connected' || state.role === 'caller',
  );

  // Height of the foot with its lines and buttons, 0 until the first layout. It changes as a line
  // about a leaver or a camera error comes and goes, and the pictures move with it.
  const [footHeight, setFootHeight] = useState(0);
  const [lastShown, setLastShown] = useState<string | null>(null);
  // Picks the one person the small window has room for, from the peers, who speaks and whom it
  // showed last. `picture` is true just when the camera is on and the stream really has a picture.
  const focused = windowFocus(
    peers.map((peer) => ({ ...peer, picture: peer.cameraOn && hasPicture(peer.stream) })),
    speaking,
    lastShown,
  );
  // Set while drawing, so React draws again at once with the new id. The comparison ends this:
  // once the chosen id equals the stored one, or both are null, nothing is set. It relies on
  // `windowFocus` keeping to its choice when handed that same id as the last one shown.
  if ((focused?.userId ?? null) !== lastShown) setLastShown(focused?.userId ?? null);
  const [photo, myPhoto] = [usePersonPhoto(focused?.userId), usePersonPhoto(me)];

  const lightOf = (userId: string) => ({ speaking: isSpeaking(userId), colour: colourOf(userId) });
  // For somebody without a peer: a null colour means no light at all, not one that is switched
  // off.
  const unlit = { speaking: false, colour: null };
  const own = ownPlaces(state, lightOf(SELF), myPhoto);

  if (isInWindow) {
    // With nobody in focus the tile bears the circle's name, has no stream and stays unlit. `||`
    // also replaces an empty name. The key follows the person, so a change of focus mounts a new
    // tile rather than reusing the old one's view.
    const theirs = {
      key: focused?.userId ?? 'them',
      name: focused?.name || target.name,
      stream: focused?.picture ? focused.stream : null,
      photo,
      ...(focused ? lightOf(focused.userId) : unlit),
      mirror: false,
    };
    return <CallWindowView tiles={[theirs, own.tile]} />;
  }

  // One camera list serves both the layout and the notice, so the two judge by the same facts.
  const layout = callLayout(cameraOn, cameras);
  const { people, count, gone } = groupPeople(roster, peers);
  // Somebody who rings has the bare name as label, and the longer label stands where the picture
  // would be. Keys that begin with "extra-" show their label there too; anybody else without a
  // picture reads "Ann · camera off". A null peer gives no stream, no video and no light. The own
  // seat comes last here, whereas the voice tiles put it first.
  const seats: VideoSeat[] = [
    ...people.map(({ key, name, label, isRinging, peer }) => ({
      key,
      label: isRinging ? name : label,
      absent: isRinging || key.startsWith('extra-') ? label : `${name} · camera off`,
      letter: name,
      tone: 'ink' as const,
      stream: peer?.stream ?? null,
      videoOn: peer !== null && peer.cameraOn && hasPicture(peer.stream),
      mirror: false,
      ...(peer ? lightOf(peer.userId) : unlit),
    })),
    own.seat,
  ];
  // In the video layout the ground stops above the foot: with a bottom inset of 34 and a foot of
  // 200 it ends 34 + 16 + 200 = 250, plus one gap, from the lower edge. By voice it fills the
  // whole screen, as there are no faces to hide. The title's scrim likewise appears just over
  // pictures.
  return (
    <Settling style={styles.screen}>
      <LayoutFade layout={layout}>
        {/* What stands at the foot always does, and would hide names, or whole faces of a large circle. */}
        <View style={[styles.ground, layout === 'video' && { bottom: bottom + 16 + footHeight + space[6] }]}>
          {layout === 'video' ? (
            <VideoGrid seats={seats} top={top + 60 * Math.max(1, fontScale)} />
          ) : (
            <CallGround accent={aura} />
          )}
        </View>
        <View style={[styles.parts, { paddingTop: top + 13, paddingBottom: bottom + 16 }]}>
          <View style={[styles.head, layout === 'video' && { backgroundColor: c.scrim }]}>
            <Text variant="display.2" numberOfLines={1} accessibilityRole="header">
              {target.name}
            </Text>
            <Text variant="micro" tabular style={styles.count}>
              {`${count} on the call · ${callClock(state)}`}
            </Text>
          </View>
          {layout === 'video' ? (
            <View style={styles.space} />
          ) : (
            <ScrollView style={styles.space} contentContainerStyle={styles.tiles}>
              <GroupTile label={own.seat.label} letter="Y" tone="gold" light={lightOf(SELF)} />
              {people.map(({ key, name, label, isRinging, peer }) => (
                <GroupTile
                  key={key}
                  label={label}
                  letter={name}
                  tone="ink"
                  ring={!isRinging && !key.startsWith('extra-')}
                  dim={isRinging}
                  light={peer && lightOf(peer.userId)}
                />
              ))}
            </ScrollView>
          )}
          <View onLayout={onLaidOut(({ height }) => setFootHeight(height))} style={styles.foot}>
            {gone !== '' && <Gone>{gone}</Gone>}
            {camera.error !== null && <Line>{camera.error}</Line>}
            <CallPanel controls={controls} columns={columns} endLabel="Leave call" onEnd={() => calls.end('hung-up')} />
          </View>
        </View>
      </LayoutFade>
      <CameraNoticeBar
        notice={notice}
        mineOn={cameraOn}
        top={top + 64 * Math.max(1, fontScale)}
        seats={layout === 'video' ? seats : []}
        onCamera={() => {
          // Dismissed first, so the notice doesn't linger while the camera starts.
          dismiss();
          void camera.turn(true);
        }}
        onDismiss={dismiss}
      />
      {sheets}
    </Settling>
  );
}

/**
 * A component of its own so that the announcement is bound to the line: it is spoken when the line
 * appears and again when its text changes, and an empty text never gets here.
 */
function Gone({ children }: { children: string }) {
  useEffect(() => screenReader.announce(children), [children]);
  return <Line>{children}</Line>;
}

const Line = ({ children }: { children: string }) => (
  <View style={[styles.line, { backgroundColor: useTheme().c.scrim }]}>
    <Text variant="micro" style={styles.words}>
      {children}
    </Text>
  </View>
);

/**
 * `box-none` on the layers above lets a press on an empty spot through to the pictures beneath,
 * while buttons and other children still take theirs. `ground` is filled on all sides first, so
 * the `bottom` added for video must come after it in the style array.
 */
const styles = StyleSheet.create({
  screen: { flex: 1 },
  ground: { ...StyleSheet.absoluteFill },
  parts: { flex: 1, gap: space[6], paddingHorizontal: space.gutter, pointerEvents: 'box-none' },
  head: { alignSelf: 'flex-start', maxWidth: '100%', paddingHorizontal: 9, paddingVertical: 4, borderRadius: 5 },
  count: { fontSize: 10.5 },
  space: { flex: 1, pointerEvents: 'box-none' },
  tiles: { flexDirection: 'row', flexWrap: 'wrap', gap: space[4] },
  foot: { gap: space[6], pointerEvents: 'box-none' },
  line: { alignSelf: 'center', maxWidth: '100%', paddingHorizontal: 9, paddingVertical: 4, borderRadius: 5 },
  words: { textAlign: 'center' },
});
