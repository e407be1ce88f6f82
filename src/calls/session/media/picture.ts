import { report, reported } from '@/backend/client/report';
import type { Sender, Stream, Track } from '@/platform/sound/webrtc.types';
import type { PeerLink, SessionCore } from '../sessionCore';
import { sayPicture } from '../shownPicture';
import { routeLine, routeSummary } from './linkRoute';
import { videoCap, videoConstraints } from './videoTuning';

/** A new connection takes its time to find the best way. */
const PROBE_AFTER_MS = 4_000;
/** The part of the screen's resolution that others get. */
const SCREEN_SCALE = 0.5;

/** What this phone shows the others: its camera, its screen, or nothing. */
export type Picture = {
  setCamera(on: boolean): Promise<boolean>;
  setScreen(on: boolean): Promise<boolean>;
  switchCamera(): void;
  /** Puts the present picture, if there is one, on a link whose slot has just come up. Never fails. */
  place(link: PeerLink): Promise<void>;
  /** Keeps what a sender of pictures sends within bounds. Quiet before there is a description, when it often can't. */
  cap(sender: Sender, options?: { quiet: boolean }): Promise<void>;
  /** Writes down which way a link's sound and pictures go, once that has settled. */
  probe(link: PeerLink): void;
  /** Ends what the call's own stream doesn't hold. */
  end(): void;
};

type Sound = { setSpeaker(on: boolean): void };

