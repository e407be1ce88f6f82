import { javaModule } from './java';

const JAVA = 'android/src/main/java/com';

/** The phone's sound during a call. It goes where it is told to. */
export const inCallManager = () =>
  javaModule(`react-native-incall-manager/${JAVA}/zxcpoiu/incallmanager/InCallManagerModule.java`, {
    chooseAudioRoute: (route: string) => ({
      availableAudioDeviceList: '["EARPIECE","SPEAKER_PHONE"]',
      selectedAudioDevice: route,
    }),
  });

type Description = { type: string; sdp: string };

/** WebRTC with a camera and a microphone that are always there, and without anybody to connect to. */
export function webRtc() {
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
    return { transceiverOrder: count, transceiver, sender: transceiver.sender };
  };
  const described = (sdpInfo: Description) => ({ sdpInfo, newTransceivers: [], transceiversInfo: [] });
  return javaModule(`react-native-webrtc/${JAVA}/oney/WebRTCModule/WebRTCModule.java`, {
    peerConnectionInit: () => true,
    peerConnectionAddTrack: (peer: number, track: string) => transceiverOf(peer, track.split(' ')[0] ?? ''),
    peerConnectionAddTransceiver: (peer: number, { type }: { type: string }) => transceiverOf(peer, type),
    peerConnectionCreateOffer: () => described({ type: 'offer', sdp: 'v=0' }),
    peerConnectionCreateAnswer: () => described({ type: 'answer', sdp: 'v=0' }),
    peerConnectionSetLocalDescription: (_: number, description: Description) => described(description),
    peerConnectionSetRemoteDescription: (_: number, description: Description) => described(description),
    peerConnectionAddICECandidate: () => ({ type: 'offer', sdp: 'v=0' }),
    peerConnectionGetStats: () => '[]',
    senderGetStats: () => '[]',
    receiverGetStats: () => '[]',
    senderSetParameters: (_peer: number, _sender: string, parameters: object) => parameters,
    getUserMedia(wish: object, answer: (stream: string, tracks: object[]) => void) {
      const kinds = Object.entries(wish).flatMap(([kind, isWanted]) => (isWanted ? kind : []));
      answer(
        idOf('stream'),
        kinds.map((kind) => trackOf(kind)),
      );
    },
    getDisplayMedia: () => ({ streamId: idOf('stream'), track: trackOf('video') }),
    mediaStreamTrackApplyConstraints: () => ({ facingMode: 'environment', deviceId: '2' }),
  });
}
