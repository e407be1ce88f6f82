/*
 * Builds a web page around YouTube's player and the handle that steers it from outside. A command
 * goes as a script to the page's "cmd" function, which acts on the player; the way back is posted
 * JSON, with a "ready", every change of state, the time once a second, and errors. The page
 * remembers whether the film has played since it was last cued, and that decides whether a pause
 * or a skip moves the player or cues the film anew. When the player's script can't be loaded, the
 * page reports it once and tries again every five seconds.
 */
import { callInPage, isRate, PLAYER_CSP, PLAYER_ORIGIN, VIDEO_ORIGIN } from '../rules/pages';
import type { PlayerHandle } from './player';

/**
 * YouTube plays on a skip unless it is paused, so a film that hasn't begun, or has ended, is cued at the place instead.
 * Before it has played, nobody has begun it, whatever it shows by itself.
 */
const SCRIPT = `(function () {
  var player = null;
  var hasPlayed = false;
  function post(message) {
    try { window.ReactNativeWebView.postMessage(JSON.stringify(message)); } catch (e) {}
  }
  function canTell() { return player && typeof player.getCurrentTime === 'function'; }
  function place() { return (canTell() && player.getCurrentTime()) || 0; }
  function rest(at) {
    hasPlayed = false;
    player.cueVideoById({ videoId: film.videoId, startSeconds: at });
  }
  window.cmd = function (command) {
    if (!player || typeof player.seekTo !== 'function') return;
    if (command.t === 'rate') {
      if (player.setPlaybackRate) player.setPlaybackRate(command.r);
    } else if (command.t === 'play') {
      player.seekTo(command.at, true);
      player.playVideo();
    } else if (!hasPlayed || player.getPlayerState() === 0) {
      rest(command.at);
    } else {
      if (command.t === 'pause') player.pauseVideo();
      player.seekTo(command.at, true);
    }
  };
  window.onYouTubeIframeAPIReady = function () {
    player = new YT.Player('player', {
      width: '100%',
      height: '100%',
      videoId: film.videoId,
      playerVars: film.playerVars,
      events: {
        onReady: function () { post({ t: 'ready', d: player.getDuration() }); },
        onStateChange: function (event) {
          if (event.data === 1) hasPlayed = true;
          post({ t: 'state', s: event.data, at: place() });
        },
        onError: function (event) { post({ t: 'error', code: event.data }); },
      },
    });
  };
  setInterval(function () {
    if (!canTell()) return;
    post({ t: 'time', at: place(), d: player.getDuration(), r: player.getPlaybackRate ? player.getPlaybackRate() : 1 });
  }, 1000);
  if (navigator.mediaDevices) {
    navigator.mediaDevices.getUserMedia = function () { return Promise.reject(new Error('denied')); };
  }
  var isTold = false;
  (function load() {
    var api = document.createElement('script');
    api.src = film.api;
    api.onerror = function () {
      if (!isTold) post({ t: 'error', code: 'unreached' });
      isTold = true;
      setTimeout(load, 5000);
    };
    document.head.appendChild(api);
  })();
})();`;

/**
 * Anchored at both ends, so nothing can be put before or after the eleven characters.
 */
const VIDEO_ID = /^[\w-]{11}$/;

/** The page that holds YouTube's own player. */
export function videoPage(videoId: string, start: number): string {
  // The start has to be a whole number of seconds that isn't negative: 90.7 becomes 90, while -3
  // and NaN become 0.
  const film = {
    videoId: VIDEO_ID.test(videoId) ? videoId : '',
    api: `${VIDEO_ORIGIN}/iframe_api`,
    playerVars: {
      playsinline: 1,
      start: Number.isFinite(start) ? Math.max(0, Math.floor(start)) : 0,
      rel: 0,
      modestbranding: 1,
      enablejsapi: 1,
      origin: PLAYER_ORIGIN,
    },
  };
  // The film's data stands before the script because that reads it as a global. Each "<" in it is
  // written as an escape, which JavaScript reads back as the same character, so that no value can
  // close the script element early.
  return `<!doctype html><html><head><meta charset="utf-8">
<meta name="viewport" content="width=device-width, initial-scale=1, maximum-scale=1">
<meta name="referrer" content="strict-origin-when-cross-origin">
<meta http-equiv="Content-Security-Policy" content="${PLAYER_CSP}">
<style>html, body, #player { width: 100%; height: 100%; margin: 0; background: #000; overflow: hidden }</style>
</head><body><div id="player"></div>
<script>var film = ${JSON.stringify(film).replaceAll('<', '\\u003c')};
${SCRIPT}</script></body></html>`;
}

/** Tells such a page what to do, by a way to run scripts in it. */
export function videoHandle(run: (script: string) => void): PlayerHandle {
  // The page drops a command that comes before its player can skip, and keeps none for later, so
  // commands are for after "ready". A skip to 40 before the film has played cues it at 40 and
  // leaves it unbegun; a pause that follows cues it again rather than pausing.
  const command = (t: 'play' | 'pause' | 'seek') => (at: number) => run(callInPage('cmd', { t, at }));
  return {
    play: command('play'),
    pause: command('pause'),
    seek: command('seek'),
    // A rate out of range is dropped here, and the player keeps the one it has.
    rate(rate) {
      if (isRate(rate)) run(callInPage('cmd', { t: 'rate', r: rate }));
    },
  };
}
