import type { ReactNode, Ref } from 'react';
import type { ScrollView, ScrollViewProps, StyleProp, TextInput, ViewStyle } from 'react-native';
import type { SharedValue } from 'react-native-reanimated';

export type KeyboardScrollViewProps = ScrollViewProps & {
  /** What stays free between the focused field and the keyboard, in dp. */
  gap: number;
  ref?: Ref<ScrollView>;
};

export type KeyboardPaddingProps = {
  children?: ReactNode;
  style?: StyleProp<ViewStyle>;
  /** How much of the keyboard's overlap is left out, in dp. */
  clearance: number;
  enabled: boolean;
};

/**
 * For a view whose buttons do something for a text field: the field keeps the focus while they are pressed. On a phone
 * it does so anyway, where scroll views don't take the first tap.
 */
export type KeepFocus = { onMouseDown?: (event: MouseEvent) => void };

/** Goes on in the field after a press that came from keys: the button that they pressed vanishes with its text. */
export type GoOnTyping = (field: TextInput | null) => void;

/** How much room `KeyboardPadding` makes at the foot of a screen with the same clearance, while the keyboard moves too. */
export type UseKeyboardRoom = (clearance: number) => SharedValue<number>;

export type Keyboard = {
  /** Whether the keyboard has come up, and not yet gone. */
  isShown(): boolean;
  /** How long the keyboard takes at most to come up once a field has the focus, in ms. */
  comesWithin: number;
  /** Tells when the keyboard is about to come or to go. Answers the release. */
  follow(listener: (isShown: boolean) => void): () => void;
  /** Tells when something is about to be typed: a keyboard begins to show, or a browser's text field has the focus. */
  onTyping(listener: () => void): () => void;
  /** Tells the height of a keyboard that has shown, in dp. */
  onHeight(listener: (height: number) => void): () => void;
  /** The text field that has the focus. */
  field(): Pick<TextInput, 'measureInWindow'> | null;
};
