/*
 * Runs the screen of a call between two, from ringing to connected. LiveCall waits until the store
 * has both the call and its target, then Running derives names, lights, cameras and the two seats
 * anew at each drawing. From these it shows one of three views: the small window, the audio layout
 * or the video layout. All hooks of Running stand before the early return for the window, since
 * React needs them in the same order each time.
 */
import { useEffect, useState } from 'react';
import { Pressable, StyleSheet, useWindowDimensions } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useAuth } from '@/account/AuthContext';
import { usePersonPhoto } from '@/backend/media/personPhotos';
import { screenReader } from '@/platform/keys/screenReader';
import { useStore } from '@/store';
import { useCalls } from '../CallContext';
import type { CallTarget } from '../callTarget';
import { CallPanel } from '../kit/CallPanel';
import { callLayout, hasPicture, type PeerCamera, type VideoSeat } from '../kit/seats';
import { useAuraAccent } from '../kit/useAuraAccent';
import { useInCallControls } from '../kit/useInCallControls';
import { useOpenCallChat } from '../kit/useOpenCallChat';
import { useSpeakers } from '../kit/useSpeakers';
import { VideoGrid } from '../kit/VideoGrid';
import { useInPictureInPicture } from '../phone/useInPictureInPicture';
import { statusWord } from '../session/callPhase';
import type { CallPeer, CallState } from '../session/callState';
import { SELF } from '../session/media/speakers';
import { callClock } from '../window/windowRules';
import { AudioLayout } from './AudioLayout';
import { CallWindowView } from './CallWindowView';
import { CameraNoticeBar, useCameraNotice } from './cameraNotice';
import { LayoutFade } from './LayoutFade';
import { ownPlaces } from './ownPlaces';
import { Settling } from './Settling';
import { useCamera } from './useCamera';
import { VideoLayout } from './VideoLayout';

/** A running call between two. */
export function LiveCall() {
  const calls = useCalls();
  const [state, target] = [useStore(calls.state), useStore(calls.target)];
  // Running takes both as present. When either goes it unmounts, so hidden controls and swapped
  // seats don't carry over to a later call.
  return state && target && <Running state={state} target={target} />;
}

/**
 * LiveGroup uses this too. It reduces a peer to what the choice of layout and the camera notice
 * need: the stream shrinks to whether it has a picture, and a missing `sharing` counts as false.
 */
export const cameraOf = ({ device, name, cameraOn, sharing = false, connected, stream }: CallPeer): PeerCamera => ({
  device,
  name,
  cameraOn,
  sharing,
  picture: hasPicture(stream),
  connected,
});

