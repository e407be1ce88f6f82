import type { ComponentType } from 'react';
import { ScrollView, View } from 'react-native';
import { useSharedValue } from 'react-native-reanimated';
import type {
  GoOnTyping,
  KeepFocus,
  Keyboard,
  KeyboardPaddingProps,
  KeyboardScrollViewProps,
  UseKeyboardRoom,
} from './keyboard.types';

/** A phone's keyboard that tests and pictures draw into the page. */
export type DrawnKeyboard = Omit<Keyboard, 'onTyping' | 'field'> & {
  Padding: ComponentType<KeyboardPaddingProps>;
  Scroll: ComponentType<KeyboardScrollViewProps>;
  useRoom: UseKeyboardRoom;
};

let drawn: DrawnKeyboard | null = null;

/** Puts this keyboard, or none, into whatever is drawn from now on. */
export function drawKeyboard(next: DrawnKeyboard | null) {
  drawn = next;
}

const isField = (target: EventTarget | null) =>
  target instanceof HTMLInputElement || target instanceof HTMLTextAreaElement;
/** Nobody types in a slider. */
const takesText = (target: EventTarget | null) => isField(target) && target.type !== 'range';

/** A page has no keyboard on it: the browser makes room for its own and keeps the focused field in sight. */
export const keyboard: Keyboard = {
  isShown: () => drawn?.isShown() ?? false,
  get comesWithin() {
    return drawn?.comesWithin ?? 0;
  },
  follow: (listener) => drawn?.follow(listener) ?? (() => {}),
  onTyping(listener) {
    const tell = ({ target }: FocusEvent) => {
      if (takesText(target)) listener();
    };
    document.addEventListener('focusin', tell);
    return () => document.removeEventListener('focusin', tell);
  },
  onHeight: (listener) => drawn?.onHeight(listener) ?? (() => {}),
  field() {
    const field = document.activeElement;
    if (!takesText(field)) return null;
    const { x, y, width, height } = (field as Element).getBoundingClientRect();
    return { measureInWindow: (tell) => tell(x, y, width, height) };
  },
};

export const keepFocus: KeepFocus = {
  onMouseDown(event) {
    if (!isField(event.target)) event.preventDefault();
  },
};

/** A finger or a mouse leaves the focus where it is. */
export const goOnTyping: GoOnTyping = (field) => {
  if (document.activeElement?.matches('button, [role="button"]')) field?.focus();
};

export function KeyboardScrollView(props: KeyboardScrollViewProps) {
  if (drawn) return <drawn.Scroll {...props} />;
  const { gap: _gap, ...view } = props;
  return <ScrollView {...view} />;
}

export function KeyboardPadding(props: KeyboardPaddingProps) {
  if (drawn) return <drawn.Padding {...props} />;
  const { clearance: _clearance, enabled: _enabled, ...view } = props;
  return <View {...view} />;
}

const useNoRoom: UseKeyboardRoom = () => useSharedValue(0);

export const useKeyboardRoom: UseKeyboardRoom = (clearance) => (drawn?.useRoom ?? useNoRoom)(clearance);
