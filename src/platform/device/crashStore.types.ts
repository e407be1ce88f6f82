/**
 * One text for what an app that is ending leaves behind. Both act before they return, at any time: whoever calls gets no
 * time after that, and may have got no further than the first scripts. They throw where the phone refuses.
 */
export type CrashStore = {
  read(): string | null;
  write(text: string): void;
};
