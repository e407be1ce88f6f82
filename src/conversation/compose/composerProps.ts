import type { useExpressionPanel } from '@/expressions/pictures/useExpressionPanel';

/** Records voice notes, one at a time. */
export type VoiceHandle = {
  /** Whether the microphone records now. Without leave to use it, or after a later call, it doesn't. */
  start(): Promise<boolean>;
  /** Ends the recording. It is sent or thrown away. */
  finish(send: boolean): void;
};

export type ComposerProps = {
  /** Whether the text will be sent. One that won't stays in the field. */
  onSend: (text: string) => boolean;
  /** Takes the whole text after each change. */
  onTyping: (text: string) => void;
  onAttach?: () => void;
  onCamera?: () => void;
  voice?: VoiceHandle;
  /** Each new number but 0 puts the focus in the field. */
  focusKey?: number;
  /** Under which name the text is kept until it is sent. */
  draftKey: string;
  /** What stays free under the bar, in dp, in place of the phone's own margin. */
  bottom?: number;
  /** Whether its screen is in front. A recording ends with that, and isn't sent. */
  active?: boolean;
  expressions?: ReturnType<typeof useExpressionPanel>['composer'];
  /** Offers emoji also without a panel for them: the keyboard has some. */
  emoji?: boolean;
};
