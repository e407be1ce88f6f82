/*
 * Holds everything chosen for one moment in a single store and offers the methods that change it.
 * `start` loads the draft and returns the function that ends the composer. The words live in the
 * draft and not in the state. Sharing is built separately over the same state, draft and `life`,
 * so both sides see at once when the composer has ended or a file has been handed over.
 */
import { report } from '@/backend/client/report';
import { CAPTION_MAX } from '@/backend/models/momentLimits';
import { cutText } from '@/cutText';
import type { StoredImage } from '@/platform/pictures/images.types';
import { createDraft } from '@/rooms/drafts';
import { createStore } from '@/store';
import { circleChoices, EVERYONE, type MomentAudience, togglePerson, wantedPeople } from '../audience/audience';
import { keepOnFrame } from '../edit/captionPlace';
import type { CropFractions } from '../edit/cropMath';
import { initialRange, type TrimRange } from '../edit/trimRules';
import type { CameraResult } from '../edit/useMomentCamera';
import { DEFAULT_FONT, DEFAULT_GROUND, type MomentGround, nextFont } from '../momentLook';
import type { CaptionPoint } from '../spark';
import { CAPTION_START, type ChosenVideo, type ComposerState, type MomentKind } from './composerState';
import { type ComposerLife, createSharing, type SharingCalls } from './sharing';

type ComposerCalls = SharingCalls & {
  cropPhoto(photo: StoredImage, part: CropFractions): Promise<StoredImage>;
  cancelVideoCrop(): Promise<void>;
};

export type Composer = ReturnType<typeof createComposer>;

