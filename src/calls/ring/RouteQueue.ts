type Options = {
  /** How long to wait after a step that failed. */
  everyMs: number;
  /** How long a step may go on failing before it is dropped. */
  forMs: number;
  now?: () => number;
  schedule?: (run: () => void, ms: number) => unknown;
  cancel?: (timer: unknown) => void;
};

/** Goes to screens one after the other, also when the app has just been started and can't navigate yet. */
export class RouteQueue {
  private steps: { go: () => void; until: number }[] = [];
  private retry: unknown = null;
  private readonly options: Required<Options>;

  constructor(options: Options) {
    this.options = {
      now: () => Date.now(),
      schedule: (run, ms) => setTimeout(run, ms),
      cancel: (timer) => clearTimeout(timer as ReturnType<typeof setTimeout>),
      ...options,
    };
  }

  get pending(): number {
    return this.steps.length;
  }

  add(go: () => void): void {
    this.steps.push({ go, until: this.options.now() + this.options.forMs });
    this.run();
  }

  run(): void {
    const { now, schedule, everyMs } = this.options;
    while (this.retry === null) {
      const [step] = this.steps;
      if (!step) return;
      try {
        step.go();
      } catch {
        if (now() <= step.until) {
          this.retry = schedule(() => {
            this.retry = null;
            this.run();
          }, everyMs);
          return;
        }
      }
      this.steps = this.steps.filter((other) => other !== step);
    }
  }

  clear(): void {
    this.steps = [];
    if (this.retry !== null) this.options.cancel(this.retry);
    this.retry = null;
  }
}
