import type { Icon } from '@/ui/icon';

/** One thing to do during a call, in its panel. */
export type InCallControl = {
  key: 'add' | 'video' | 'speaker' | 'mute' | 'flip' | 'message' | 'more';
  label: string;
  /** What a screen reader says: what a press does, or why it can't do that yet. Of a switch, the label: it says on or off. */
  name: string;
  glyph: Icon;
  /** It is turned on and off, and spoken as a switch. */
  toggle: boolean;
  on: boolean;
  dim: boolean;
  onPress: () => void;
};