/** One moment while it is made: until it is handed over, or the composer is closed. */
export function createComposer(kind: MomentKind, calls: ComposerCalls) {
  const { people } = calls;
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
  // One object that sharing changes in place. A copy would leave the closing function below
  // unaware of a hand-over, and it would drop the file just shared.
  const life: ComposerLife = { isOpen: true, handedOver: null };

  const set = (fields: Partial<ComposerState>) => state.set({ ...state.get(), ...fields });
  const setVideo = (fields: Partial<ChosenVideo>) => {
    // The latest video is read at each call, and without one the change is ignored.
    const { video } = state.get();
    if (video) set({ video: { ...video, ...fields } });
  };
  // Answers null so that sharing can refuse and return in one statement.
  const refuse = (error: string) => {
    set({ error });
    return null;
  };
  /** A caption without words goes away. */
  const endCaption = () => set({ isWriting: false, ...(draft.text.get().trim() === '' && { captionAt: null }) });
  const share = createSharing({ state, set, refuse, endCaption, draft, life }, calls);

  return {
    state,
    scrub,
    text: draft.text,
    /** Reads what was written before. Answers what ends the composer. */
    start() {
      life.isOpen = true;
      const stop = draft.start();
      return () => {
        // This comes before the cancelling, so a cut that settles later finds the composer ended
        // and drops its own file.
        life.isOpen = false;
        stop();
        const { video, cut } = state.get();
        // `cut` is 0 when a cut begins, so the test has to be against null and not for truth.
        if (cut !== null) void calls.cancelVideoCrop();
        // A video that was handed over belongs to the outbox now; any other would be left behind.
        if (video && video.uri !== life.handedOver) void calls.dropVideo(video.uri);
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
      // Only a photo or video not yet taken leads to the camera; one chosen earlier is shown
      // again.
      const isMissing = (next === 'photo' && !photo) || (next === 'video' && !video);
      endCaption();
      set({ kind: next, error: null, open: isMissing ? 'camera' : null });
    },
    open(what: ComposerState['open']) {
      // During work only the people sheet may open, since the others could change the picture
      // being cut.
      if (state.get().isWorking && what !== 'who') return;
      endCaption();
      set({ open: what });
    },
    // Closing the crop also cancels a photo crop under way, because `cropPhoto` looks at `open`
    // when its answer comes.
    close: () => set({ open: null }),

    fromCamera(result: CameraResult) {
      const common = { open: null, error: null } as const;
      if (result.kind === 'photo') return set({ ...common, kind: 'photo', photo: result.photo });
      const { uri, width, height, durationMs } = result;
      const old = state.get().video;
      // The composer owns one video file at a time, so the replaced one is dropped here.
      if (old) void calls.dropVideo(old.uri);
      const size = width && height ? { width, height } : null;
      // A missing or zero duration becomes null, which lets `learnLength` fill it in later; 1000.6
      // becomes 1001.
      const lengthMs = durationMs ? Math.round(durationMs) : null;
      const video = { uri, size, lengthMs, range: lengthMs ? initialRange(lengthMs) : null, crop: null };
      // An edge still held from the old video means nothing for the new range.
      scrub.set(null);
      set({ ...common, kind: 'video', video });
    },
    fromCameraRefused: (error: string) => set({ open: null, error }),

    /** What the player says. The camera or the gallery may have known it before. */
    learnLength(uri: string, lengthMs: number) {
      const { video } = state.get();
      // A late report from the player of a replaced video is ignored, and so is one for a length
      // already known.
      if (video?.uri !== uri || video.lengthMs !== null) return;
      setVideo({ lengthMs, range: video.range ?? initialRange(lengthMs) });
    },
    trim: (range: TrimRange) => setVideo({ range }),

    async cropPhoto(part: CropFractions) {
      const { photo, isWorking } = state.get();
      if (!photo || isWorking) return;
      set({ isWorking: true });
      // Asked after the wait, not before, so closing the sheet meanwhile counts.
      const isCancelled = () => state.get().open !== 'crop';
      try {
        const cropped = await calls.cropPhoto(photo, part);
        if (!isCancelled()) set({ photo: cropped, open: null });
      } catch (error) {
        report(error, 'moment.crop');
        if (!isCancelled()) set({ error: "We couldn't crop that photo. Try again.", open: null });
      }
      // Reached after success, failure and cancelling alike; otherwise the composer would stay
      // blocked.
      set({ isWorking: false });
    },
    chooseCrop(part: CropFractions) {
      // Width and height are fractions of the frame, so 1 by 1 is the whole picture and is kept as
      // null, which spares a needless cut.
      setVideo({ crop: part.width >= 1 && part.height >= 1 ? null : part });
      set({ open: null });
    },

    placeCaption: (at: CaptionPoint) => set({ captionAt: keepOnFrame(at), isWriting: true }),
    moveCaption: (captionAt: CaptionPoint) => set({ captionAt }),
    // A caption that already has a place keeps it; a new one begins at `CAPTION_START`.
    writeCaption: () => set({ captionAt: state.get().captionAt ?? CAPTION_START, isWriting: true }),
    endCaption,

    changeFont: () => set({ font: nextFont(state.get().font) }),
    setGround: (ground: MomentGround) => set({ ground }),

    setAudience: (audience: MomentAudience) => set({ audience }),
    /** From the canvas, where a choice that needs more leads on to the sheet. */
    choosePreset(mode: MomentAudience['mode']) {
      set({ error: null });
      if (mode === 'everyone') return set({ audience: EVERYONE });
      // Choosing people starts from an empty list, so the sheet opens to fill it.
      if (mode !== 'circle') return set({ audience: { mode, people: [] }, open: 'who' });
      const circles = circleChoices(people.state.get().data?.rooms ?? []);
      const [first] = circles;
      if (first) set({ audience: { mode, roomId: first.id } });
      // A single circle needs no question. With several the first is set and the sheet offers the
      // others; with none the audience stays as it was and the sheet opens.
      if (circles.length !== 1) set({ open: 'who' });
    },
    togglePerson(userId: string) {
      const { data } = people.state.get();
      if (!data) return;
      const { audience } = state.get();
      // The toggle starts from who is included right now, which can't be worked out before the
      // people have loaded.
      const included = wantedPeople(audience, data.rooms, data.blocked);
      set({ error: null, audience: togglePerson(audience, userId, included) });
    },
  };
}
