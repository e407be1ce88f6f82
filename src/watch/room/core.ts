import type { ScreenCapture } from './screenSender';
import type { RoomMember } from '@/rooms/room';
import { modeFor, type WatchMode } from '@/rooms/watchModes';
import type { IceServer } from '@/platform/sound/webrtc.types';
import { createStore } from '@/store';
import type { saveProgress, saveSession, WatchHistoryEntry, WatchSession } from '../data/sessions';
import type { ResolvedLink } from '../data/links';
import type { PlayerHandle, ViewerHandle } from '../players/player';
import type { Tell } from '../rules/banner';
import type { Sample } from '../rules/drift';
import { type IntentEvent, partnerHere, restIntent, type WatchIntent } from '../rules/intent';
import { RELAY_OFF, type RelayStep } from '../rules/relay';
import type { ItemDetails, ScanAnswer } from '../rules/scanned';
import type { WatchEvent, WatchItem } from '../watch';
import type { WatchControl } from '../watchControl';
import type { Here, WatchRoomActions, WatchRoomStores, WatchSegment } from './watchRoom';

export type Release = () => void;

/** What a room needs of the world around it. */
export type WatchCalls = {
  line(
    roomId: string,
    me: string,
    onEvent: (event: WatchEvent) => void,
    onStatus: (status: string) => void,
    onRefused: (error: unknown) => void,
  ): { send(event: WatchEvent): void; status(): string; close(): void };
  readSession(roomId: string): Promise<WatchSession | null>;
  saveSession: typeof saveSession;
  saveProgress: typeof saveProgress;
  readHistory(roomId: string): Promise<WatchHistoryEntry[]>;
  fillDetails(roomId: string, item: WatchItem, found: Partial<ItemDetails>): Promise<void>;
  forget(entryId: string): Promise<void>;
  readControl(roomId: string): Promise<WatchControl>;
  readMembers(roomId: string): Promise<RoomMember[]>;
  /** Hears that somebody may have come into the room or gone, or whom the user has blocked. */
  onPeopleChange(roomId: string, me: string, listener: (blocked?: string) => void): Release;
  scanLink(url: string, roomId: string): Promise<ScanAnswer>;
  resolveLink(text: string, roomId: string): Promise<ResolvedLink>;
  describeItem(item: WatchItem, roomId: string): Promise<ItemDetails>;
  /** Answers how many phones were told. */
  wake(roomId: string): Promise<number>;
  syncServerClock(): Promise<void>;
  serverNow(): number;
  isInFront(): boolean;
  /** Whether the phone itself pauses what plays, because somebody begins to talk. */
  pausesForTalk(): boolean;
  onFrontChange(listener: (inFront: boolean) => void): Release;
  readClipboard(): Promise<string>;
  readIce(): Promise<IceServer[]>;
  capture: ScreenCapture;
  report(error: unknown, where: string): void;
};

export type RoomOptions = {
  roomId: string;
  me: string;
  /** The user's own name. */
  name: string;
  /** The circle's name; null in a room for two. */
  circle: string | null;
  opening?: WatchSegment;
};

export type Person = { userId: string; name: string };

export type Decision = 'play' | 'pause' | 'seek' | 'load';

/** What the parts of a room do for one another. */
export type Acts = Pick<WatchRoomActions, 'pick' | 'reloadHistory' | 'titleOf' | 'sendMyPlayer' | 'shareScreen'> & {
  /** `isPressed` when the user has ended it themselves, and not by doing something else. */
  endRelay(tell: boolean, isPressed?: boolean): void;
  /** Sends an event that says where the film is, when the user may say that. */
  sendIntent(kind: 'play' | 'pause' | 'seek', at: number): void;
  sendLoad(): void;
  choose(kind: 'play' | 'pause' | 'seek', playing: boolean, at: number): void;
  apply(intent: WatchIntent): void;
  setIntent(intent: WatchIntent): void;
  /** Decides without telling anybody yet. */
  decide(playing: boolean, at: number, kind?: Decision): void;
  /** Says again where the film is, for somebody who has just come. */
  tickSoon(): void;
  /** Tells the room which film was started here. */
  announce(): Promise<void>;
  /** Takes what another phone says of the film. */
  follow(event: IntentEvent): void;
  /** Stores how far the user has watched, and for everybody in the room where the film is. */
  save(paused: boolean, leaving?: boolean): Promise<void>;
  open(item: WatchItem, at: number, mine?: boolean): void;
  /** Joins what the room watches, as the backend has it. Answers whether what is open here is that, or newer. */
  joinSession(): Promise<boolean>;
  lookUp(item: WatchItem): void;
  say(event: Said): void;
  hello(ask?: true): void;
  refused(error: unknown): void;
  stepRelay(step: RelayStep): void;
  clearLegs(): void;
  onRelay(event: Extract<WatchEvent, { kind: 'relay' }>): void;
  /** Shows somebody the picture that this phone sends. `comes` says that they have just opened the room. */
  joinLate(person: Person, watchesAlone: boolean, comes: boolean): void;
  /** Ends what goes to people who are no longer in the room, or are blocked, and what comes from them. */
  dropStrangers(blocked?: string): void;
  sendClock(force: boolean): void;
  isSharing(): boolean;
  forgetFailures(): void;
};

