/** A recorded voice note: its file, its whole seconds, and how loud it is along its length, from 0 to 100. */
export type VoiceClip = { uri: string; seconds: number; peaks: number[] };
