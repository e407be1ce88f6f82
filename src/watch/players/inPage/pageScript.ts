import { FOLLOW_FILM } from './film';
import { GATHERED } from './gathered';
import { LEAD } from './lead';
import { SEND_FILM } from './sender';
import { READ_SUBTITLES } from './subtitles';

/** Does something again and again, for as long as the window shows the same page. */
const HERE = `function whileHere(window, everyMs, work) {
  const document = window.document;
  const timer = setInterval(() => {
    let isHere = false;
    try { isHere = window.document === document; } catch (e) {}
    if (!isHere || work() === 'done') clearInterval(timer);
  }, everyMs);
}`;

/**
 * Everything that the app puts into a web page to watch its video with others. It runs in the page itself, and from there
 * in its frames of the same origin, for Android lets scripts into no frame. Where they do get in, frames of other origins
 * reach the page by messages.
 */
export const PAGE_SCRIPT = `try { (function () {
${GATHERED}
${FOLLOW_FILM}
${READ_SUBTITLES}
${SEND_FILM}
${LEAD}

${HERE}
const down = { command: '__qvCmd', relay: '__qvRelay', subs: '__qvSubs' };
const up = { has: '__qvHas', state: '__qvUp', relay: '__qvRelayUp', subs: '__qvSubUp' };

function control(window, leader) {
  const document = window.document;
  if (window.__qvOn === document) return;
  window.__qvOn = document;
  const fid = Math.random().toString(36).slice(2, 10) || '0';
  let weight = 0;

  function tell(kind, message) {
    const text = message ? JSON.stringify(message) : 1;
    if (leader) leader.hear(kind, text, { fid, weight, run });
    else top.postMessage({ [up[kind]]: text, fid, weight }, '*');
  }
  const about = (key) => (key && key !== '_' ? { fid, vid: key } : { fid });

  const film = followFilm(window, (message, now) => {
    const isNothing = weight === 0 && now === 0;
    weight = now;
    if (!isNothing) tell(message ? 'state' : 'has', message);
  });
  const subtitles = readSubtitles(window, (message, key) => {
    tell('subs', { qv: 3, sid: sender.sid(), ...message, ...about(key) });
  });
  const sender = sendFilm(window, film, subtitles, (message, key) => tell('relay', { ...message, ...about(key) }));

  function run(kind, command) {
    if (kind === 'command') film.run(command);
    else if (kind === 'relay') sender.run(command);
    else if (kind === 'subs') sender.choose(command);
  }
  if (!leader) {
    window.addEventListener('message', ({ source, data }) => {
      if (source !== top) return;
      for (const kind in down) if (data && data[down[kind]]) run(kind, data[down[kind]]);
    });
  }

  whileHere(window, 500, () => {
    film.look();
    sender.look();
    for (const frame of document.querySelectorAll('iframe, frame')) {
      try { control(frame.contentWindow, leader); } catch (e) {} // of another origin
    }
  });
}

if (window.__qvOn === document) return;
const leader = window === top ? lead(window) : null;
if (leader) {
  window.addEventListener('message', ({ source, origin, data }) => {
    if (!source || !data || typeof data.fid !== 'string' || !Number.isFinite(data.weight)) return;
    const run = (kind, command) => source.postMessage({ [down[kind]]: command }, origin === 'null' ? '*' : origin);
    for (const kind in up) if (data[up[kind]]) leader.hear(kind, data[up[kind]], { fid: data.fid, weight: data.weight, run });
  });
}
control(window, leader);
})(); } catch (e) {} true;`;
