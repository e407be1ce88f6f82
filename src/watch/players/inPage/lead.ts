import { SDP_MAX } from '../../relaySignal';

/** The longest text of each kind that a frame can send to the app. */
const LONGEST = { state: 200, relay: SDP_MAX + 1_000, subs: 3_000 };

/**
 * Stands in the page itself and speaks with the app. Of all windows with a video it leads the one for which most speaks:
 * only that one is heard of, commanded and sent to others. An answer, which holds a viewer's addresses, goes to the window
 * that made the offer.
 */
export const LEAD = `function lead(window) {
  const longest = ${JSON.stringify(LONGEST)};
  const films = new Map();
  let front = null;
  /** What the app last asked for, and the film that was told; none has been when there was none yet. */
  let last = null;
  let told = null;
  let noneMs = 0;
  let sent = { sid: null, fid: null };

  const post = (text) => {
    try { window.ReactNativeWebView.postMessage(text); } catch (e) {}
  };

  function choose() {
    // Here a film that hasn't loaded counts as well, for many do so only when they are played. And what plays because the
    // app said so is worth no more than its size: the film itself may have come later.
    const ours = last && last.t === 'play' && films.get(told);
    const worth = ({ weight }) => (weight % 1e8) + (!ours && weight >= 1e9 ? 1e9 : 0);
    front = null;
    films.forEach((film, fid) => {
      const isGone = Date.now() - film.ms > 3000;
      if (isGone && fid !== sent.fid) films.delete(fid);
      if (!isGone && film.weight > 0 && (!front || worth(film) > worth(front))) front = film;
    });
    const isMissed = front && last && front.fid !== told && (told === null || last.t === 'play');
    if (!isMissed) return;
    told = front.fid;
    if (ours) ours.run('command', { t: 'pause' });
    const late = last.t === 'play' ? (Date.now() - last.ms) / 1000 : 0;
    front.run('command', { t: last.t, at: last.at + late });
  }

  /** Somebody has pressed something in the page, which counts from then on. */
  function hearPress({ t, p, own }) {
    if (!last || own || (t === 'state' ? p === (last.t === 'play') : t !== 'end')) return;
    last = told = null;
  }

  const entries = {
    command(command) {
      const { t, at, r } = command;
      if (t === 'rate' && r >= 0.5 && r <= 2) {
        if (front) front.run('command', command);
      } else if ((t === 'play' || t === 'pause' || t === 'seek') && Number.isFinite(at) && at >= 0) {
        choose();
        last = { t: t === 'seek' && last ? last.t : t, at, ms: Date.now() };
        told = front && front.fid;
        if (front) front.run('command', command);
      }
    },
    relay(command) {
      const { op, sid, fid } = command;
      if (op === 'start' && (fid || sent.sid !== sid)) {
        choose();
        if (!fid && !front) return;
        sent = { sid, fid: fid || front.fid };
      }
      const film = films.get(fid || (sid === sent.sid && sent.fid));
      if (film) film.run('relay', command);
    },
    subs(command) {
      const film = command.sid === sent.sid && films.get(sent.fid);
      if (film) film.run('subs', command);
    },
  };
  window.__qvCmd = entries.command;
  window.__qvRelay = entries.relay;
  window.__qvSubs = entries.subs;

  whileHere(window, 500, () => {
    choose();
    if (front || Date.now() - noneMs < 3000) return;
    noneMs = Date.now();
    post('{"qv":1,"t":"none"}');
  });

  // Drive says in the page's own words that it has taken a file down.
  let looks = 0;
  if (/(^|\\.)google\\.com$/i.test(window.location.hostname)) {
    whileHere(window, 1000, () => {
      const text = (window.document.body && window.document.body.innerText) || '';
      const isBlocked = /terms of service/i.test(text) && /violat/i.test(text);
      if (isBlocked) post('{"qv":1,"t":"tos"}');
      return isBlocked || ++looks === 11 ? 'done' : undefined;
    });
  }

  return {
    hear(kind, text, { fid, weight, run }) {
      const known = films.get(fid);
      films.set(fid, { fid, weight, ms: Date.now(), run: known ? known.run : run });
      if (typeof text !== 'string' || text.length > longest[kind]) return;
      if (kind === 'state') {
        choose();
        if (!front || front.fid !== fid) return;
        try { hearPress(JSON.parse(text)); } catch (e) { return; }
      }
      post(text);
    },
  };
}`;
