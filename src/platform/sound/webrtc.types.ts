/** The part of WebRTC that phone and browser share, in the browser's own terms. */

export type Track = {
  readonly id: string;
  readonly kind: string;
  readonly readyState: string;
  enabled: boolean;
  /** Ends the track for good. A stream ends with its last track. */
  stop(): void;
  /** "ended" comes when the source ends by itself, as when the user stops a screen share from the phone's own controls. */
  addEventListener(event: 'ended', listener: () => void): void;
};

export type Stream = {
  readonly id: string;
  getTracks(): Track[];
  getAudioTracks(): Track[];
  getVideoTracks(): Track[];
  addTrack(track: Track): void;
  removeTrack(track: Track): void;
};

/** Entries by id. What an entry holds differs by browser and phone, so it is unknown until read. */
export type Statistics = { forEach(each: (entry: unknown, id: string) => void): void };

export type SendParameters = {
  /** Set a limit to undefined to lift it. */
  encodings: { maxBitrate?: number; maxFramerate?: number }[];
  degradationPreference?: string | null;
};

export type Sender = {
  readonly track: Track | null;
  replaceTrack(track: Track | null): Promise<void>;
  getParameters(): SendParameters;
  setParameters(parameters: SendParameters): Promise<void>;
  getStats(): Promise<Statistics>;
};

export type Receiver = { readonly track: Track | null; getStats(): Promise<Statistics> };

export type Direction = 'sendrecv' | 'sendonly' | 'recvonly' | 'inactive';

export type Transceiver = {
  readonly sender: Sender;
  readonly receiver: Receiver;
  /** What this side wishes for; it counts from the next description on. */
  direction: Direction | 'stopped';
};

export type Description = { type: 'offer' | 'answer'; sdp: string };

export type Candidate = { candidate: string; sdpMid: string | null; sdpMLineIndex: number | null };

export type IceServer = { urls: string | string[]; username?: string; credential?: string };

export type PeerOptions = {
  iceServers: IceServer[];
  /** "relay" hides the phone's own addresses. */
  iceTransportPolicy?: 'all' | 'relay';
  bundlePolicy?: 'max-bundle';
};

export type PeerEvents = {
  /** Null ends the gathering. */
  icecandidate: { readonly candidate: Candidate | null };
  track: { readonly track: Track; readonly streams: readonly Stream[] };
  connectionstatechange: object;
  iceconnectionstatechange: object;
  icegatheringstatechange: object;
};

export type Peer = {
  readonly connectionState: 'new' | 'connecting' | 'connected' | 'disconnected' | 'failed' | 'closed';
  readonly iceConnectionState: 'new' | 'checking' | 'connected' | 'completed' | 'disconnected' | 'failed' | 'closed';
  readonly iceGatheringState: 'new' | 'gathering' | 'complete';
  readonly signalingState: string;
  readonly localDescription: Description | null;
  readonly remoteDescription: Description | null;
  addTrack(track: Track, stream: Stream): Sender;
  addTransceiver(
    source: Track | 'audio' | 'video',
    options: { direction: 'sendrecv' | 'sendonly' | 'recvonly'; streams?: Stream[] },
  ): Transceiver;
  getTransceivers(): Transceiver[];
  getSenders(): Sender[];
  getReceivers(): Receiver[];
  createOffer(options?: { iceRestart?: boolean }): Promise<Description>;
  createAnswer(): Promise<Description>;
  setLocalDescription(description: Description): Promise<void>;
  setRemoteDescription(description: Description): Promise<void>;
  addIceCandidate(candidate: Candidate): Promise<void>;
  getStats(): Promise<Statistics>;
  /** Other servers count from the next ICE restart on. */
  setConfiguration(options: PeerOptions): void;
  addEventListener<Event extends keyof PeerEvents>(event: Event, listener: (event: PeerEvents[Event]) => void): void;
  close(): void;
};

export type CameraSettings = { facing: 'user' | 'environment'; width: number; height: number; frameRate: number };

/**
 * Denied: the user, or an earlier answer of theirs, said no. `what` is missing for a screen. With `isFinal` they aren't asked
 * for it any more, so that only the settings of the system can allow it.
 */
export type Capture =
  | { status: 'open'; stream: Stream }
  | { status: 'denied'; what?: 'microphone' | 'camera'; isFinal?: boolean };

export type WebRtc = {
  /** What the other side says is heard without a view; see `StreamView` for what it shows. */
  createPeer(options: PeerOptions): Peer;

  /** Asks for the permissions that are missing. Throws when a device fails. */
  openMedia(wish: { microphone: boolean; camera?: CameraSettings }): Promise<Capture>;
  /** Asks the user for the screen. `scale` is the part of its resolution that is captured, as in 0.5. */
  openScreen(scale: number): Promise<Capture>;

  /** A new stream over the same tracks. On a phone a view shows changed tracks only when it gets a new stream. */
  createStream(tracks: Track[]): Stream;
  /** Lets a stream go without stopping its tracks. */
  releaseStream(stream: Stream): void;
  /** Opens the stream's camera once more, on the same side. The system closes it while the app is behind others. */
  wakeCamera(stream: Stream): void;
  /** Turns the stream's camera round, for everybody who sees it, also in other streams over the same track. */
  switchCamera(stream: Stream): Promise<void>;
};
