/*
 * Plays the native side of an app's calls: the sound, the service that keeps the microphone, and
 * WebRTC. The three write what happens into the shared `Device`, where it can be read afterwards:
 * the route of the sound, the ringing, the tracks that are on. What the app has to hear without
 * asking goes out through `tell`. No sound or picture flows; descriptions are fixed texts, and a
 * connection is a matter of counting them.
 */
import type { Device } from './device';
import { javaModule } from './java';

const JAVA = 'android/src/main/java/com';

type Tell = (event: string, body: unknown) => void;

/** The phone's sound during a call. It goes where it is told to. Headsets are looked for only as it is taken. */
export function inCallManager(device: Device, tell: Tell) {
  const { call, permission } = device;
  // Empty until `start`, so a route chosen before that changes nothing.
  let present: string[] = [];
  const status = () => ({ availableAudioDeviceList: JSON.stringify(present), selectedAudioDevice: call.sound });
  // A route that isn't there is passed over, and the answer is the state as it stands. Without a
  // headset, choosing 'BLUETOOTH' leaves the sound at 'EARPIECE'.
  function select(route: string) {
    if (present.includes(route)) call.sound = route;
    return status();
  }
  return javaModule(`react-native-incall-manager/${JAVA}/zxcpoiu/incallmanager/InCallManagerModule.java`, {
    start() {
      // Takes both a headset and the permission; one that was never asked for reads 'undetermined'
      // and finds nothing.
      const finds = call.hasHeadset && permission('android.permission.BLUETOOTH_CONNECT') === 'granted';
      present = ['SPEAKER_PHONE', ...(finds ? ['BLUETOOTH'] : []), 'EARPIECE'];
      call.sound = 'EARPIECE';
      tell('onAudioDeviceChanged', status());
    },
    stop: () => void (call.sound = null),
    setForceSpeakerphoneOn: (flag: number) => void select(flag === 1 ? 'SPEAKER_PHONE' : 'EARPIECE'),
    chooseAudioRoute: select,
    startRingtoneWithVibration: (_sound: string, seconds: number, vibration: number[] | null) =>
      void (device.ring = { seconds, vibration }),
    stopRingtone: () => void (device.ring = null),
  });
}

/** The service that keeps the microphone open behind other apps. */
export const notifyKit = ({ call }: Device) => ({
  addListener: () => {},
  createChannel: async () => {},
  // A notification without the flag counts as false, because `undefined === true` is false.
  displayNotification: async ({ android }: { android: { asForegroundService?: boolean } }) =>
    void (call.isKept = android.asForegroundService === true),
  stopForegroundService: async () => void (call.isKept = false),
});

type Description = { type: string; sdp: string };

/** WebRTC with a camera and a microphone that are always there. Two sides are connected once each has the other's description. */
export function webRtc({ call }: Device, tell: Tell) {
  // One count for all kinds keeps every id unique: 'audio 1', 'video 2', 'stream 3'. The kind must
  // stay in front, since `peerConnectionAddTrack` reads it back from the part before the space.
  let count = 0;
  const idOf = (what: string) => `${what} ${++count}`;
  const trackOf = (kind: string, remote = false) => ({
    id: idOf(kind),
    kind,
    remote,
    enabled: true,
    readyState: 'live',
    peerConnectionId: -1,
    settings: { facingMode: 'user', deviceId: '1' },
  });
  const rtpParameters = {
    transactionId: '',
    encodings: [{ active: true }],
    codecs: [],
    headerExtensions: [],
    rtcp: {},
  };
  const transceiverOf = (peerConnectionId: number, kind: string) => {
    const transceiver = {
      id: idOf('transceiver'),
      peerConnectionId,
      isStopped: false,
      direction: 'sendrecv',
      sender: { id: idOf('sender'), peerConnectionId, rtpParameters },
      receiver: { id: idOf('receiver'), peerConnectionId, rtpParameters, track: trackOf(kind, true) },
    };
    // The count has gone up by the four ids made above, so a later transceiver always gets a
    // higher order. From 3 they are 4 to 7, and the order is 7.
    return { transceiverOrder: count, transceiver, sender: transceiver.sender };
  };
  const described = (sdpInfo: Description) => ({ sdpInfo, newTransceivers: [], transceiversInfo: [] });
  const held = new Map<number, Set<string>>();
  // Tells the new state and notes whose description it was. A local offer gives
  // 'have-local-offer'; the remote answer then gives 'stable' and, as the second side,
  // 'connected'. A set holds each side once, so two offers from one side don't connect.
  function hold(pcId: number, side: string, description: Description) {
    const sides = (held.get(pcId) ?? new Set()).add(side);
    held.set(pcId, sides);
    const signalingState = description.type === 'answer' ? 'stable' : `have-${side}-offer`;
    tell('peerConnectionSignalingStateChanged', { pcId, signalingState });
    if (sides.size === 2) tell('peerConnectionStateChanged', { pcId, connectionState: 'connected' });
    return described(description);
  }
  return javaModule(`react-native-webrtc/${JAVA}/oney/WebRTCModule/WebRTCModule.java`, {
    peerConnectionInit: () => true,
    peerConnectionAddTrack: (peer: number, track: string) => transceiverOf(peer, track.split(' ')[0] ?? ''),
    peerConnectionAddTransceiver: (peer: number, { type }: { type: string }) => transceiverOf(peer, type),
    peerConnectionCreateOffer: () => described({ type: 'offer', sdp: 'v=0' }),
    peerConnectionCreateAnswer: () => described({ type: 'answer', sdp: 'v=0' }),
    peerConnectionSetLocalDescription: (peer: number, description: Description) => hold(peer, 'local', description),
    peerConnectionSetRemoteDescription: (peer: number, description: Description) => hold(peer, 'remote', description),
    peerConnectionClose: (pcId: number) =>
      tell('peerConnectionSignalingStateChanged', { pcId, signalingState: 'closed' }),
    peerConnectionAddICECandidate: () => ({ type: 'offer', sdp: 'v=0' }),
    peerConnectionGetStats: () => '[]',
    senderGetStats: () => '[]',
    receiverGetStats: () => '[]',
    senderSetParameters: (_peer: number, _sender: string, parameters: object) => parameters,
    getUserMedia(wish: object, answer: (stream: string, tracks: object[]) => void) {
      // Keeps the kinds that are asked for: `{ audio: true, video: false }` gives only 'audio'.
      const kinds = Object.entries(wish).flatMap(([kind, isWanted]) => (isWanted ? kind : []));
      const tracks = kinds.map((kind) => trackOf(kind));
      for (const { id } of tracks) call.tracks.add(id);
      answer(idOf('stream'), tracks);
    },
    mediaStreamTrackSetEnabled(peer: number, id: string, isOn: boolean) {
      // Tracks made here carry -1 as their peer. With another number the call is about a track of
      // a connection, which says nothing about this phone's microphone or camera.
      if (peer !== -1) return;
      if (isOn) call.tracks.add(id);
      else call.tracks.delete(id);
    },
    mediaStreamTrackRelease: (id: string) => void call.tracks.delete(id),
    // The screen's track is not entered in `call.tracks`, unlike those from `getUserMedia`.
    getDisplayMedia: () => ({ streamId: idOf('stream'), track: trackOf('video') }),
    mediaStreamTrackApplyConstraints: () => ({ facingMode: 'environment', deviceId: '2' }),
  });
}
