import { report, reported } from '@/backend/client/report';
import type { AccentKey } from '@/design/tokens/accents';
import { storage } from '@/platform/kept/storage';
import { createStore } from '@/store';
import { APPEARANCE_KEY, DEFAULT_APPEARANCE, mergeOverLoaded, parseAppearance } from './appearance';
import type { Appearance } from './ThemeContext';

type Held = {
  appearance: Appearance;
  /** What was stored has been dealt with: read, unreadable, or forgotten. */
  hydrated: boolean;
};

const started = new Set<() => void>();

/** Puts every theme that shows back to the defaults. What they are still reading no longer counts. */
export function resetAppearances() {
  for (const reset of started) reset();
}

/**
 * The appearance as one theme provider holds it. An edit shows at once and is stored behind it. Until the stored one has
 * been read, it is that of the theme around, so that a call's screen doesn't open in other colours first.
 */
export function holdAppearance(around: Appearance = DEFAULT_APPEARANCE) {
  const { pref, accent, couplesAccent, headerPhoto, chatDoodles } = around;
  const first = { pref, accent, couplesAccent, headerPhoto, chatDoodles };
  const held = createStore<Held>({ appearance: first, hydrated: false });
  /** What was set before the stored appearance was there. It wins over that. */
  let pending: Partial<Appearance> = {};

  const write = (appearance: Appearance) =>
    storage.write(APPEARANCE_KEY, JSON.stringify(appearance)).catch(reported('appearance.write'));

  function settle(appearance: Appearance) {
    pending = {};
    held.set({ appearance, hydrated: true });
  }

  function edit(change: Partial<Appearance>) {
    const { appearance, hydrated } = held.get();
    const next = { ...appearance, ...change };
    held.set({ appearance: next, hydrated });
    if (hydrated) void write(next);
    else pending = { ...pending, ...change };
  }

  async function load(isWanted: () => boolean) {
    let text;
    try {
      text = await storage.read(APPEARANCE_KEY);
    } catch (error) {
      report(error, 'appearance.read');
      if (isWanted()) settle(held.get().appearance);
      return;
    }
    if (!isWanted()) return;
    const isEdited = Object.keys(pending).length > 0;
    settle(mergeOverLoaded(parseAppearance(text), pending));
    if (isEdited) void write(held.get().appearance);
  }

  function start() {
    const reset = () => settle(DEFAULT_APPEARANCE);
    started.add(reset);
    void load(() => started.has(reset) && !held.get().hydrated);
    return () => void started.delete(reset);
  }

  const setters = {
    setPref: (pref: Appearance['pref']) => edit({ pref }),
    setAccent: (accent: AccentKey) => edit({ accent }),
    setCouplesAccent: (couplesAccent: AccentKey) => edit({ couplesAccent }),
    setHeaderPhoto: (headerPhoto: string | null) => edit({ headerPhoto }),
    setChatDoodles: (chatDoodles: boolean) => edit({ chatDoodles }),
  };
  return { held, setters, start };
}
