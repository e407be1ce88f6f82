/** What a watch room plays. */
export type WatchItem =
  | { source: 'youtube'; videoId: string; url: null; title: string | null }
  | { source: 'file' | 'page'; videoId: null; url: string; title: string | null };

/** One subtitle track of a page. A bad one can't be read on the phone that plays it. */
export type SubsTrack = { k: string; label: string; lang: string; bad: boolean };

/** The subtitles that a page offers, and what it shows now: a track's key, or "dom" for text that the page draws. */
export type SubsList = { tracks: SubsTrack[]; cur: string | null; dom: boolean };

/** What a viewer wants to read: nothing, what the sender's page shows, or a track by its key. */
export type SubsPick = 'off' | 'same' | `t${number}`;

/** Why a page's picture can't be shown to the others. */
export type RelayFailure = 'drm' | 'black' | 'cross-origin' | 'no-capture' | 'no-video' | 'network' | 'viewer';

/** How the player pages of two phones arrange to show one another's picture. `to` is the one viewer it is for. */
export type RelaySignal =
  | { op: 'cant' }
  | ({ sid: string; to?: string } & (
      | { op: 'offer' | 'answer'; fid: string; sdp: string }
      /** Whoever has pressed it isn't shown the picture again. */
      | { op: 'stop'; pressed?: true }
      | { op: 'fail'; why: RelayFailure }
      | { op: 'clock'; at: number; playing: boolean; d: number | null; v: number; item?: boolean; front?: boolean }
      | ({ op: 'subs' } & SubsList)
      | { op: 'cue'; text: string }
      | { op: 'subpick'; pick: SubsPick }
    ));

export type WatchReaction = '❤️' | '😂' | '😮' | '😢' | '🔥' | '👏';

/**
 * One message of a watch room. Positions are in seconds; `v` is the version of what is playing, and `film` stands for the
 * film that it is about. `comes` says that the phone has just opened the room: whatever went to it before has ended.
 */
export type WatchEvent = { by: string; name: string } & (
  | { kind: 'here'; alone: { title: string; at: number } | null; ask?: true; comes?: true }
  | ({ kind: 'relay' } & RelaySignal)
  | { kind: 'react'; e: WatchReaction }
  | { kind: 'play' | 'pause' | 'seek'; at: number; v?: number }
  | { kind: 'tick'; at: number; playing: boolean; v: number; film?: number }
  | { kind: 'load'; item: WatchItem; at: number; v?: number }
);
