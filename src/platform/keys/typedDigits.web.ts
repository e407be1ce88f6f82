/*
 * Listens to the whole document's keys while mounted and turns digits, Backspace and Enter into
 * the three callbacks. `last` holds whether the user last typed, moved by Tab or arrows, or
 * pressed a pointer; `enter` goes by it to finish the entry or leave the key to the focused
 * control.
 */
import { type RefObject, useEffect, useEffectEvent, useRef } from 'react';
import type { View } from 'react-native';
import type { UseTypedDigits } from './typedDigits.types';

const FIELDS = 'input, textarea';

export const useTypedDigits: UseTypedDigits = (onDigit, onDelete, onEnter) => {
  const pad = useRef<HTMLElement>(null);
  const last = useRef<'typed' | 'moved' | 'pressed'>('pressed');

  function enter(event: KeyboardEvent) {
    const isOnPad = pad.current?.contains(event.target as Element);
    // After a press, Enter finishes only if its target lies on the pad.
    if (last.current === 'moved' || (last.current === 'pressed' && !isOnPad)) return;
    event.preventDefault(); // or it would press whatever has the focus, as a digit
    event.stopPropagation();
    if (!event.repeat) onEnter();
  }

  // As an effect event it sees the latest callbacks, though the listeners are attached just once.
  const type = useEffectEvent((event: KeyboardEvent) => {
    const { key, target, ctrlKey, metaKey, altKey } = event;
    if (/^(Tab|Arrow)/.test(key)) last.current = 'moved';
    // Without a mounted pad this compares `undefined` with null, which counts as covered too.
    const isCovered = pad.current?.closest('[inert]') !== null;
    if (isCovered || ctrlKey || metaKey || altKey || (target as Element).matches?.(FIELDS)) return;
    if (key === 'Enter') return enter(event);
    if (!/^(\d|Backspace)$/.test(key)) return;
    last.current = 'typed';
    if (key === 'Backspace') onDelete();
    else onDigit(key);
  });
  useEffect(() => {
    const listen = (event: KeyboardEvent) => type(event);
    const press = () => void (last.current = 'pressed');
    document.addEventListener('keydown', listen, true); // before whatever has the focus hears of it
    document.addEventListener('pointerdown', press, true);
    return () => {
      document.removeEventListener('keydown', listen, true);
      document.removeEventListener('pointerdown', press, true);
    };
  }, []);
  return { ref: pad as RefObject<never> as RefObject<View> };
};