function Running({ state, target }: { state: CallState; target: CallTarget }) {
  const { top, bottom } = useSafeAreaInsets();
  const { fontScale } = useWindowDimensions(); // the title over the pictures grows with it
  const me = useAuth().session?.user.id;
  const { end } = useCalls();
  const camera = useCamera();
  const openChat = useOpenCallChat();
  const { controls, columns, sheets } = useInCallControls({ onCamera: camera.turn, onMessage: openChat(target.id) });
  const aura = useAuraAccent(target.id);
  const { colourOf, isSpeaking } = useSpeakers(me, state.peers, state.speaking);
  const [areShown, setShown] = useState(true);
  // Stays 0 until CallPanel reports its height; the video grid needs it to keep clear of the
  // panel.
  const [panelHeight, setPanelHeight] = useState(0);
  const [isSwapped, setSwapped] = useState(false);
  // Before anybody is among the peers, the photo is looked up by the target's `toUser` instead.
  const [photo, myPhoto] = [usePersonPhoto(state.peers[0]?.userId ?? target.toUser), usePersonPhoto(me)];
  const isInWindow = useInPictureInPicture();

  const { peers, remote, cameraOn, phase, role } = state;
  const { name } = target;
  const word = statusWord(phase, role);
  // The target's name wins over the one the peer brings. `||` rather than `??` lets an empty name
  // fall back as well.
  const cameras = peers.map((peer) => ({ ...cameraOf(peer), name: name || peer.name }));
  const [notice, dismiss] = useCameraNotice(cameras);
  const status = statusOf(state, name);
  // Tied to the words, not to the state, so a change of state that leaves the sentence as it was
  // isn't read out again.
  useEffect(() => screenReader.announce(status), [status]);

  // Without a user id nobody speaks and the colour is null, so the views draw no light. The id is
  // missing as long as there is no peer.
  const lightOf = (userId: string | undefined) => ({
    speaking: userId !== undefined && isSpeaking(userId),
    colour: userId === undefined ? null : colourOf(userId),
  });
  const own = ownPlaces(state, lightOf(SELF), myPhoto);
  const [first] = peers;

  if (isInWindow) {
    // A remote stream alone isn't enough: with the camera off, or no picture in the stream, null
    // makes the window show the photo.
    const theirs = first?.cameraOn && hasPicture(remote) ? remote : null;
    return (
      <CallWindowView
        tiles={[{ key: 'them', name, stream: theirs, photo, ...lightOf(first?.userId), mirror: false }, own.tile]}
      />
    );
  }

  const layout = callLayout(cameraOn, cameras);
  // A camera error comes before the note on ringing, as there is room for one of them.
  const note = camera.error ?? (word === 'ringing' ? 'No answer yet.' : null);
  const clock = callClock(state);
  const panel = (
    <CallPanel
      controls={controls}
      columns={columns}
      endLabel="End call"
      onEnd={() => end('hung-up')}
      onHeight={setPanelHeight}
    />
  );
  // Prefers a peer that has a stream, since the first of the list may have none. Its camera and
  // light then go with the remote picture.
  const shown = peers.find(({ stream }) => stream) ?? first;
  // `absent` tells why there is no picture: "Ann · ringing" before a remote stream exists, "Ann ·
  // camera off" after. With no peer the camera counts as on, but `videoOn` still needs a picture
  // in `remote`. The order matters, for a swap just reverses the two.
  const seats: VideoSeat[] = [
    {
      key: 'them',
      label: name,
      absent: remote ? `${name} · camera off` : `${name} · ${word}`,
      letter: name,
      tone: 'ink',
      stream: remote,
      videoOn: hasPicture(remote) && (shown?.cameraOn ?? true),
      mirror: false,
      ...lightOf(shown?.userId),
    },
    own.seat,
  ];
  // The grid's insets follow what lies over it. A font scale of 1.5 makes the top 64 × 1.5 = 96
  // plus the inset, while 0.85 still gives 64. With a bottom inset of 34 and a panel of 180, 34 +
  // 16 + 180 = 230 is covered; hiding the controls makes that 0.
  return (
    <Settling style={styles.screen}>
      <LayoutFade layout={layout}>
        {layout === 'audio' ? (
          <AudioLayout
            kicker="Audio call"
            {...{ name, clock, note, panel, aura }}
            speaking={lightOf(first?.userId).speaking}
            ringColour={lightOf(first?.userId).colour}
          />
        ) : (
          <VideoLayout
            {...{ name, clock, note, aura }}
            good={remote !== null}
            stage={
              <Pressable
                accessibilityRole="button"
                accessibilityLabel="Show or hide the call controls"
                aria-expanded={areShown}
                onPress={() => setShown(!areShown)}
                style={styles.screen}
              >
                <VideoGrid
                  seats={isSwapped ? [...seats].reverse() : seats}
                  top={top + 64 * Math.max(1, fontScale)}
                  covered={areShown ? bottom + 16 + panelHeight : 0}
                />
              </Pressable>
            }
            showSwap={seats.every(({ videoOn }) => videoOn)}
            onSwap={() => setSwapped(!isSwapped)}
            panel={areShown && panel}
          />
        )}
      </LayoutFade>
      <CameraNoticeBar
        notice={notice}
        mineOn={cameraOn}
        top={top + (layout === 'video' ? 64 : 46)}
        seats={layout === 'video' ? seats : []}
        onCamera={() => {
          // The notice goes at once, without waiting for the camera. A failure shows through
          // `camera.error`.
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
 * Words for the screen reader. `reconnecting` counts only in the connected phase, and whatever is
 * neither connected nor connecting reads as "Calling Ann".
 */
function statusOf({ phase, role, reconnecting }: CallState, name: string): string {
  const word = statusWord(phase, role);
  if (word === 'connected') return `${reconnecting ? 'Reconnecting' : 'Connected'} to ${name}`;
  return word === 'connecting' ? `Connecting to ${name}` : `Calling ${name}`;
}

const styles = StyleSheet.create({ screen: { flex: 1 } });
