import { CUE_MAX, TRACKS_MAX } from '../../subtitles';

/** Where the players of web pages draw their subtitles. */
const BOXES = [
  '.vjs-text-track-display',
  '.jw-captions',
  '.jw-text-track-container',
  '.plyr__captions',
  '.shaka-text-container',
  '.dplayer-subtitle',
  '.art-subtitle',
  '.mejs__captions-layer',
  '.mejs-captions-layer',
  '.bmpui-ui-subtitle-overlay',
  'media-captions',
  '[data-media-captions]',
  '.fp-captions',
];

/** Reads the subtitles of a video for those who get its picture, each as they have chosen. `tell` hands them on. */
export const READ_SUBTITLES = `function readSubtitles(window, tell) {
  const picks = new Map();
  const cues = new Map();
  /** What was off in the page, and is read all the same. */
  const lent = new Set();
  let told = '';

  const clean = (text) => text.replace(/<[^>]*>/g, '').replace(/\\r/g, '').replace(/[ \\t]+/g, ' ')
    .replace(/\\n\\s*\\n/g, '\\n').trim().slice(0, ${CUE_MAX});
  const cueOf = (track) => clean(Array.from((track && track.activeCues) || [], (cue) => cue.text || '').join('\\n'));

  function boxes() {
    return Array.from(window.document.querySelectorAll(${JSON.stringify(BOXES.join())}));
  }
  function boxText(all) {
    for (const box of all) {
      const { width, height } = box.getBoundingClientRect();
      const text = width > 0 && height > 0 ? clean(box.innerText || '') : '';
      if (text) return text;
    }
    return '';
  }

  function tracksOf(video) {
    const bad = new Set(Array.from(video.querySelectorAll('track'), (each) => each.readyState === 3 && each.track));
    const tracks = [];
    for (let i = 0; i < Math.min(video.textTracks.length, ${TRACKS_MAX}); i++) {
      const track = video.textTracks[i];
      if (track.kind !== 'subtitles' && track.kind !== 'captions') continue;
      const g = /^[a-z\\d-]{0,16}$/i.test(track.language) ? track.language : '';
      tracks.push({ track, k: 't' + i, l: track.label.slice(0, 60), g, b: bad.has(track) ? 1 : 0 });
    }
    return tracks;
  }

  function cue(key, text) {
    const last = cues.get(key);
    const isStale = last && text !== '' && Date.now() - last.ms > 4000;
    if (last && last.text === text && !isStale) return;
    cues.set(key, { text, ms: Date.now() });
    tell({ op: 'cue', text }, key);
  }

  return {
    look(video, keys) {
      const tracks = tracksOf(video);
      const all = boxes();
      const inBox = boxText(all);
      const shown = tracks.find(({ track }) => track.mode === 'showing');
      const cur = shown ? shown.k : inBox ? 'dom' : null;
      const list = { tracks: tracks.map(({ k, l, g, b }) => ({ k, l, g, b })), cur, dom: all.length > 0 };
      if (told !== JSON.stringify(list)) {
        told = JSON.stringify(list);
        tell({ op: 'subs', ...list });
      }
      const wanted = new Set(keys.map((key) => picks.get(key)));
      for (const { k, track } of tracks) {
        if (wanted.has(k) && track.mode === 'disabled') {
          lent.add(track);
          track.mode = 'hidden';
        } else if (!wanted.has(k) && lent.delete(track) && track.mode === 'hidden') track.mode = 'disabled';
      }
      for (const key of keys) {
        const pick = picks.get(key) || 'same';
        const picked = tracks.find(({ k }) => k === pick);
        if (pick === 'same') cue(key, shown ? cueOf(shown.track) : inBox);
        else cue(key, picked ? cueOf(picked.track) : '');
      }
    },
    choose(key, pick) {
      if (!/^(off|same|t\\d{1,2})$/.test(pick) || picks.get(key) === pick) return;
      picks.set(key, pick);
      cues.delete(key);
    },
    forget(key) {
      picks.delete(key);
      cues.delete(key);
    },
    reset() {
      for (const track of lent) if (track.mode === 'hidden') track.mode = 'disabled';
      for (const each of [picks, cues, lent]) each.clear();
      told = '';
    },
  };
}`;
