/** What the system hands a background task, or why it could not. */
export type Delivery = { ok: true; data: unknown } | { ok: false; message: string };

export type Tasks = {
  /**
   * Names work that the system starts by itself, also when the app is closed. Call it while the module loads: the
   * system starts the scripts without a screen and looks for the name right away.
   */
  defineBackground(name: string, run: (delivery: Delivery) => Promise<void>): void;
  /** Names work that the app's own native modules start, as from a notification's button. It ends with its promise. */
  defineHeadless(name: string, run: (data: unknown) => Promise<void>): void;
};
