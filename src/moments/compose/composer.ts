import { report } from '@/backend/client/report';
import { CAPTION_MAX } from '@/backend/models/momentLimits';
import { cutText } from '@/cutText';
import type { StoredImage } from '@/platform/images.types';
import { createDraft } from '@/rooms/drafts';
import { createStore } from '@/store';
import {
  checkShare,
  circleChoices,
  EVERYONE,
  type MomentAudience,
  type MomentTarget,
  togglePerson,
  wantedPeople,
} from '../audience/audience';
import type { createAudienceLoader } from '../audience/audienceLoader';
import type { AudienceData } from '../audience/loadAudience';
import { keepOnFrame } from '../edit/captionPlace';
import type { CropFractions } from '../edit/cropMath';
import { initialRange, isWhole, needsTrim, rangeFits, type TrimRange } from '../edit/trimRules';
import type { CameraResult } from '../edit/useMomentCamera';
import type { CroppedVideo } from '../edit/videoCrop';
import { type CropOptions, VideoCropError } from '../edit/videoCropPlan';
import { DEFAULT_FONT, DEFAULT_GROUND, type MomentFont, type MomentGround, nextFont } from '../momentLook';
import type { MomentShare } from '../outbox/MomentOutboxContext';
import type { CaptionPoint } from '../spark';

export type MomentKind = 'text' | 'photo' | 'video';

type ChosenVideo = {
  uri: string;
  /** Pixels, when they are known. */
  size: { width: number; height: number } | null;
  lengthMs: number | null;
  range: TrimRange | null;
  /** The part of the picture to keep; all of it without one. */
  crop: CropFractions | null;
};

export type ComposerState = {
  kind: MomentKind;
  photo: StoredImage | null;
  video: ChosenVideo | null;
  captionAt: CaptionPoint | null;
  isWriting: boolean;
  font: MomentFont;
  ground: MomentGround;
  audience: MomentAudience;
  /** What covers the composer. */
  open: 'camera' | 'crop' | 'who' | null;
  /** A photo or a video is being cut. */
  isWorking: boolean;
  /** How far the cut of a video has come. */
  cut: number | null;
  isWaiting: boolean;
  error: string | null;
};

export const CAPTION_START: CaptionPoint = { x: 0.5, y: 0.65 };

const WHOLE: CropFractions = { x: 0, y: 0, width: 1, height: 1 };

type ComposerCalls = {
  people: ReturnType<typeof createAudienceLoader>;
  canCut: boolean;
  cropPhoto(photo: StoredImage, part: CropFractions): Promise<StoredImage>;
  cropVideo(uri: string, options: CropOptions): Promise<CroppedVideo>;
  cancelVideoCrop(): Promise<void>;
  dropVideo(uri: string): Promise<void>;
  share(share: MomentShare): void;
  /** Leaves the composer. */
  leave(): void;
};

export type Composer = ReturnType<typeof createComposer>;

