/*
 * Builds the source text of a function that captures the followed video once per `sid` and offers
 * its stream to each viewer. A `start` with a new `sid` ends the former session before it
 * captures; then `open` makes a leg, adds the tracks and queues an offer 300 ms later, so that
 * tracks arriving together share one. The answer comes back through `run`. After each wait `offer`
 * checks that its leg is still the one in `legs`, since a viewer who starts again replaces it.
 * Tracks that come later are offered anew only once the former offer is answered.
 */
import { MESH_MAX, meshBitrate } from '../../rules/mesh';

/**
 * Worked out when the module loads and written into the script as JSON, because the page can't
 * call `meshBitrate` itself. The index is the number of viewers, which is why the length is
 * MESH_MAX + 1: with a maximum of 4 there are five entries, 0 to 4. `shareOut` reads the entry for
 * `legs.size` and sets it on each video sender whenever a leg closes or gains tracks; six legs
 * would read entry 4, the last. A null entry means no limit, so `maxBitrate` is then deleted.
 * Entry 0 only keeps index and count equal, for without legs there is no sender to set.
 */
const BITRATES = Array.from({ length: MESH_MAX + 1 }, (_, viewers) => meshBitrate(viewers));

/** Sends what a video shows to others, each over a connection of their own. `tell` hands on what it says to them. */
export const SEND_FILM = `function sendFilm(window, film, subtitles, tell) {
  const bitrates = ${JSON.stringify(BITRATES)};
  const legs = new Map();
  let sid = null;
  let stream = null;
  let ice = [];

  function shareOut() {
    const most = bitrates[Math.min(legs.size, bitrates.length - 1)];
    for (const { peer } of legs.values()) {
      for (const sender of peer.getSenders()) {
        if (!sender.track || sender.track.kind !== 'video') continue;
        const parameters = sender.getParameters();
        if (!parameters.encodings || !parameters.encodings.length) {
          if (most === null) continue;
          parameters.encodings = [{}];
        }
        if (most === null) delete parameters.encodings[0].maxBitrate;
        else parameters.encodings[0].maxBitrate = most;
        sender.setParameters(parameters).catch(() => {});
      }
    }
  }

  function close(key) {
    const leg = legs.get(key);
    if (!leg) return;
    legs.delete(key);
    leg.peer.close();
    subtitles.forget(key);
    shareOut();
  }

  function end() {
    for (const key of Array.from(legs.keys())) close(key);
    subtitles.reset();
    stream = sid = null;
  }

  const say = (message, key) => tell({ qv: 2, sid, ...message }, key);

  function offerSoon(key, leg) {
    if (leg.isQueued) return;
    leg.isQueued = true;
    setTimeout(() => offer(key, leg), 300);
  }

  async function offer(key, leg) {
    leg.isQueued = false;
    const { peer } = leg;
    const isOurs = () => legs.get(key) === leg;
    if (!isOurs()) return;
    leg.hasOffered = true;
    try {
      await peer.setLocalDescription(await peer.createOffer());
      await gathered(peer);
      if (isOurs()) say({ op: 'offer', sdp: peer.localDescription.sdp }, key);
    } catch (e) {
      if (!isOurs()) return;
      say({ op: 'fail', why: 'network' }, key);
      close(key);
    }
  }

  function addTracks(key, leg) {
    const carried = leg.peer.getSenders().map((sender) => sender.track);
    const fresh = stream.getTracks().filter((track) => !carried.includes(track));
    for (const track of fresh) leg.peer.addTrack(track, stream);
    if (fresh.length === 0) return;
    shareOut();
    const isAnswered = leg.peer.signalingState === 'stable' && leg.peer.remoteDescription;
    if (!leg.hasOffered || isAnswered) offerSoon(key, leg);
  }

  function capture(next) {
    const video = film.video();
    if (!video) return false;
    end();
    sid = next;
    let why = null;
    if (video.mediaKeys) why = 'drm';
    else if (!video.captureStream || !window.RTCPeerConnection) why = 'no-capture';
    else {
      try {
        stream = video.captureStream();
      } catch ({ name, message }) {
        if (name === 'SecurityError') why = 'cross-origin';
        else why = /\\bEME\\b|encrypted|protected/i.test(message) ? 'drm' : 'no-capture';
      }
    }
    if (why) {
      say({ op: 'fail', why });
      end();
      return false;
    }
    const mine = stream;
    mine.addEventListener('addtrack', () => {
      if (mine === stream) legs.forEach((leg, key) => addTracks(key, leg));
    });
    if (mine.getTracks().length === 0) Promise.resolve(video.play()).catch(() => {});
    return true;
  }

  function open(key) {
    close(key);
    let peer;
    try {
      peer = new window.RTCPeerConnection({ iceServers: ice });
    } catch (e) {
      return say({ op: 'fail', why: 'no-capture' }, key);
    }
    const leg = { peer, isQueued: false, hasOffered: false };
    legs.set(key, leg);
    peer.onconnectionstatechange = () => legs.get(key) === leg && say({ op: 'state', st: peer.connectionState }, key);
    addTracks(key, leg);
  }

  return {
    run(command) {
      const key = command.vid || '_';
      if (command.op === 'start') {
        if (command.sid !== sid) {
          ice = Array.isArray(command.ice) ? command.ice : [];
          if (!capture(command.sid)) return;
        }
        return open(key);
      }
      if (command.sid !== sid) return;
      const leg = legs.get(key);
      if (command.op === 'stop') command.vid ? close(key) : end();
      else if (command.op === 'answer' && leg) {
        leg.peer.setRemoteDescription({ type: 'answer', sdp: command.sdp }).catch(() => {});
      }
    },
    choose({ vid, pick, ...command }) {
      if (command.sid === sid) subtitles.choose(vid || '_', pick);
    },
    sid: () => sid,
    look() {
      const video = film.video();
      if (stream && video) subtitles.look(video, Array.from(legs.keys()));
    },
  };
}`;
