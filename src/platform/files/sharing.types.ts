/** The phone's share sheet. Both complete when it has been put away; whether something was sent nobody tells. */
export type Sharing = {
  text(text: string): Promise<void>;
  /** False when the phone has no share sheet for files. */
  file(file: string, options?: { type?: string; title?: string }): Promise<boolean>;
};