/** An event without its sender. */
export type Said<Event = WatchEvent> = Event extends unknown ? Omit<Event, 'by' | 'name'> : never;

/** What changes without anything being drawn anew for it. */
const moving = () => ({
  intent: restIntent() as WatchIntent,
  player: null as PlayerHandle | null,
  viewer: null as ViewerHandle | null,
  lastApplyMs: 0,
  /** The player has confirmed the last command. What it reports against that command is somebody's press. */
  hasObeyed: false,
  /** The film is over, and stands at its end. */
  hasEnded: false,
  sample: null as Sample | null,
  lastSaveMs: 0,
  /** It is known what the room watched when the user came: the backend has said so, or else somebody there. */
  hasCome: false,
  /** Something was played or moved since it was opened. */
  touched: false,
  playWhenReady: false,
  /** The film that was started here, by the key under which it is open, until the others have heard of it. */
  unsaid: null as { key: number; isOnItsWay: boolean } | null,
  /** When the film was started, as far as this phone knows, by the backend's clock. */
  openedMs: 0,
  /** This phone can't play the film, or its page has shown no video for too long. */
  hasFailed: false,
  noVideoSinceMs: null as number | null,
  /** When anybody else was last heard. */
  lastHeardMs: 0,
  line: null as ReturnType<WatchCalls['line']> | null,
  /** The film that starts for everyone once somebody answers that they are here. */
  ask: null as { item: WatchItem; timer: ReturnType<typeof setTimeout> } | null,
  isWaiting: false,
  lastTell: null as Tell | null,
  /** The notice that tells where the room had stopped. */
  resumed: null as string | null,
  isOver: false,
});

const FRESH_PAGE = { video: null, canGoBack: false, away: null };

export function createCore(options: RoomOptions, calls: WatchCalls) {
  const { roomId, circle, opening } = options;
  const mode: WatchMode = modeFor(roomId);
  const stores: WatchRoomStores = {
    mode: createStore(mode),
    segment: createStore<WatchSegment>(opening ?? mode),
    control: createStore<WatchControl | null>(null),
    mayControl: createStore(circle === null),
    members: createStore<readonly RoomMember[]>([]),
    partner: createStore(circle === null ? 'Your partner' : 'everyone'),
    here: createStore<readonly Here[]>([]),
    opened: createStore<ReturnType<WatchRoomStores['opened']['get']>>(null),
    page: createStore<ReturnType<WatchRoomStores['page']['get']>>(FRESH_PAGE),
    ready: createStore(false),
    playing: createStore(false),
    position: createStore(0),
    duration: createStore<number | null>(null),
    link: createStore(''),
    checking: createStore(false),
    asking: createStore(false),
    error: createStore<string | null>(null),
    notice: createStore<string | null>(null),
    waited: createStore<string | null>(null),
    away: createStore<WatchItem | null>(null),
    loadOffer: createStore<ReturnType<WatchRoomStores['loadOffer']['get']>>(null),
    resumeOffer: createStore<ReturnType<WatchRoomStores['resumeOffer']['get']>>(null),
    reactions: createStore<ReturnType<WatchRoomStores['reactions']['get']>>([]),
    history: createStore<ReturnType<WatchRoomStores['history']['get']>>(null),
    details: createStore<ReadonlyMap<string, ItemDetails>>(new Map()),
    relay: createStore<ReturnType<WatchRoomStores['relay']['get']>>(RELAY_OFF),
    peer: createStore(circle === null ? 'Your partner' : 'them'),
    viewers: createStore<ReturnType<WatchRoomStores['viewers']['get']>>({ names: [], over: [] }),
    relayNote: createStore<ReturnType<WatchRoomStores['relayNote']['get']>>(null),
    cantPlay: createStore<ReturnType<WatchRoomStores['cantPlay']['get']>>({ who: null, asked: false }),
    ice: createStore<IceServer[] | null>(null),
    subtitles: createStore<ReturnType<WatchRoomStores['subtitles']['get']>>({ list: null, cue: '', pick: 'same' }),
    sharing: createStore<ReturnType<WatchRoomStores['sharing']['get']>>(null),
    screen: createStore<ReturnType<WatchRoomStores['screen']['get']>>({ state: 'none', clock: null }),
  };
  const is = moving();
  return {
    ...options,
    ...stores,
    stores,
    calls,
    is,
    /** Filled in by the parts, before anything happens. */
    act: {} as Acts,
    freshPage: () => stores.page.set(FRESH_PAGE),
    isTogether: () => stores.mode.get() === 'together',
    isLive: () => stores.duration.get() === Infinity,
    othersHere: () => partnerHere(is.lastHeardMs, Date.now()),
  };
}

export type Core = ReturnType<typeof createCore>;
