import type { Reporter } from 'vitest/node';

/** What this reporter says when no file waits any more. */
export const LAST_BEGUN = 'The last files have begun.';

/** Tells whoever started the tests that most cores will soon have nothing to do. */
export default class LastBegun implements Reporter {
  private waiting = 0;
  onTestRunStart(files: readonly unknown[]) {
    this.waiting = files.length;
  }
  onTestModuleQueued() {
    if (--this.waiting === 0) console.log(LAST_BEGUN);
  }
}
