import { report } from '@/backend/client/report';
import type { createDraft } from '@/rooms/drafts';
import type { Store } from '@/store';
import { checkShare, type MomentTarget } from '../audience/audience';
import type { createAudienceLoader } from '../audience/audienceLoader';
import type { AudienceData } from '../audience/loadAudience';
import type { CropFractions } from '../edit/cropMath';
import { initialRange, isWhole, needsTrim, rangeFits } from '../edit/trimRules';
import type { CroppedVideo } from '../edit/videoCrop';
import { type CropOptions, VideoCropError } from '../edit/videoCropPlan';
import type { MomentShare } from '../outbox/MomentOutboxContext';
import { CAPTION_START, type ChosenVideo, type ComposerState } from './composerState';

const WHOLE: CropFractions = { x: 0, y: 0, width: 1, height: 1 };

export type SharingCalls = {
  people: ReturnType<typeof createAudienceLoader>;
  canCut: boolean;
  cropVideo(uri: string, options: CropOptions): Promise<CroppedVideo>;
  dropVideo(uri: string): Promise<void>;
  share(share: MomentShare): void;
  /** Leaves the composer. */
  leave(): void;
};

/** Whether the composer still stands, and the video that it has handed over, whose file isn't its own any more. */
export type ComposerLife = { isOpen: boolean; handedOver: string | null };

type Composing = {
  state: Store<ComposerState>;
  set(fields: Partial<ComposerState>): void;
  /** Says why nothing is shared. */
  refuse(error: string): null;
  endCaption(): void;
  draft: ReturnType<typeof createDraft>;
  life: ComposerLife;
};

/** Hands the moment over once it may go to somebody, fits and is cut; or says what is in the way. */
export function createSharing({ state, set, refuse, endCaption, draft, life }: Composing, calls: SharingCalls) {
  const { people, canCut } = calls;

  /** Whoever has turned to something else since they shared, even to who sees it, shares again when that is done. */
  const isWanted = () => life.isOpen && state.get().open === null && !state.get().isWriting;

  /** The people, once they are there. Answers null when they can't be had. */
  async function waitForPeople(): Promise<AudienceData | null> {
    const { data } = people.state.get();
    if (data) return data;
    set({ isWaiting: true });
    const loaded = await people.latest().catch(() => null);
    set({ isWaiting: false });
    if (loaded || !life.isOpen) return loaded;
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
      if (!life.isOpen) {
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
    if (now === 'video' && uri) life.handedOver = uri;
    life.isOpen = false; // it is still seen for a moment, and takes no second tap
    draft.clear();
    calls.leave();
  }

  return async function share() {
    if (!life.isOpen || state.get().isWaiting || state.get().isWorking) return;
    endCaption();
    set({ error: null });
    const data = await waitForPeople();
    if (!data || !isWanted() || !fitsLength() || !check(data)) return;
    const { kind: now, video } = state.get();
    if (now === 'video' && video && !(await cutVideo(video))) return;
    const targets = isWanted() && check(people.state.get().data ?? data); // words and people may be others by now
    if (targets) handOver(targets);
  };
}
