import type { IceServer } from '@/platform/sound/webrtc.types';
import type { RoomMember } from '@/rooms/room';
import type { WatchMode } from '@/rooms/watchModes';
import type { Store } from '@/store';
import type { WatchHistoryEntry } from '../data/sessions';
import type { PageEvents, PageHandle, PlayerEvents, PlayerHandle, ViewerHandle } from '../players/player';
import type { RelayState } from '../rules/relay';
import type { ViewerMessage } from '../rules/relayMessages';
import type { ItemDetails, ScannedPlay } from '../rules/scanned';
import type { ScreenClock, ShareState } from '../rules/shareControls';
import type { SubsList, SubsPick, WatchItem, WatchReaction } from '../watch';
import type { WatchControl } from '../watchControl';

/** The first two are the films, in the mode of that name. */
export type WatchSegment = WatchMode | 'schedule' | 'history';

/** Somebody else who has this room's Watch open, and what they watch on their own. Seconds. */
export type Here = { userId: string; name: string; alone: { title: string; at: number } | null };

/** What is open. A player is made anew for each `key`, and whenever the stage had taken it away. */
export type Opened = {
  key: number;
  item: WatchItem;
  /** Seconds. Where the next player starts. */
  start: number;
  show:
    | { kind: 'youtube'; videoId: string }
    | { kind: 'file'; play: ScannedPlay }
    | { kind: 'page'; url: string }
    /** Somebody else has opened a page of this site, and the user hasn't agreed to load it yet. */
    | { kind: 'consent'; site: string }
    | { kind: 'checking' };
};

/** What the page that is open has told. */
type PageFacts = {
  /** Whether it holds a video; null while it hasn't said. */
  video: boolean | null;
  canGoBack: boolean;
  /** The address that it wants to lead to; the user is asked first. */
  away: string | null;
};

export type FloatingReaction = {
  id: number;
  /** The emoji. */
  e: WatchReaction;
  /** From the stage's left edge. */
  left: number;
  mine: boolean;
  /** The name of whoever sent it. */
  by: string;
  /** Their initial, in a circle. */
  who: string | null;
};

/** What a room shows, each part for itself: a position comes every second, and nothing else is drawn for it. */
export type WatchRoomStores = {
  mode: Store<WatchMode>;
  segment: Store<WatchSegment>;
  /** Null until it was read. */
  control: Store<WatchControl | null>;
  /** Whether the user may play, pause and skip for everybody. On their own they always may. */
  mayControl: Store<boolean>;
  members: Store<readonly RoomMember[]>;
  /** In a circle "everyone", in a room for two the other's name. */
  partner: Store<string>;
  /** In the order in which they came. */
  here: Store<readonly Here[]>;

  opened: Store<Opened | null>;
  page: Store<PageFacts>;
  /** The player takes commands. */
  ready: Store<boolean>;
  playing: Store<boolean>;
  position: Store<number>;
  /** Null until it is known, and endless for a live stream, of which a room agrees on playing and pausing alone. */
  duration: Store<number | null>;

  /** What the link field holds. */
  link: Store<string>;
  checking: Store<boolean>;
  /** The others are being asked whether they are here. */
  asking: Store<boolean>;
  /** Stands under the link field. */
  error: Store<string | null>;
  notice: Store<string | null>;
  /** Whether anybody was told, after "Wait for them". */
  waited: Store<string | null>;
  /** The item that nobody else is here for. */
  away: Store<WatchItem | null>;
  /** What somebody has started for everyone, while the user watches alone. */
  loadOffer: Store<{ item: WatchItem; at: number; name: string } | null>;
  resumeOffer: Store<{ item: WatchItem; at: number; together: boolean } | null>;
  reactions: Store<readonly FloatingReaction[]>;

  /** Newest first; null until it was read. */
  history: Store<readonly WatchHistoryEntry[] | null>;
  /** What was found out about items that came without a title or a picture, by their key. */
  details: Store<ReadonlyMap<string, ItemDetails>>;

  relay: Store<RelayState>;
  /** Who is on the other end, as a sentence names them. */
  peer: Store<string>;
  /** Who gets this phone's picture, and who is left out for want of room. */
  viewers: Store<{ names: readonly string[]; over: readonly string[] }>;
  /** How it ended, and whether sharing the screen would help. */
  relayNote: Store<{ text: string; screenHelps: boolean } | null>;
  /** Who can't play what is open, and whether the user has said so of their own phone. */
  cantPlay: Store<{ who: { userId: string; name: string } | null; asked: boolean }>;
  /** The servers that the viewer page is made with. It waits until they are known. */
  ice: Store<IceServer[] | null>;
  subtitles: Store<{ list: SubsList | null; cue: string; pick: SubsPick }>;
  /** This phone shares its screen. */
  sharing: Store<{ hasSound: boolean; muted: boolean } | null>;
  /** Another phone's screen is on show: whether its player can be controlled from here, and where it is. */
  screen: Store<{ state: ShareState; clock: ScreenClock | null }>;
};

export type WatchRoomActions = {
  /** Brings the room to life until the returned function is called, which saves where the user is. */
  start(): () => void;

  /** A ref for whichever player is shown, which is told where to start by `opened`. */
  takePlayer(player: PlayerHandle | null): void;
  playerEvents: PlayerEvents & PageEvents;
  /** A ref for the page that shows another phone's picture. */
  takeViewer(viewer: ViewerHandle | null): void;
  onViewer(message: ViewerMessage): void;

  toggle(): void;
  /** By so many seconds, back when below 0. */
  skip(seconds: number): void;
  resync(): void;
  react(emoji: WatchReaction): void;
  show(segment: WatchSegment): void;

  setLink(text: string): void;
  paste(): Promise<void>;
  pasteFromClipboard(): Promise<void>;
  chooseWith(together: boolean): Promise<void>;
  pick(item: WatchItem, together: boolean): void;
  forBoth(item: WatchItem): void;
  waitForThem(): Promise<void>;
  watchAloneNow(): void;
  /** Answers the offer to go on where the user stopped. */
  resume(fromStart: boolean): void;
  joinThem(): void;
  keepWatchingAlone(): void;

  /** Loads the page that somebody else has opened. */
  openPage(): void;
  pageControls: Pick<PageHandle, 'back' | 'scroll'> & {
    /** Answers whether the page may go where it wants to. */
    leave(agreed: boolean): void;
  };

  reloadHistory(): Promise<void>;
  forget(entryId: string): Promise<void>;
  leftOffOf(rows: readonly WatchHistoryEntry[]): boolean;
  titleOf(item: WatchItem): string;

  sendMyPlayer(): void;
  shareScreen(): Promise<void>;
  setMuted(muted: boolean): void;
  screenPress(kind: 'toggle' | 'back' | 'forward'): void;
  endRelay(tell: boolean): void;
  /** Says that this phone can't play what is open, so that somebody sends their picture. */
  askToSend(): void;
  chooseSubs(pick: SubsPick): void;
};

/** A room in which people watch together, for as long as its screen is in front. */
export type WatchRoom = WatchRoomStores & WatchRoomActions;
