import { createOwnedStore } from '@/backend/data/owner';
import { createStore } from '@/store';
import { type BannerAction, nextBanner, type WatchBanner } from '../rules/banner';
import { itemKey } from '../rules/items';
import type { WatchEvent, WatchItem } from '../watch';

const TICK_MS = 1_000;

/** Keys of what the user doesn't want to hear of again, as long as the app runs. */
const dismissed = createOwnedStore(() => new Set<string>());

/** What it needs of the world around it. */
export type BannerCalls = {
  watchLine(roomId: string, me: string, onEvent: (event: WatchEvent) => void): { close(): void };
  describeItem(item: WatchItem, roomId: string): Promise<{ title: string | null }>;
  isInFront(): boolean;
  /** The room whose Watch is on the screen. */
  watchOpenFor(): string | null;
  report(error: unknown, where: string): void;
};

type Options = {
  /** The user's room for two. */
  roomId: string;
  me: string;
};

/** Listens to a room for two, and holds what there is to tell about it. */
export function createBanner({ roomId, me }: Options, calls: BannerCalls) {
  const shown = createStore<WatchBanner | null>(null);
  let isDark = () => false;
  let ticking: ReturnType<typeof setInterval> | null = null;

  function apply(action: BannerAction) {
    const context = { now: Date.now(), watchOpen: calls.watchOpenFor(), dark: isDark(), dismissed: dismissed.get() };
    show(nextBanner(shown.get(), action, context));
  }

  function show(banner: WatchBanner | null) {
    shown.set(banner);
    if (banner) ticking ??= setInterval(tick, TICK_MS);
    else if (ticking !== null) {
      clearInterval(ticking);
      ticking = null;
    }
  }

  const tick = () => apply({ kind: calls.watchOpenFor() === shown.get()?.roomId ? 'dismiss' : 'tick' });

  async function nameIt(item: WatchItem, key: string) {
    try {
      const { title } = await calls.describeItem(item, roomId);
      const banner = shown.get();
      if (title && banner?.key === key) show({ ...banner, title });
    } catch (error) {
      calls.report(error, 'watch.banner');
    }
  }

  function onEvent(event: WatchEvent) {
    if (event.by === me) return;
    if (event.kind === 'pause') return apply({ kind: 'pause', roomId });
    if (event.kind !== 'load' || !calls.isInFront()) return;
    const { item, name } = event;
    const key = itemKey(item);
    apply({ kind: 'load', roomId, name, title: item.title, key });
    if (!item.title) void nameIt(item, key);
  }

  return {
    shown,
    /** Takes it away because the user goes there. */
    take: () => apply({ kind: 'dismiss' }),
    /** The same film isn't told of again. */
    dismiss() {
      const banner = shown.get();
      if (banner) dismissed.get().add(banner.key);
      apply({ kind: 'dismiss' });
    },
    /** Takes whether the user has gone dark. */
    start(dark: () => boolean) {
      isDark = dark;
      const line = calls.watchLine(roomId, me, onEvent);
      return () => {
        line.close();
        show(null);
      };
    },
  };
}
