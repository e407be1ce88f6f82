/*
 * Builds the page that receives another phone's picture over WebRTC. An offer comes in through the
 * page's "rx" function; the page opens a connection, or keeps the one it has if the relay's id is
 * the same, and posts an answer once its candidates are gathered. Tracks that arrive are put into
 * the one video element. Meanwhile a timer samples the picture and reports once per connection if
 * it stays black.
 */
import type { IceServer } from '@/platform/sound/webrtc.types';
import { GATHERED } from './inPage/gathered';

/** So many dark pictures in a row are no scene of a film: the site protects its video. */
const BLACK_CHECKS = 6;
/**
 * With six checks in a row, a picture has to be black for about twelve seconds before it is
 * reported.
 */
const BLACK_CHECK_EVERY_MS = 2_000;

/**
 * The connection can be replaced while an answer is awaited, so each step holds on to its own and
 * stays silent once another has taken its place. If the browser refuses to play with sound, the
 * video is muted and tried again. A picture is dark when its brightest pixel, weighed 3:6:1 for
 * red, green and blue, is below 10: pure blue of 90 gives 9 and is dark, grey of 20 gives 20 and
 * starts the count afresh. Paused pictures aren't counted.
 */
const SCRIPT = `(function () {
  ${GATHERED}
  var video = document.querySelector('video');
  var peer = null;
  var sid = null;
  var fid = null;
  var dark = 0;
  var hasTold = false;

  function post(message) {
    message.rx = 1;
    message.sid = sid;
    try { window.ReactNativeWebView.postMessage(JSON.stringify(message)); } catch (e) {}
  }

  function close() {
    if (peer) peer.close();
    peer = null;
    video.srcObject = null;
    dark = 0;
    hasTold = false;
  }

  function play() {
    video.play().catch(function () {
      video.muted = true;
      video.play().catch(function () {});
    });
  }

  function open() {
    close();
    var mine = peer = new RTCPeerConnection({ iceServers: page.ice });
    mine.ontrack = function (event) {
      if (mine !== peer) return;
      var stream = event.streams[0] || video.srcObject || new MediaStream();
      if (!event.streams[0]) stream.addTrack(event.track);
      if (video.srcObject !== stream) video.srcObject = stream;
      play();
    };
    mine.onconnectionstatechange = function () {
      if (mine === peer) post({ op: 'state', st: mine.connectionState });
    };
  }

  async function answer(offer) {
    if (!peer || offer.sid !== sid) open();
    sid = offer.sid;
    fid = offer.fid;
    var mine = peer;
    try {
      await mine.setRemoteDescription({ type: 'offer', sdp: offer.sdp });
      await mine.setLocalDescription(await mine.createAnswer());
      await gathered(mine);
      if (mine === peer) post({ op: 'answer', fid: fid, sdp: mine.localDescription.sdp });
    } catch (e) {
      if (mine === peer) post({ op: 'fail' });
    }
  }

  window.rx = function (command) {
    if (!command || typeof command !== 'object') return;
    if (command.op === 'stop') {
      close();
      sid = null;
    } else if (command.op === 'offer' && typeof command.sdp === 'string') {
      answer(command);
    }
  };

  var canvas = document.createElement('canvas');
  canvas.width = 32;
  canvas.height = 18;
  var context = canvas.getContext('2d', { willReadFrequently: true });
  setInterval(function () {
    if (!peer || video.paused || video.readyState < 2 || hasTold) return;
    try {
      context.drawImage(video, 0, 0, 32, 18);
      var pixels = context.getImageData(0, 0, 32, 18).data;
      var brightest = 0;
      for (var i = 0; i < pixels.length; i += 4) {
        brightest = Math.max(brightest, (3 * pixels[i] + 6 * pixels[i + 1] + pixels[i + 2]) / 10);
      }
      dark = brightest < 10 ? dark + 1 : 0;
      if (dark < page.blackChecks) return;
      hasTold = true;
      post({ op: 'black' });
    } catch (e) {}
  }, page.blackCheckEveryMs);
})();`;

/** The page that shows a stream of another phone. It loads nothing from anywhere. */
export function viewerPage(ice: readonly IceServer[]): string {
  const page = {
    ice: Array.isArray(ice) ? ice : [],
    blackChecks: BLACK_CHECKS,
    blackCheckEveryMs: BLACK_CHECK_EVERY_MS,
  };
  // The policy allows no source but inline script and style and media made in the page. The
  // settings come before the script that reads them, with "<" escaped so that they can't end the
  // element.
  return `<!doctype html><html><head><meta charset="utf-8">
<meta name="viewport" content="width=device-width, initial-scale=1, maximum-scale=1">
<meta http-equiv="Content-Security-Policy" content="default-src 'none'; script-src 'unsafe-inline'; style-src 'unsafe-inline'; media-src blob: mediastream:">
<style>html, body { height: 100%; margin: 0; background: #000; overflow: hidden }
video { width: 100%; height: 100%; object-fit: contain }</style>
</head><body><video autoplay playsinline></video>
<script>var page = ${JSON.stringify(page).replaceAll('<', '\\u003c')};
${SCRIPT}</script></body></html>`;
}
