import { type RefObject, useEffect, useEffectEvent, useRef } from 'react';
import type { View } from 'react-native';
import type { UseTypedDigits } from './typedDigits.types';

const FIELDS = 'input, textarea';

export const useTypedDigits: UseTypedDigits = (onDigit, onDelete) => {
  const pad = useRef<HTMLElement>(null);
  const type = useEffectEvent(({ key, target, ctrlKey, metaKey, altKey }: KeyboardEvent) => {
    const isCovered = pad.current?.closest('[inert]') !== null;
    const isMeant = !isCovered && !ctrlKey && !metaKey && !altKey && !(target as Element).matches?.(FIELDS);
    if (isMeant && /^\d$/.test(key)) onDigit(key);
    if (isMeant && key === 'Backspace') onDelete();
  });
  useEffect(() => {
    const listen = (event: KeyboardEvent) => type(event);
    document.addEventListener('keydown', listen);
    return () => document.removeEventListener('keydown', listen);
  }, []);
  return { ref: pad as RefObject<never> as RefObject<View> };
};
