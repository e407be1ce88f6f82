import { useState } from 'react';
import { useKeyboardShown } from '@/design/scroll/KeyboardLift';

/** With less height than this for the words, in dp, all but what sends them makes room. */
const TIGHT = 150;

/** Whether a keyboard leaves too little of `room`. It stays so until the keyboard goes, or all would come and go. */
export function useTight(room: number): boolean {
  const isTyping = useKeyboardShown();
  const [isTight, setTight] = useState(false);
  if (isTight !== isTyping && (isTight || room < TIGHT)) setTight(isTyping);
  return isTight && isTyping;
}
