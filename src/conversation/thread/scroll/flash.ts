import { createStore } from '@/store';

/** Points a message out. A new `run` lights it up once more. */
export type Flash = { id: string; run: number };

const FLASH_MS = 2_000;

/** The message that is pointed out now, if any. */
export function createFlash() {
  const flash = createStore<Flash | null>(null);
  let fading: ReturnType<typeof setTimeout> | undefined;
  return {
    flash,
    pointOut(id: string) {
      flash.set({ id, run: (flash.get()?.run ?? 0) + 1 });
      clearTimeout(fading);
      fading = setTimeout(() => flash.set(null), FLASH_MS);
    },
    stop: () => clearTimeout(fading),
  };
}