export function createPicture(core: SessionCore, sound: Sound): Picture {
  const { webrtc } = core.phone;
  let screen: Track | null = null;
  let shown: Stream | null = null;
  // Whoever turns something on has to wait for the phone. Another wish meanwhile makes the first one void.
  let cameraWish = 0;
  let screenWish = 0;

  // Whether the camera is on, ahead of the state: for links that come up while the others get the picture.
  let hasCamera: boolean | null = null;

  /** Asked anew each time, for a browser turns a camera round by putting another track in its place. */
  const cameraTrack = () => ((hasCamera ?? core.state().cameraOn) && core.local?.getVideoTracks()[0]) || null;

  async function cap(sender: Sender, { quiet } = { quiet: false }) {
    try {
      const parameters = sender.getParameters();
      if (!parameters.encodings?.length) return; // there is no description yet
      for (const encoding of parameters.encodings) Object.assign(encoding, videoCap(core.state().mode));
      parameters.degradationPreference = 'maintain-framerate';
      await sender.setParameters(parameters);
    } catch (error) {
      if (!quiet) report(error, 'call.cap');
    }
  }

  async function put(slot: Sender, track: Track | null) {
    try {
      await slot.replaceTrack(track);
    } catch (error) {
      return report(error, 'call.replaceTrack');
    }
    if (track) await cap(slot);
  }

  /** Every link has a slot for pictures from its start, so that none has to be negotiated anew. */
  const showAll = (track: Track | null) =>
    Promise.all(Array.from(core.links.values(), ({ videoSlot }) => videoSlot && put(videoSlot, track)));

  /** Screens take a changed stream only when it is another one. */
  function display(stream: Stream): Stream {
    const before = shown;
    shown = webrtc.createStream(stream.getTracks());
    if (before) webrtc.releaseStream(before);
    return shown;
  }

  /** Takes the loudspeaker, for a phone that shows a picture is held away from the ear. Not with a headset. */
  function speakUp() {
    const { speaker, route } = core.state();
    if (!speaker && route !== 'bluetooth' && route !== 'wired') sound.setSpeaker(true);
  }

  function probe(link: PeerLink) {
    setTimeout(() => {
      if (core.isOver() || core.links.get(link.device) !== link) return;
      const { mode, kind } = core.state();
      link.connection
        .getStats()
        .then((statistics) => console.log(`[velmora] ${routeLine(routeSummary(statistics), mode, kind)}`))
        .catch(reported('call.stats'));
    }, PROBE_AFTER_MS);
  }

  function probeAll() {
    for (const link of core.links.values()) if (link.peer.connected) probe(link);
  }

  async function openCamera(): Promise<Track | undefined> {
    const opened = await webrtc.openMedia({ microphone: false, camera: videoConstraints() });
    if (opened.status === 'denied') throw new Error('The camera was refused.');
    return opened.stream.getVideoTracks()[0];
  }

  async function turnCameraOn(local: Stream, isWanted: () => boolean) {
    let track = local.getVideoTracks()[0];
    if (!track) {
      try {
        track = await openCamera();
      } catch (error) {
        report(error, 'call.cameraOn');
      }
      if (!track) return false;
      if (!isWanted()) {
        track.stop();
        return false;
      }
      local.addTrack(track);
    }
    track.enabled = true;
    hasCamera = true;
    if (!screen) await showAll(track);
    if (!isWanted()) return false;
    speakUp();
    core.set({ cameraOn: true, videoUsed: true, facing: 'user', local: display(local) });
    sayPicture(core);
    probeAll();
    return true;
  }

  async function turnCameraOff(local: Stream, isWanted: () => boolean) {
    hasCamera = false;
    if (!screen) await showAll(null);
    if (!isWanted()) return false;
    for (const track of local.getVideoTracks()) {
      local.removeTrack(track);
      track.stop();
    }
    core.set({ cameraOn: false, local: display(local) });
    if (!screen) sayPicture(core);
    return true;
  }

  async function turnScreenOn(isWanted: () => boolean) {
    if (screen) return true;
    let track: Track | undefined;
    try {
      const opened = await webrtc.openScreen(SCREEN_SCALE);
      if (opened.status === 'denied') throw new Error('The screen was refused.');
      track = opened.stream.getVideoTracks()[0];
    } catch (error) {
      report(error, 'call.screenOn');
    }
    if (!track) return false;
    if (!isWanted()) {
      track.stop();
      return false;
    }
    screen = track;
    track.addEventListener('ended', () => {
      if (screen === track) void setScreen(false);
    });
    await showAll(track);
    if (!isWanted()) return false;
    speakUp();
    core.set({ sharing: true, videoUsed: true });
    sayPicture(core);
    probeAll();
    return true;
  }

  async function turnScreenOff() {
    const shared = screen;
    if (!shared) return true;
    screen = null;
    const camera = cameraTrack();
    await showAll(camera);
    shared.stop();
    if (core.isOver()) return true;
    core.set({ sharing: false });
    sayPicture(core);
    return true;
  }

  async function setCamera(on: boolean): Promise<boolean> {
    const { local } = core;
    if (!local || core.isOver()) return false;
    const mine = ++cameraWish;
    const isWanted = () => mine === cameraWish && !core.isOver();
    return on ? turnCameraOn(local, isWanted) : turnCameraOff(local, isWanted);
  }

  async function setScreen(on: boolean): Promise<boolean> {
    if (!core.local || core.isOver()) return false;
    const mine = ++screenWish;
    return on ? turnScreenOn(() => mine === screenWish && !core.isOver()) : turnScreenOff();
  }

  let isSwitching = false;

  return {
    setCamera,
    setScreen,
    switchCamera() {
      const { local } = core;
      if (isSwitching || !local?.getVideoTracks().length) return;
      isSwitching = true;
      webrtc
        .switchCamera(local)
        .then(() => {
          if (core.isOver()) return;
          core.set({ facing: core.state().facing === 'user' ? 'environment' : 'user' });
        })
        .catch(reported('call.switchCamera'))
        .finally(() => void (isSwitching = false));
    },
    async place({ videoSlot }) {
      const track = screen ?? cameraTrack();
      if (videoSlot && track && videoSlot.track !== track) await put(videoSlot, track);
    },
    cap,
    probe,
    end() {
      const shared = screen;
      screen = null;
      shared?.stop();
      if (shown) webrtc.releaseStream(shown);
      shown = null;
    },
  };
}