/** One moment while it is made: until it is handed over, or the composer is closed. */
export function createComposer(kind: MomentKind, calls: ComposerCalls) {
  const { people, canCut } = calls;
  const draft = createDraft('spark:new');
  const state = createStore<ComposerState>({
    kind,
    photo: null,
    video: null,
    captionAt: null,
    isWriting: false,
    font: DEFAULT_FONT,
    ground: DEFAULT_GROUND,
    audience: EVERYONE,
    open: kind === 'text' ? null : 'camera',
    isWorking: false,
    cut: null,
    isWaiting: false,
    error: null,
  });
  /** Where the edge of the range is that a finger moves, in ms. */
  const scrub = createStore<number | null>(null);
  let isOpen = true;
  let handedOver: string | null = null;

  const set = (fields: Partial<ComposerState>) => state.set({ ...state.get(), ...fields });
  const setVideo = (fields: Partial<ChosenVideo>) => {
    const { video } = state.get();
    if (video) set({ video: { ...video, ...fields } });
  };
  const refuse = (error: string) => {
    set({ error });
    return null;
  };
  /** A caption without words goes away. */
  const endCaption = () => set({ isWriting: false, ...(draft.text.get().trim() === '' && { captionAt: null }) });
  /** Whoever has turned to something else since they shared, even to who sees it, shares again when that is done. */
  const isWanted = () => isOpen && state.get().open === null && !state.get().isWriting;

  /** The people, once they are there. Answers null when they can't be had. */
  async function waitForPeople(): Promise<AudienceData | null> {
    const { data } = people.state.get();
    if (data) return data;
    set({ isWaiting: true });
    const loaded = await people.latest().catch(() => null);
    set({ isWaiting: false });
    if (loaded || !isOpen) return loaded;
    people.start().catch(() => {});
    return refuse("We couldn't load your people. Check your connection, then tap Share again.");
  }

  /** Whom the moment goes to as things stand, or why it can't go. */
  function check({ rooms, blocked }: AudienceData): MomentTarget[] | null {
    const { kind: now, audience, photo, video } = state.get();
    const picked = now === 'photo' ? photo : now === 'video' ? video : null;
    const words = draft.text.get().trim();
    const checked = checkShare({ kind: now, words, picked: picked?.uri ?? null, audience, rooms, blocked });
    if (checked.ok) return checked.targets;
    if (checked.openWho) set({ open: 'who' });
    return refuse(checked.why);
  }

  function fitsLength(): boolean {
    const { kind: now, video } = state.get();
    if (now !== 'video' || !video || !needsTrim(video.lengthMs)) return true;
    if (!canCut) refuse('This video is longer than 30 seconds. Choose a shorter one.');
    else if (video.range && rangeFits(video.range, video.lengthMs ?? 0)) return true;
    else refuse('Choose 30 seconds or less to share.');
    return false;
  }

  /** Writes the chosen part of the video, unless that is all of it. Answers false when the video can't go. */
  async function cutVideo({ uri, range, lengthMs, crop }: ChosenVideo): Promise<boolean> {
    const kept = range && lengthMs && (needsTrim(lengthMs) || !isWhole(range, lengthMs)) ? range : null;
    if (!canCut || (!crop && !kept)) return true;
    set({ isWorking: true, cut: 0 });
    try {
      const made = await calls.cropVideo(uri, {
        rect: crop ?? WHOLE,
        ...kept,
        onProgress: (cut) => set({ cut }),
      });
      if (!isOpen) {
        await calls.dropVideo(made.uri);
        return false;
      }
      const { width, height, durationMs } = made;
      set({
        video: {
          uri: made.uri,
          size: { width, height },
          lengthMs: durationMs,
          range: initialRange(durationMs),
          crop: null,
        },
      });
      await calls.dropVideo(uri);
      return true;
    } catch (error) {
      const isOurs = error instanceof VideoCropError;
      if (isOurs && error.code === 'cancelled') return false;
      report(error, 'moment.videoCrop');
      refuse(isOurs ? error.message : "We couldn't trim that video.");
      return false;
    } finally {
      set({ isWorking: false, cut: null });
    }
  }

  function handOver(targets: MomentTarget[]) {
    const { kind: now, photo, video, captionAt, font, ground } = state.get();
    const caption = draft.text.get().trim();
    const isText = now === 'text';
    const uri = now === 'photo' ? photo?.uri : now === 'video' ? video?.uri : undefined;
    calls.share({
      targets,
      kind: now,
      caption,
      uri,
      captionAt: isText || !caption ? null : (captionAt ?? CAPTION_START),
      look: { font, ground: isText ? ground : null },
    });
    if (now === 'video' && uri) handedOver = uri;
    isOpen = false; // it is still seen for a moment, and takes no second tap
    draft.clear();
    calls.leave();
  }

  async function share() {
    if (!isOpen || state.get().isWaiting || state.get().isWorking) return;
    endCaption();
    set({ error: null });
    const data = await waitForPeople();
    if (!data || !isWanted() || !fitsLength() || !check(data)) return;
    const { kind: now, video } = state.get();
    if (now === 'video' && video && !(await cutVideo(video))) return;
    const targets = isWanted() && check(people.state.get().data ?? data); // words and people may be others by now
    if (targets) handOver(targets);
  }

  return {
    state,
    scrub,
    text: draft.text,
    /** Reads what was written before. Answers what ends the composer. */
    start() {
      isOpen = true;
      const stop = draft.start();
      return () => {
        isOpen = false;
        stop();
        const { video, cut } = state.get();
        if (cut !== null) void calls.cancelVideoCrop();
        if (video && video.uri !== handedOver) void calls.dropVideo(video.uri);
      };
    },
    share,
    write(text: string) {
      draft.set(cutText(text, CAPTION_MAX));
      set({ error: null });
    },

    /** Words, a photo or a video. Each keeps what was chosen for it. */
    choose(next: MomentKind) {
      const { isWorking, photo, video } = state.get();
      if (isWorking) return;
      const isMissing = (next === 'photo' && !photo) || (next === 'video' && !video);
      endCaption();
      set({ kind: next, error: null, open: isMissing ? 'camera' : null });
    },
    open(what: ComposerState['open']) {
      if (state.get().isWorking && what !== 'who') return;
      endCaption();
      set({ open: what });
    },
    close: () => set({ open: null }),

    fromCamera(result: CameraResult) {
      const common = { open: null, error: null } as const;
      if (result.kind === 'photo') return set({ ...common, kind: 'photo', photo: result.photo });
      const { uri, width, height, durationMs } = result;
      const old = state.get().video;
      if (old) void calls.dropVideo(old.uri);
      const size = width && height ? { width, height } : null;
      const lengthMs = durationMs ? Math.round(durationMs) : null;
      const video = { uri, size, lengthMs, range: lengthMs ? initialRange(lengthMs) : null, crop: null };
      scrub.set(null);
      set({ ...common, kind: 'video', video });
    },
    fromCameraRefused: (error: string) => set({ open: null, error }),

    /** What the player says. The camera or the gallery may have known it before. */
    learnLength(uri: string, lengthMs: number) {
      const { video } = state.get();
      if (video?.uri !== uri || video.lengthMs !== null) return;
      setVideo({ lengthMs, range: video.range ?? initialRange(lengthMs) });
    },
    trim: (range: TrimRange) => setVideo({ range }),

    async cropPhoto(part: CropFractions) {
      const { photo, isWorking } = state.get();
      if (!photo || isWorking) return;
      set({ isWorking: true });
      const isCancelled = () => state.get().open !== 'crop';
      try {
        const cropped = await calls.cropPhoto(photo, part);
        if (!isCancelled()) set({ photo: cropped, open: null });
      } catch (error) {
        report(error, 'moment.crop');
        if (!isCancelled()) set({ error: "We couldn't crop that photo. Try again.", open: null });
      }
      set({ isWorking: false });
    },
    chooseCrop(part: CropFractions) {
      setVideo({ crop: part.width >= 1 && part.height >= 1 ? null : part });
      set({ open: null });
    },

    placeCaption: (at: CaptionPoint) => set({ captionAt: keepOnFrame(at), isWriting: true }),
    moveCaption: (captionAt: CaptionPoint) => set({ captionAt }),
    writeCaption: () => set({ captionAt: state.get().captionAt ?? CAPTION_START, isWriting: true }),
    endCaption,

    changeFont: () => set({ font: nextFont(state.get().font) }),
    setGround: (ground: MomentGround) => set({ ground }),

    setAudience: (audience: MomentAudience) => set({ audience }),
    /** From the canvas, where a choice that needs more leads on to the sheet. */
    choosePreset(mode: MomentAudience['mode']) {
      set({ error: null });
      if (mode === 'everyone') return set({ audience: EVERYONE });
      if (mode !== 'circle') return set({ audience: { mode, people: [] }, open: 'who' });
      const circles = circleChoices(people.state.get().data?.rooms ?? []);
      const [first] = circles;
      if (first) set({ audience: { mode, roomId: first.id } });
      if (circles.length !== 1) set({ open: 'who' });
    },
    togglePerson(userId: string) {
      const { data } = people.state.get();
      if (!data) return;
      const { audience } = state.get();
      const included = wantedPeople(audience, data.rooms, data.blocked);
      set({ error: null, audience: togglePerson(audience, userId, included) });
    },
  };
}
