/** What a watch room plays. */
export type WatchItem =
  | { source: 'youtube'; videoId: string; url: null; title: string | null }
  | { source: 'file' | 'page'; videoId: null; url: string; title: string | null };

export type SubtitleTrack = { k: string; label: string; lang: string; bad: boolean };

/** How the player pages of two phones arrange to show one another's picture. */
export type RelaySignal = { to?: string } & (
  | { op: 'cant' }
  | { op: 'offer' | 'answer'; sid: string; fid: string; sdp: string }
  | { op: 'stop'; sid: string }
  | {
      op: 'fail';
      sid: string;
      why: 'drm' | 'black' | 'cross-origin' | 'no-capture' | 'no-video' | 'network' | 'viewer';
    }
  | {
      op: 'clock';
      sid: string;
      at: number;
      playing: boolean;
      d: number | null;
      v: number;
      item?: boolean;
      front?: boolean;
    }
  | { op: 'subs'; sid: string; tracks: SubtitleTrack[]; cur: string | null; dom: boolean }
  | { op: 'cue'; sid: string; text: string }
  | { op: 'subpick'; sid: string; pick: string }
);

/** One message of a watch room. Positions are in seconds; `v` is the version of what is playing. */
export type WatchEvent = { by: string; name: string } & (
  | { kind: 'here'; alone: { title: string; at: number } | null; ask?: true }
  | ({ kind: 'relay' } & RelaySignal)
  | { kind: 'react'; e: string }
  | { kind: 'play' | 'pause' | 'seek'; at: number; v?: number }
  | { kind: 'tick'; at: number; playing: boolean; v: number }
  | { kind: 'load'; item: WatchItem; at: number; v?: number }
);
